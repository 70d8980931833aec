/*
 * Lights a place of the formation for the gamepad and hands its buttons to the screen. A selection
 * goes through SetLit, which remembers it, to Light, which shows it by the circle and the outline.
 * When the slot's hero changes, Light runs again with the remembered selection. In formation mode
 * the circle stays attached even while unlit, so that the places can be seen.
 */
#include "game/console/gamepad_formation_slot.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/outline_effect.h"

namespace game
{

namespace
{

constexpr std::int32_t selectionWidth = 110, selectionHeight = 60;

}

GamepadFormationSlot::GamepadFormationSlot(ConsoleOstvarsGameScreen& screen, FormationSlot& slot)
    : screen(screen),
      slot(slot),
      circle(New<engine::Drawable>("ConsoleHeroCircleHover")),
      outline(New<OutlineEffect>()),
      noRing(New<engine::Drawable>())
{
    outline->Passes = 2;
    outline->AlphaCutoff = 0.5f;
    Sprite().SetAsBox(selectionWidth, selectionHeight, Color::Clear);
    FollowSlot();
    SetMouseEnabled(false);
    slot.OnSlotHeroChange.Add(Bind<&GamepadFormationSlot::HeroChanged>(this));
}

void GamepadFormationSlot::FollowSlot()
{
    // The position is the box's top left corner: a slot based at (300, 200) puts it at (245, 170),
    // which centres the box on the slot.
    SetPosition(slot.SlotBasePosition() - Vector2{selectionWidth, selectionHeight} / 2);
}

void GamepadFormationSlot::SetLit(bool lit)
{
    selected = lit;
    Light(lit);
}

void GamepadFormationSlot::SetTakes(bool to)
{
    // This only changes the circle's look and attaches nothing. The next call of Light overwrites
    // it.
    circle->gotoAndStop(to ? 1 : 0);
}

void GamepadFormationSlot::HeroChanged()
{
    // A slot that loses its hero goes dark, but the selection is still remembered, so the next
    // hero lights it again.
    Light(selected && slot.HasHero());
}

void GamepadFormationSlot::Light(bool lit)
{
    slot.OnGamepadSelectionChanged(lit);
    // Taking the outline off first covers the unlit case and keeps a slot that is lit twice from
    // getting it twice.
    slot.HeroGraphic().RemoveLiveEffect(outline);
    circle->gotoAndStop(lit ? 1 : 0);
    if (lit || screen.Mode() == ScreenMode::Formation)
        slot.SelectUnder().addChild(circle);
    else
        circle->RemoveFromParent();
    // Only a living hero is outlined, and none while another is being carried.
    if (lit && !screen.CarriedHero() && slot.GetHero() && slot.GetHero()->Alive())
        slot.HeroGraphic().AddLiveEffect(outline);
}

bool GamepadFormationSlot::OnGamepadSelectionChanged(bool selected)
{
    // Light sets the circle's frame, so it has to come before CarryOver, or it would undo a frame
    // that was set there.
    SetLit(selected);
    if (selected)
        screen.CarryOver(slot);
    return true;
}

bool GamepadFormationSlot::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return screen.OnSlotButton(slot, button, mode);
}

// The selection stays while the party is on its way.
bool GamepadFormationSlot::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode, Vector2)
{
    return axis != engine::GamepadAxis::RightStick && slot.ParentFormation().GameController().Transitioning();
}

}
