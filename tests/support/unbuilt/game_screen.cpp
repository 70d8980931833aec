/*
 * Gives screens empty bodies for showing, hiding, resizing and transitions, so none of these steps
 * triggers another. The constructor ignores the game and controller it is given.
 */
#include "engine/app/game_screen.h"

#include "engine/app/game_base.h"
#include "engine/app/screen_controller.h"
#include "tests/support/unbuilt/account.h"

namespace engine
{

UNBUILT GameScreen::GameScreen(GameBase&, ScreenController&) { }
UNBUILT void GameScreen::Show() { }
UNBUILT void GameScreen::ReShow() { }
UNBUILT void GameScreen::Hide() { }
UNBUILT void GameScreen::Resize(std::int32_t, std::int32_t) { }
UNBUILT void GameScreen::Update(float) { }
UNBUILT void GameScreen::BeginHide() { }
UNBUILT void GameScreen::TransitionComplete() { }
UNBUILT void GameScreen::HideTransitionComplete() { }
UNBUILT ScreenController& GameBase::GetScreenController() const
{
    // The controller is the shared account's "screens" part, whichever game asks for it.
    return game::UnbuiltAccount::Instance().Part<ScreenController>(base::Symbol("screens"));
}

}
