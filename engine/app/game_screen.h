#pragma once

#include "engine/app/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A full screen, kept by its maker.
class GameScreen : public Drawable
{
public:
    GameScreen(GameBase& game, ScreenController& controller);

    GameBase& ParentGame() const { return parentGame; }
    ScreenController& GetScreenController() const { return screenController; }
    bool Active() const { return active; } // shown, or covered by another one

    // Overriding ones call the base's.
    virtual void Show();
    virtual void ReShow(); // the screen that covered this one was hidden
    virtual void Hide();
    virtual void Resize(std::int32_t width, std::int32_t height);
    virtual void Update(float elapsed); // while it is in front
    virtual void BeginHide();
    virtual void TransitionComplete();
    virtual void HideTransitionComplete();

    void CheckResize(); // to the size of the window
    Event<void()> OnTransitionComplete; // after the screen was shown, or shown again

private:
    GameBase& parentGame;
    ScreenController& screenController;
    std::int32_t currentScreenWidth = 0;
    std::int32_t currentScreenHeight = 0;
    bool active = false;
};

}
