/*
 * Keeps two flags up to date from the gamepad manager's events, and calls OnChanged after each
 * event, even if Active gives the same answer.
 */
#include "game/hud/bottombar/battle_gamepad.h"

#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

BattleGamepad::BattleGamepad(OstvarsGameController* controller) : controller(controller)
{
    engine::GamepadEventDispatcher& events = engine::GamepadManager::Instance().EventDispatcher;
    events.ChangeFocus.Add(Bind<&BattleGamepad::FocusChanged>(this));
    events.WheelShown.Add(Bind<&BattleGamepad::WheelShown>(this));
}

void BattleGamepad::FocusChanged(engine::IGamepadElementOwner* owner)
{
    // Without an owner the battle has the focus; otherwise the owner must be the game screen
    // itself.
    hasFocus = !owner || &owner->AsObject() == &controller->GameScreen();
    OnChanged();
}

void BattleGamepad::WheelShown(bool shown)
{
    wheelShown = shown;
    OnChanged();
}

}
