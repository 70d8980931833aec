/*
 * Shows one attack, or a lock when there is none. Init stores the attack, fills the texts and
 * icons, and then calls Layout, which also writes the damage and cooldown because their wording
 * depends on the width. Changes of damage or attack lead back through Init, so a refresh takes the
 * same path as the first showing. The number of damage type icons steers the frame, the widths and
 * the left edges of the texts.
 */
#include "game/dialogs/hero/hero_info_damage_box_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/dialogs/hero/attack_texts.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/game_text.h"

namespace game
{

using engine::Drawable;

namespace
{

// The last frame of the background made for a number of types; more types than this share it.
constexpr std::int32_t mostTypesInFrame = 3;
constexpr float iconX = 10, iconStep = 30;
constexpr Color grey{0.6901961f, 0.70980394f, 0.7176471f, 1}, gold{1, 0.80784315f, 0, 1};

// Chinese uses a taller title band. The texture, the title font, the stretch areas and the
// vertical offsets all depend on this answer and have to agree with each other.
bool HasTallTitle()
{
    return GameSettings::Instance().Language() == GameLanguage::Chinese;
}

// The stretch area has to suit the frame that ShowDamageTypes picks: none and one share an area,
// two have their own, and three or more share the last.
Rect NineRectFor(std::size_t types)
{
    if (types < 2)
        return HasTallTitle() ? Rect{0.4f, 0.45f, 0.6f, 0.6f} : Drawable::DefaultNineRect;
    if (types == 2)
        return HasTallTitle() ? Rect{0.4f, 0.65f, 0.6f, 0.65f} : Rect{0.4f, 0.6f, 0.6f, 0.65f};
    return HasTallTitle() ? Rect{0.4f, 0.7f, 0.6f, 0.75f} : Rect{0.4f, 0.65f, 0.6f, 0.75f};
}

}

HeroInfoDamageBoxItem::HeroInfoDamageBoxItem()
    : background(engine::AddPanel(
          *this, HasTallTitle() ? "HeroAttackDetailsContainer_TallTitle" : "HeroAttackDetailsContainer"))
{
    const auto add = [this](std::string_view font, const Color& color) {
        return engine::AddLabel(*this, "", font, {.align = "center", .color = color});
    };
    title = add(HasTallTitle() ? "Zhavarr11" : "Zhavarr10", grey);
    attackName = add("Zhavarr18", Color::FromHex(0xff9c7c));
    stats = add("Zhavarr16", gold);
    description = add("Zhavarr16", grey);
    miss = add("Verdana10", {0.9f, 0.9f, 0.9f, 1});
    lock = engine::AddGraphic(*this, "Icon_BigLock");
}

void HeroInfoDamageBoxItem::Init(OstvarsGameController& party, Hero& whose, AttackDef* shown, std::string_view called)
{
    controller = &party;
    hero = &whose;
    attack = shown;
    engine::ChangeText(*title, called);
    ShowDamageTypes();
    // Without an attack these texts are hidden rather than emptied, so old words may remain in
    // them until the next attack is set.
    for (Drawable* const text : {attackName.Get(), stats.Get(), description.Get()})
        text->SetVisible(attack);
    lock->SetVisible(!attack);
    ShowMissChance();
    if (attack) {
        attackName->SetText(base::ToUpper(attack->Name), "Zhavarr18", "center");
        description->SetText(AttackTexts::Description(*controller, *hero, *attack), "Zhavarr16", "center", 0.9f);
    }
    // Uses the size of the last Layout, or 165 by 150 before the first. It comes last because it
    // measures the texts set above.
    Layout(width, height);
}

void HeroInfoDamageBoxItem::ShowDamageTypes()
{
    // The list is emptied along with the display. Otherwise each refresh would add its icons below
    // the old ones, since the size of the list sets their height.
    for (Drawable* const icon : std::exchange(damageTypes, {}))
        icon->RemoveFromParent();
    std::vector<std::string> types;
    if (attack)
        for (const Symbol type : attack->DamageTypes)
            types.emplace_back(type.Text());
    // Sorting by name gives the icons a fixed order, whatever the order in the attack's
    // definition.
    std::ranges::sort(types);
    // The size before each insertion is the icon's index: y is 12, 42 and 72, or 16, 46 and 76
    // with the tall title.
    for (const std::string& type : types)
        damageTypes.push_back(
            engine::AddGraphic(*this, base::Concat("Icon_DamageType_", engine::Utils::ToCamelCase(type)),
                {iconX, (HasTallTitle() ? 16 : 12) + iconStep * float(damageTypes.size())}));
    // Four types still get four icons but use frame 3.
    background->SetSequence(std::min(std::int32_t(types.size()), mostTypesInFrame));
    background->SetNineRect(NineRectFor(types.size()));
}

void HeroInfoDamageBoxItem::ShowStats()
{
    const std::string cooldown = AttackTexts::Cooldown(*attack);
    const auto write = [&](const std::string& word) {
        const std::string damage = AttackTexts::Damage(*hero, *attack, word);
        // The line break is written only when both parts have text, so a missing damage or
        // cooldown leaves no blank line.
        stats->SetText(base::Concat(damage, damage.empty() || cooldown.empty() ? "" : "\n", cooldown), "Zhavarr16",
            "center", 0.85f);
    };
    const std::string word = AttackTexts::DamageWord();
    write(word);
    // Damage and cooldown need two lines, so a third means that one has wrapped. Only the English
    // word has a short form here; any other wording stays as it is.
    if (stats->NumTextLines() > 2 && word == "Damage")
        write("Dmg");
}

void HeroInfoDamageBoxItem::ShowMissChance()
{
    const AttackAnimationInfo* const animation = attack ? attack->AnimationInfo() : nullptr;
    // The attack's own chance decides whether the line appears. The number written below it is
    // that chance after the hero's effects have been multiplied in.
    miss->SetVisible(animation && animation->MissChance > 0);
    if (!miss->Visible())
        return;
    const Quad chance = hero->EffectKeys().GetEffectKeyValue("buff_chance_attack_miss"_sym, "amount"_sym,
        animation->MissChance, EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams());
    engine::ChangeText(*miss,
        game::Text("percent_chance_to_miss"_sym, "$percent% Chance to Miss",
            {{"$percent", engine::Utils::FormatBigNumber(chance)}}));
}

void HeroInfoDamageBoxItem::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    // Kept so that Init can lay out the box again without being told its size.
    width = toWidth;
    height = toHeight;
    const auto w = float(width), h = float(height);
    const std::size_t icons = damageTypes.size();
    const bool isTall = HasTallTitle();
    background->SetWidth(w);
    background->SetHeight(h);
    title->SetTextAreaWidth(w - (icons == 0 ? 56 : 48));
    title->SetPosition({28, isTall ? 2.f : -1.f});
    lock->SetPosition({(w - lock->Width()) / 2, (h - lock->Height()) / 2});
    // The rest measures texts that are hidden without an attack, and ShowStats needs both the
    // attack and the hero.
    if (!attack || !hero)
        return;

    // Icons take a column on the left. In a width of 223 the name runs from 24 to 211 beside them,
    // and from 8 to 215 without.
    attackName->SetTextAreaWidth(w - (icons == 0 ? 16 : 36));
    attackName->FitTextOnLines(1, engine::Utils::GetFontList("Zhavarr18"));
    attackName->SetPosition({icons == 0 ? 8.f : 24.f, isTall ? 20.f : 15.f});
    // A single icon stands beside the name, so the stats below can still start at 8; from two
    // icons on the column reaches down to them and they start at 24.
    stats->SetTextAreaWidth(w - (icons == 0 ? 16 : icons == 1 ? 20 : 36));
    ShowStats(); // the width decides whether its words are shortened
    stats->SetPosition({icons < 2 ? 8.f : 24.f, attackName->Y() + attackName->TextHeight() + 4});
    // The space from the stats down to a margin of 8. With h = 182 and top = 90, room is 84, and a
    // description 60 high is placed at 90 + 12 - 1 = 101.
    const float top = stats->Y() + stats->TextHeight(), room = h - 8 - top;
    for (Drawable* const text : {description.Get(), miss.Get()})
        text->SetTextAreaWidth(w - (icons == 0 ? 16 : 20));
    // Sets the same words again, now with a height limit and a list of fonts to fit them. They are
    // copied first because they come from the label that is being changed.
    description->SetText(
        std::string(description->Text()), {}, room, engine::Utils::GetFontList("Zhavarr15"), "center", 0.9f);
    description->SetPosition({8, top + (room - description->TextHeight()) / 2 - 1});
    miss->SetPosition({8, h - miss->TextHeight() - 8});
}

// --- Changes

void HeroInfoDamageBoxItem::AddListeners()
{
    // Clearing first means that a second call does not make each handler run twice.
    listen.Clear();
    if (!controller)
        return;
    ActiveCampaignEventDispatcher& events = controller->GameInstance().Events();
    listen(events.HeroAttackChanged, Bind<&HeroInfoDamageBoxItem::AttackChanged>(this));
    listen(events.HeroUltimateAttackChanged, Bind<&HeroInfoDamageBoxItem::UltimateChanged>(this));
    listen(events.DPSChanged, Bind<&HeroInfoDamageBoxItem::Refresh>(this));
    listen(events.DisplayModifiedDPSChanged, Bind<&HeroInfoDamageBoxItem::Refresh>(this));
}

void HeroInfoDamageBoxItem::RemoveListeners()
{
    listen.Clear();
}

void HeroInfoDamageBoxItem::Refresh()
{
    // The title is copied because Init writes to the label it comes from.
    if (hero && attack)
        Init(*controller, *hero, attack, std::string(title->Text()));
}

void HeroInfoDamageBoxItem::AttackChanged(ActiveCampaignData&, Hero& changed, AttackDef* to)
{
    // The base and the ultimate item both hear this event; comparing the kind lets each take only
    // its own attack. A null is ignored here, whereas UltimateChanged accepts it.
    if (hero != &changed || !to || !attack || to->IsUltimate() != attack->IsUltimate())
        return;
    attack = to;
    Refresh();
}

// Every hero has a base attack, so a box without an attack is that of the ultimate.
void HeroInfoDamageBoxItem::UltimateChanged(ActiveCampaignData&, Hero& changed, AttackDef* to)
{
    // Calls Init directly because Refresh does nothing without an attack: a locked box has to be
    // able to gain its ultimate, and a null has to bring the lock back.
    if (hero == &changed && (!attack || attack->IsUltimate()))
        Init(*controller, changed, to, std::string(title->Text()));
}

}
