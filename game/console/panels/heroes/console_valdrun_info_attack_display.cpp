/*
 * Fills and places the card of one attack. Init sets texts, icons and visibility for an attack, or
 * for none, and Layout then arranges whatever is visible within the given size. The size is
 * remembered, so a later Init can arrange the new content by itself. Three states result: an
 * attack the hero has, one he has yet to get, and an empty card with a big lock.
 */
#include "game/console/panels/heroes/console_valdrun_info_attack_display.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/attack_def.h"
#include "game/dialogs/hero/attack_texts.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 11, gap = 7, typeSize = 32, iconSize = 26, lockSize = 46;

}

ConsoleValdrunInfoAttackDisplay::ConsoleValdrunInfoAttackDisplay()
    : frame(engine::AddPanel(*this, "ConsoleCard")),
      title(engine::AddLabel(*this, "", "Verdana16", {.at = {edge, 7}, .align = "center", .color = ConsoleLook::Pale})),
      name(
          engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .outlined = true, .color = ConsoleLook::Value})),
      description(engine::AddLabel(*this, "", "Verdana18", {.align = "center"})),
      damage(engine::AddLabel(*this, "", "Zhavarr20", {.color = ConsoleLook::Value})),
      cooldown(engine::AddLabel(*this, "", "Zhavarr20", {.color = ConsoleLook::Value})),
      damageIcon(engine::AddIcon(*this, "ConsoleUltimateDamageIcon", {iconSize, iconSize})),
      cooldownIcon(engine::AddIcon(*this, "ConsoleUltimateCooldownIcon", {iconSize, iconSize})),
      lock(engine::AddIcon(*this, "Icon_BigLock", {lockSize, lockSize}))
{
}

void ConsoleValdrunInfoAttackDisplay::Init(
    OstvarsGameController& controller, Hero& hero, AttackDef* attack, std::string_view newTitle)
{
    engine::ChangeText(*title, newTitle);
    engine::ChangeText(*name, attack ? attack->Name : "");
    engine::ChangeText(*description, attack ? AttackTexts::Description(controller, hero, *attack) : "");
    // An attack that is neither the hero's base nor his ultimate is only a preview: "Locked" and a
    // small lock stand in for its damage, while name, description and cooldown stay.
    const bool isLocked = attack && attack != hero.BaseAttack() && attack != hero.UltimateAttack();
    engine::ChangeText(*damage,
        isLocked     ? game::Text("LOCKED_TEXT"_sym, "Locked")
            : attack ? AttackTexts::Damage(hero, *attack)
                     : "");
    damageIcon->SetGraphicByName(isLocked ? "Icon_BigLock" : "ConsoleUltimateDamageIcon");
    engine::ChangeText(*cooldown, attack ? AttackTexts::Cooldown(*attack) : "");
    // An empty text hides its icon too, and Layout leaves the pair out of the bottom row.
    for (const auto& [text, icon] : {std::pair(damage, damageIcon), std::pair(cooldown, cooldownIcon)}) {
        text->SetVisible(!text->Text().empty());
        icon->SetVisible(text->Visible());
    }
    lock->SetVisible(!attack);
    ShowDamageTypes(attack ? hero.BaseAttackDamageTypes() : Set<Symbol>());
    // New texts change heights and which numbers show, so the places are worked out again. Before
    // the first Layout there is no size to do it with.
    if (size.x > 0)
        Layout(size.x, size.y);
}

void ConsoleValdrunInfoAttackDisplay::ShowDamageTypes(const Set<Symbol>& of)
{
    // Sorted by text, so that the icons keep the same order whatever order the set has.
    std::vector<std::string> types;
    for (const Symbol type : of)
        types.emplace_back(type.Text());
    std::ranges::sort(types);
    // The member is emptied before new icons are added, because its size gives the next icon's
    // place: the third goes to 11 + 32 * 2 = 75.
    for (const auto& icon : std::exchange(damageTypes, {}))
        icon->RemoveFromParent();
    for (const std::string& type : types)
        damageTypes.push_back(engine::AddIcon(*this, base::Concat("Icon_DamageType_", engine::Utils::ToCamelCase(type)),
            {typeSize, typeSize}, {edge + typeSize * float(damageTypes.size()), edge}));
}

void ConsoleValdrunInfoAttackDisplay::Layout(float width, float height)
{
    size = {width, height};
    const float room = width - 2 * edge;
    frame->SetWidth(width);
    frame->SetHeight(height);
    for (engine::Drawable* const text : {title.Get(), name.Get(), description.Get()})
        text->SetTextAreaWidth(room);
    // Name and description hang below the text above them, so the text widths, which decide the
    // line breaks, have to be set first.
    name->SetPosition({edge, title->Y() + std::floor(title->TextHeight())});
    // Centred, but lowered by the edge to make room for the title: on a card of 495 by 173 it lies
    // at 224, 74.
    lock->SetPosition({std::floor((width - lockSize) / 2), std::floor((height - lockSize) / 2) + edge});

    // The bottom row is fixed first and the description gets what is left above it. With a height
    // of 173 the row starts at 136.
    const float numbersY = height - edge - iconSize;
    std::vector<engine::Arrangement> numbers;
    for (const auto& [text, icon] : {std::pair(damage, damageIcon), std::pair(cooldown, cooldownIcon)})
        if (text->Visible())
            numbers.push_back(engine::Row(gap, {icon, text}));
    engine::Spread(std::move(numbers)).PlaceIn({edge, numbersY, room, iconSize});
    const float top = name->Y() + std::floor(name->TextHeight());
    // Scaled before it is centred, since the font that fits decides the text's height.
    description->ScaleTextToFit({}, numbersY - top, engine::Utils::GetFontList("Verdana18", "Verdana8"));
    description->SetPosition({edge, top + std::floor((numbersY - top - description->TextHeight()) / 2)});
}

}
