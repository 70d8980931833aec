/*
 * Keeps a screen's shown state and size, and leaves stacking and transitions to ScreenController.
 * Show and Hide report to the controller, which calls ReShow when a covered screen returns. Both
 * ways of showing end in CheckResize, since the window may have changed meanwhile.
 */
#include "engine/app/game_screen.h"

#include "engine/app/screen_controller.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

GameScreen::GameScreen(GameBase& game, ScreenController& controller)
    : parentGame(game),
      screenController(controller) { }

void GameScreen::Show()
{
    active = true;
    screenController.ScreenShown(*this);
    CheckResize();
}

void GameScreen::ReShow()
{
    active = true;
    screenController.GetScreenClip().addChild(this);
    CheckResize();
}

void GameScreen::Hide()
{
    if (screenController.GetScreenClip().contains(this))
        RemoveFromParent();
    screenController.ScreenHidden(*this);
    // Cleared last, so Active is still true during BeginHide and the controller's events.
    active = false;
}

void GameScreen::CheckResize()
{
    const EngineSettings& settings = EngineSettings::Instance();
    if (currentScreenWidth != settings.ScreenWidth || currentScreenHeight != settings.ScreenHeight)
        Resize(settings.ScreenWidth, settings.ScreenHeight);
}

void GameScreen::Resize(std::int32_t width, std::int32_t height)
{
    // CheckResize compares these, so an override that doesn't store them through the base is
    // resized at each showing.
    currentScreenWidth = width;
    currentScreenHeight = height;
}

void GameScreen::TransitionComplete()
{
    OnTransitionComplete();
}

void GameScreen::Update(float) { }
void GameScreen::BeginHide() { }
void GameScreen::HideTransitionComplete() { }

}
