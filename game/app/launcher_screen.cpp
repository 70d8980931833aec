/*
 * Lays out the launcher: a stretched background, the title, two logos in the lower corners and the
 * login box, which is created and initialized with the screen. Resize places them anew from the
 * given size.
 */
#include "game/app/launcher_screen.h"

#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/login_box.h"

namespace game
{

LauncherScreen::LauncherScreen(engine::GameBase& game, engine::ScreenController& screens)
    : GameScreen(game, screens),
      background(engine::AddGraphic(*this, "SplashBackground")),
      title(engine::AddGraphic(*this, "LoadScreen_Ostvars")),
      makerLogo(engine::AddGraphic(*this, "BrindlewickLogo")),
      brandLogo(engine::AddGraphic(*this, "HexcairnLogo")),
      loginBox(New<LoginBox>())
{
    SetName("Launcher Screen");
    addChild(loginBox);
    loginBox->Init();
}

void LauncherScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    const Vector2 screen{float(width), float(height)};
    engine::StretchGraphic(*background, screen);
    // The title shrinks with the square of the width: at half the default width, part is 0.5 and
    // the title's scale 0.25.
    const float part = screen.x / GameSettings::DefaultScreenWidth;
    title->SetScale(part * part);
    title->SetPosition({std::floor(screen.x / 2), part * std::floor(screen.y / 4)});
    makerLogo->SetPosition({25, screen.y - makerLogo->Height() - 25});
    brandLogo->SetPosition({screen.x - brandLogo->Width() - 15, screen.y - brandLogo->Height() - 15});
    loginBox->SetPosition({std::floor((screen.x - LoginBox::Size.x) / 2), screen.y - LoginBox::Size.y - 120});
}

}
