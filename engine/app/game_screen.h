#pragma once

#include "engine/app/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

// A full screen, kept by whoever made it.
class GameScreen : public Drawable
{
public:
    GameScreen(GameBase& game, ScreenController& controller);
    GameBase& ParentGame();
    ScreenController& GetScreenController() const;
    bool Active() const;
    virtual void Show();
    virtual void ReShow();
    virtual void Hide();
    virtual void Resize(std::int32_t width, std::int32_t height);
    virtual void Update(float elapsed);
    virtual void BeginHide();
    virtual void TransitionComplete();
    virtual void HideTransitionComplete();
    void CheckResize();
    Event<void()> OnTransitionComplete;
};

}
