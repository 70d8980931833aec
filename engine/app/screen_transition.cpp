/*
 * Slides two screens side by side with one tween each, and tells the caller when the first tween
 * ends. Init must name both screens before a transition starts. A set transitionComplete marks a
 * running transition, which is how Finish knows whether there is anything to cut short.
 */
#include "engine/app/screen_transition.h"

#include "engine/app/game_screen.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

void ScreenTransition::Init(GameScreen* outgoing, GameScreen* incoming)
{
    from = outgoing;
    to = incoming;
}

void ScreenTransition::ResetTransition()
{
    // Either screen may have been destroyed since Init, as both are held weakly.
    for (GameScreen* screen : {from.Get(), to.Get()}) {
        if (!screen)
            continue;
        screen->SetAlpha(1);
        screen->SetPosition({0, 0});
        screen->SetScale(1);
    }
}

void ScreenTransition::Slide(GameScreen& screen, SimpleTween& tween, float start, float end)
{
    tween.Init(
        Bind(&screen, [&screen](float x) { screen.SetX(x); }), SimpleTween::QuadEaseOut, start, end, seconds, true);
    // Placed at once, because ResetTransition has just put the screen at 0, where it could
    // otherwise be seen before the tween moves it.
    screen.SetX(start);
}

void ScreenTransition::TransitionIn(Callback<void()> done)
{
    const auto width = static_cast<float>(EngineSettings::Instance().ScreenWidth);
    ResetTransition();
    // Equal time and easing keep the screens edge to edge: at width 1000, when the new one is at
    // 750 the old one is at -250.
    Slide(*to, screenTransTweenA, width, 0);
    Slide(*from, screenTransTweenB, 0, -width);
    EndWithFirstTween(std::move(done));
}

void ScreenTransition::TransitionOut(Callback<void()> done)
{
    const auto width = static_cast<float>(EngineSettings::Instance().ScreenWidth);
    ResetTransition();
    // The mirror image: the leaving screen goes right while the covered one returns from the left.
    Slide(*from, screenTransTweenA, 0, width);
    Slide(*to, screenTransTweenB, -width, 0);
    EndWithFirstTween(std::move(done));
}

void ScreenTransition::EndWithFirstTween(Callback<void()> done)
{
    transitionComplete = std::move(done);
    screenTransTweenA.OnFinish = Bind(this, [this] { transitionComplete.CallOnce(); });
}

void ScreenTransition::Finish()
{
    if (!transitionComplete)
        return;
    // Both tweens stop before the reset, or they could move the screens out of place again.
    screenTransTweenA.Stop();
    screenTransTweenB.Stop();
    ResetTransition();
    transitionComplete.CallOnce();
}

}
