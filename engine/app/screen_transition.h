#pragma once

#include "engine/app/forward.h"
#include "engine/core/simple_tween.h"
#include "engine/names.h"

namespace engine
{

// Moves one full screen out and another one in; this one slides them. Both hang below the same node.
// Owned by the ScreenController.
class ScreenTransition : public base::Object
{
public:
    virtual void Init(GameScreen* outgoing, GameScreen* incoming);
    virtual void TransitionIn(Callback<void()> done); // a new screen covers the old one
    virtual void TransitionOut(Callback<void()> done); // a covered screen comes back
    virtual void ResetTransition(); // puts both screens in their places
    void Finish(); // at once, if it runs

protected:
    static constexpr float seconds = 0.5f;
    void Slide(GameScreen& screen, SimpleTween& tween, float start, float end);
    void EndWithFirstTween(Callback<void()> done);

    Weak<GameScreen> from;
    Weak<GameScreen> to;
    SimpleTween screenTransTweenA; // the transition ends with it
    SimpleTween screenTransTweenB;

private:
    Callback<void()> transitionComplete;
};

}
