/*
 * Shows the formation abilities that reach a hero in five boxes, and counts the rest in a sixth.
 * Init subscribes to the hero's list, and a source added or removed fills the whole row anew
 * through Show. Layout places the panels. Both end in PlaceIcons, because the icons follow their
 * panels and the count is centred by the size of its text.
 */
#include "game/console/console_hero_effect_display.h"

#include "base/text.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

namespace
{

constexpr float border = 4;
constexpr float arrowSize = 0.32f, arrowMargin = 0.1f; // parts of a box, so that its ability stays visible

}

ConsoleHeroEffectDisplay::ConsoleHeroEffectDisplay() : more(New<engine::DropShadowText>())
{
    for (Box& box : boxes)
        box = {engine::AddPanel(*this, "ConsoleBuffBackground"), engine::AddPanel(*this, "ConsoleBorder"),
            engine::AddIcon(*this, "", {1, 1}), engine::AddIcon(*this, "ConsoleUpgradeArrow", {1, 1})};
    addChild(more);
}

void ConsoleHeroEffectDisplay::Init(Hero* shown)
{
    // The former hero's events go first, or his changes would still redraw this row.
    listen.Clear();
    hero = shown;
    if (hero) {
        listen(hero->IncomingFormationAbilities().OnSourceAdded, Bind<&ConsoleHeroEffectDisplay::Show>(this));
        listen(hero->IncomingFormationAbilities().OnSourceRemoved, Bind<&ConsoleHeroEffectDisplay::Show>(this));
    }
    Show();
}

void ConsoleHeroEffectDisplay::Show()
{
    const std::vector<Effect*> abilities = hero ? hero->IncomingFormationAbilities().Sources() : std::vector<Effect*>();
    constexpr std::size_t room = 5;
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        // With eight abilities boxes 0 to 4 are filled, the last keeps its bare background and the
        // text is "+ 3". With five or fewer there is no count.
        const bool isFilled = i < std::min(abilities.size(), room);
        for (engine::Drawable* const part :
            std::initializer_list<engine::Drawable*>{boxes[i].Border, boxes[i].Ability, boxes[i].Arrow})
            part->SetVisible(isFilled);
        if (isFilled)
            boxes[i].Ability->SetGraphicByID(abilities[i]->Def().GraphicId);
    }
    more->SetVisible(abilities.size() > room);
    if (more->Visible())
        more->SetText(base::Concat("+ ", abilities.size() - room), "Zhavarr26");
    PlaceIcons();
}

void ConsoleHeroEffectDisplay::Layout(float width, float height)
{
    boxSize = height;
    const auto count = float(boxes.size());
    // Spreads the spare width over the five gaps: 600 by 80 leaves 120, so 24 a gap and a step of
    // 104, and the last box ends at 520 + 80 = 600.
    const float step = height + (width - count * height) / (count - 1);
    for (std::size_t i = 0; i < boxes.size(); ++i)
        for (engine::Drawable* const panel : {boxes[i].Background.Get(), boxes[i].Border.Get()}) {
            panel->SetWidth(height);
            panel->SetHeight(height);
            panel->SetPosition({step * float(i), 0});
        }
    PlaceIcons();
}

void ConsoleHeroEffectDisplay::PlaceIcons()
{
    for (const Box& box : boxes) {
        box.Ability->SetSize(boxSize - 2 * border, boxSize - 2 * border, 4);
        box.Ability->SetPosition(box.Background->Position() + Vector2{border, border});
        box.Arrow->SetSize(boxSize * arrowSize, boxSize * arrowSize, 4);
        // The upper right corner: the arrow begins at 1 - 0.1 - 0.32 = 0.58 of the box, which
        // leaves a tenth free above it and to its right.
        box.Arrow->SetPosition(
            box.Background->Position() + Vector2{1 - arrowMargin - arrowSize, arrowMargin} * boxSize);
    }
    const Vector2 text{more->TextWidth(), more->TextHeight()};
    more->SetPosition(boxes.back().Background->Position() + (Vector2{boxSize, boxSize} - text) / 2);
}

}
