#include "game/app/launcher_game.h"

#include "game/app/launcher_screen.h"

namespace game
{

LauncherGame::LauncherGame(engine::Drawable& root)
{
    Init(root);
    screen = New<LauncherScreen>(*this, GetScreenController());
    screen->Show();
}

}
