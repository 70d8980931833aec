#pragma once

#include "engine/app/forward.h"
#include "engine/app/game_screen.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

class LoadingScreen : public engine::GameScreen
{
public:
    LoadingScreen(Game&, engine::ScreenController&);
    void BeginLoading(engine::GameUser&, Callback<void()> done);
    void ShowEngagementScreen();
    void TogglePause(bool);
    bool ShowingSplashScreen() const;
    void SkipSplashScreen();
    void UnloadGraphics();
    Callback<void(float)> ProgressUpdated;
};

}
