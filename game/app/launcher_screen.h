#pragma once

#include "engine/app/game_screen.h"
#include "game/names.h"

namespace game
{

class LoginBox;

// The launcher's only screen: the game's title and the login.
class LauncherScreen : public engine::GameScreen
{
public:
    LauncherScreen(engine::GameBase&, engine::ScreenController&);
    void Resize(std::int32_t width, std::int32_t height) override;

private:
    const Ref<engine::Drawable> background, title, makerLogo, brandLogo;
    const Ref<LoginBox> loginBox;
};

}
