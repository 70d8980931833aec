/*
 * Sets up the launcher: initializes the base on the given root, chooses a fading transition, then
 * creates and shows its screen.
 */
#include "game/app/launcher_game.h"

#include "engine/app/screen_controller.h"
#include "engine/app/screen_transition_fade.h"
#include "game/app/launcher_screen.h"

namespace game
{

LauncherGame::LauncherGame(engine::Drawable& root)
{
    Init(root);
    GetScreenController().SetTransition(New<engine::ScreenTransitionFade>());
    screen = New<LauncherScreen>(*this, GetScreenController());
    screen->Show();
}

}
