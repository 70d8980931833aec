#pragma once

#include "engine/app/forward.h"
#include "engine/display/forward.h"
#include "engine/names.h"

namespace engine
{

// Shows one full screen at a time. A screen that another one covers comes back when that one is hidden.
// Owned by the game.
class ScreenController : public base::Object
{
public:
    ScreenController();

    GameScreen* ActiveScreen() const { return activeScreen; }
    Drawable& GetScreenClip() const { return *screenClip; } // the parent of the shown screens
    Event<void(GameScreen*)> OnScreenShown;
    Event<void(GameScreen*)> OnScreenHidden; // with none when no screen was there before
    void SetTransition(Ref<ScreenTransition> to) { transition = std::move(to); }
    void FinishTransition(); // at once: a screen that was leaving has gone then
    // Before another screen is shown: hiding that one brings back this one.
    void SkipScreenInStack(GameScreen& screen);

    // For GameScreen
    void ScreenShown(GameScreen& screen);
    void ScreenHidden(GameScreen& screen);

private:
    void ScreenTransitioned();

    std::vector<Weak<GameScreen>> openScreens; // covered ones, the last to come back first
    std::vector<Weak<GameScreen>> skipScreens;
    Weak<GameScreen> activeScreen;
    Weak<GameScreen> oldScreen; // leaves when the transition has ended
    Ref<Drawable> screenClip;
    Ref<ScreenTransition> transition;
};

}
