#pragma once

#include "engine/app/game_base.h"
#include "game/names.h"

namespace game
{

class LauncherScreen;

// The launcher's screen, in place of the game.
class LauncherGame : public engine::GameBase
{
public:
    explicit LauncherGame(engine::Drawable& root);

private:
    Ref<LauncherScreen> screen;
};

}
