/*
 * Describes a monster definition as two labels side by side, one with titles and one with values.
 * Both texts grow together line by line, so a title and its value meet only because they have the
 * same line number. The static helpers turn tags and flags into text and depend on nothing but
 * their arguments. Rows that would say nothing special are left out.
 */
#include "game/debug/monster_info_panel.h"

#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/ui/kit.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

namespace
{

const std::vector<Symbol>& Types()
{
    // The order decides which type is shown for a monster with several: one tagged beast and
    // undead is told as beast. GetExtraTags leaves out everything listed here, so a type added to
    // this list also vanishes from the extra tags.
    static const std::vector<Symbol> types{"beast"_sym, "fey"_sym, "monstrosity"_sym, "humanoid"_sym, "undead"_sym,
        "ooze"_sym, "fiend"_sym, "plant"_sym, "elemental"_sym, "construct"_sym, "abberation"_sym, "spawner"_sym};
    return types;
}

// The tolerance is relative for factors above 1 and absolute below, so that rounding doesn't make
// a row appear: 1.0000005 counts as one, 1.001 doesn't.
bool IsOne(double factor)
{
    return std::abs(factor - 1) < 1e-6 * std::max(std::abs(factor), 1.0);
}

}

MonsterInfoPanel::MonsterInfoPanel()
    : titles(engine::AddLabel(*this, "", "Verdana14", {.outlined = true, .color = Color::White})),
      values(engine::AddLabel(*this, "", "Verdana14", {.outlined = true, .color = Color::White}))
{
}

void MonsterInfoPanel::Init(const MonsterDef& def)
{
    std::string left, right;
    // Adds one line to each text. The line break goes in front of every line but the first, so
    // neither text ends with an empty line.
    const auto tell = [&](std::string_view title, const auto& value) {
        left += base::Concat(left.empty() ? "" : "\n", title);
        right += base::Concat(right.empty() ? "" : "\n", value);
    };
    // Only the first attack is looked at. A monster without one, or whose attack has no animation
    // info, is told as Melee below.
    const MonsterAttack* const attack = def.AvailableAttacks().empty() ? nullptr : def.AvailableAttacks().front().Get();
    const AttackAnimationInfo* const strike = attack ? attack->GetAttackDef().AnimationInfo() : nullptr;
    tell("ID:", def.ID);
    tell("Name:", def.Name);
    tell("Graphic ID:", def.Graphic);
    tell("Graphic Name:", engine::GraphicFactory::Instance().GetGraphicDefByID(def.Graphic)->Name());
    tell("Type:", GetMonsterType(def));
    tell("Is Boss:", def.Tags().Contains("boss"_sym) ? "True" : "False");
    tell("Attack Type:", strike && strike->Type == AttackType::RANGED ? "Ranged" : "Melee");
    if (const std::string tags = GetExtraTags(def.Tags()); !tags.empty())
        tell("Extra Tags:", tags);
    if (!IsOne(def.SpeedMultiplier))
        tell("Speed Mult:", def.SpeedMultiplier);
    if (!IsOne(def.DamageMod))
        tell("Damage Mult:", def.DamageMod);
    // This row has to stay last: its value can take several lines while its title takes one, and
    // values of later rows would slip below their titles.
    if (const std::string details = GetExtraDetails(def); !details.empty())
        tell("Details:", details);
    engine::ChangeText(*titles, left);
    engine::ChangeText(*values, right);
    // Placed anew on each call, after the texts have changed, because the width of the titles
    // depends on which rows are there.
    engine::Row(5, {titles, values}, engine::Across::Start).PlaceAt({20, 5});
}

Symbol MonsterInfoPanel::GetMonsterType(const MonsterDef& def)
{
    const auto type = std::ranges::find_if(Types(), [&](Symbol tag) { return def.Tags().Contains(tag); });
    return type != Types().end() ? *type : "unknown"_sym;
}

std::string MonsterInfoPanel::GetExtraTags(const Set<Symbol>& tags)
{
    std::string extra;
    // Leaves out the tags that the rows for type, boss and attack type deal with. The tags beast,
    // undead and elf give only "elf", even though undead isn't shown as the type either. The order
    // is that of the set.
    for (const Symbol tag : tags)
        if (std::ranges::find(Types(), tag) == Types().end() && tag != "boss"_sym && tag != "melee"_sym
            && tag != "ranged"_sym)
            extra += base::Concat(extra.empty() ? "" : ", ", tag);
    return extra;
}

std::string MonsterInfoPanel::GetExtraDetails(const MonsterDef& def)
{
    // Pairs a condition with its line, in the order of display. All texts are built whether they
    // hold or not, hence the fallback of 0 for a missing percentage; that text is then dropped.
    // Related flags share a line, so it can't appear twice.
    const std::pair<bool, std::string> details[]{
        {def.ClickDamageOnly || def.StartClickDamageOnly, "Click Damage Only"},
        {def.StartInvisible, "Starts Invisible"},
        {def.StartTranslucent, "Starts Translucent"},
        {def.DieAfterDamageHero, "Dies After Attack"},
        {def.DiesAtFormation, "Dies At Formation"},
        {!def.EffectsOnHit.empty(), "Applies Effect On Attack"},
        {!def.EffectsWhenHit.empty(), "Applies Effect When Hit"},
        {def.HealsAllMonstersPercent.has_value(),
            base::Concat("Heals Other Monsters (", def.HealsAllMonstersPercent.value_or(0), "%)")},
        {!def.InstaKill.IsEmpty(), "Insta-Kill"},
        {def.InstaWipe || def.InstaWipeAfterAttack, "Insta-Wipe"},
    };
    std::string lines;
    for (const auto& [holds, line] : details)
        if (holds)
            lines += base::Concat(lines.empty() ? "" : "\n", line);
    return lines;
}

}
