/*
 * Keeps the covered screens as a stack beside the active one, which isn't in it. Showing B over A
 * and then C gives the stack A, B; hiding C makes B active and leaves A. GameScreen calls in
 * through ScreenShown and ScreenHidden, a transition moves the two screens, and ScreenTransitioned
 * cleans up when it ends.
 */
#include "engine/app/screen_controller.h"

#include "engine/app/game_screen.h"
#include "engine/app/screen_transition.h"

namespace engine
{

ScreenController::ScreenController() : screenClip(New<Drawable>()), transition(New<ScreenTransition>())
{
    screenClip->SetName("Screen Controller");
}

void ScreenController::SkipScreenInStack(GameScreen& screen)
{
    skipScreens.push_back(&screen);
}

void ScreenController::FinishTransition()
{
    transition->Finish();
}

void ScreenController::ScreenShown(GameScreen& screen)
{
    GameScreen* before = activeScreen;
    if (before == &screen)
        return;
    // Ends a running transition first, as there is only one oldScreen and one transition to hold
    // its state.
    transition->Finish();
    std::erase(openScreens, &screen);
    screenClip->addChild(&screen);
    if (before) {
        openScreens.push_back(before);
        // Skipped screens go above the old one: with S skipped, covering A gives A, S, and S comes
        // back first.
        openScreens.insert(openScreens.end(), skipScreens.begin(), skipScreens.end());
        skipScreens.clear();
        oldScreen = before;
        before->BeginHide();
        transition->Init(before, &screen);
        transition->TransitionIn(Bind<&ScreenController::ScreenTransitioned>(this));
    } else {
        // An earlier slide may have left the screen outside the window, and no transition runs
        // here to reset it.
        screen.SetPosition({0, 0});
        screen.SetScale(1);
        screen.SetAlpha(1);
    }
    OnScreenHidden(before);
    activeScreen = &screen;
    OnScreenShown(&screen);
}

void ScreenController::ScreenHidden(GameScreen& screen)
{
    transition->Finish();
    screen.BeginHide();
    std::erase(openScreens, &screen);
    if (activeScreen != &screen)
        return; // another screen covers this one
    OnScreenHidden(&screen);
    // Drops screens that no longer exist, so that back() finds a live one.
    std::erase(openScreens, nullptr);
    activeScreen = openScreens.empty() ? nullptr : openScreens.back();
    if (!activeScreen)
        return;
    openScreens.pop_back();
    OnScreenShown(activeScreen);
    activeScreen->ReShow();
    oldScreen = &screen;
    transition->Init(&screen, activeScreen);
    transition->TransitionOut(Bind<&ScreenController::ScreenTransitioned>(this));
    // Hide took it out of the clip; it returns for the transition, and ScreenTransitioned removes
    // it again.
    screenClip->addChild(&screen); // in front, until it has gone
}

void ScreenController::ScreenTransitioned()
{
    // Emptied before the calls below, since they may show another screen and so set oldScreen
    // anew.
    GameScreen* gone = std::exchange(oldScreen, nullptr);
    if (gone)
        gone->RemoveFromParent();
    if (activeScreen)
        activeScreen->TransitionComplete();
    if (gone)
        gone->HideTransitionComplete();
}

}
