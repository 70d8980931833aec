/*
 * Draws a hero's portrait in a frame and lights it while it is hovered or selected. The light is a
 * second copy of the picture, drawn additively, whose alpha Light and Dim change. The frame
 * receives the mouse events, and a click is passed on with the box itself as argument.
 */
#include "game/dialogs/hero/hero_info_top_selector_character_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"

namespace game
{

namespace
{

constexpr float size = 64, edge = 4;
constexpr float lit = 0.3f;
constexpr std::int32_t normalFrame = 0, selectedFrame = 1;

}

HeroInfoTopSelectorCharacterBox::HeroInfoTopSelectorCharacterBox()
    : portrait(engine::AddIcon(*this, "", {size - 2 * edge, size - 2 * edge}, {edge, edge})),
      highlight(engine::AddIcon(*this, "", {size - 2 * edge, size - 2 * edge}, {edge, edge})),
      frame(engine::AddPanel(*this, "UI_CharacterScreen_CharacterBox", {0, 0, size, size}))
{
    // The pictures ignore the mouse, which leaves it to the frame, where the handlers are.
    for (engine::Drawable* const picture : {portrait.Get(), highlight.Get()}) {
        picture->SetMouseEnabled(false);
        picture->SetMouseChildren(false);
    }
    highlight->SetAdditive(true);
    highlight->SetAlpha(0);
    frame->Events().MouseClick.Add(Bind<&HeroInfoTopSelectorCharacterBox::Clicked>(this));
    frame->Events().MouseEnter.Add(Bind<&HeroInfoTopSelectorCharacterBox::Light>(this));
    frame->Events().MouseExit.Add(Bind<&HeroInfoTopSelectorCharacterBox::Dim>(this));
}

void HeroInfoTopSelectorCharacterBox::Init(Hero& to)
{
    hero = &to;
    portrait->SetGraphicByID(hero->Def().PortraitGraphic);
    highlight->SetGraphicByID(hero->Def().PortraitGraphic);
    // Also clears the frame and light left from an earlier hero when the box is reused.
    SetSelected(false);
}

void HeroInfoTopSelectorCharacterBox::SetSelected(bool to)
{
    selected = to;
    frame->gotoAndStop(selected ? selectedFrame : normalFrame);
    Dim();
}

void HeroInfoTopSelectorCharacterBox::Light()
{
    highlight->SetAlpha(lit);
}

void HeroInfoTopSelectorCharacterBox::Dim()
{
    // A selected portrait keeps its light at 0.3 when the mouse leaves; others go to 0.
    highlight->SetAlpha(selected ? lit : 0);
}

}
