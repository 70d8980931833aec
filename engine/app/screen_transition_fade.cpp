/*
 * Fades the incoming screen in with the first tween, the one that ends a transition, while the
 * outgoing one stays still.
 */
#include "engine/app/screen_transition_fade.h"

#include "engine/app/game_screen.h"

namespace engine
{

void ScreenTransitionFade::TransitionIn(Callback<void()> done)
{
    // Needs a parent, so the controller adds the screen to its clip before starting the
    // transition.
    to->Parent()->setChildIndex(to, -1);
    ResetTransition();
    screenTransTweenA.Init(Bind(to.Get(), [screen = to](float alpha) { screen->SetAlpha(alpha); }),
        SimpleTween::QuadEaseOut, 0, 1, seconds);
    // ResetTransition has just made it opaque.
    to->SetAlpha(0);
    EndWithFirstTween(std::move(done));
}

}
