/*
 * Plays a list of keyframes as a chain of linear tweens, one for each pair of neighbours. Init
 * shows the first keyframe at once and starts the chain; whenever a tween finishes, NextStep
 * starts the next one, and after the last it calls FinalCallback. Show does the blending, and does
 * nothing once the actor is gone.
 */
#include "engine/display/multi_transform_tweener.h"

namespace engine
{

void MultiTransformTweener::Init(
    IAnimationActor* actor, std::span<const Transform> keyframes, float newMoveFactor, float newTimeFactor)
{
    Stop();
    FinalCallback = nullptr;
    drawable = actor;
    transforms.assign(keyframes.begin(), keyframes.end());
    moveFactor = newMoveFactor;
    timeFactor = newTimeFactor;
    position = 0;
    if (transforms.empty())
        return;
    Show(transforms[0], transforms[0], 1);
    NextStep();
}

void MultiTransformTweener::GoToEnd(IAnimationActor* actor, std::span<const Transform> keyframes)
{
    Stop();
    drawable = actor;
    if (!keyframes.empty())
        Show(keyframes.back(), keyframes.back(), 1);
}

void MultiTransformTweener::Stop()
{
    if (tween.Active())
        tween.Stop();
}

void MultiTransformTweener::NextStep()
{
    if (++position >= transforms.size()) {
        FinalCallback.CallOnce();
        return;
    }
    // Read anew for each step, so it must be set before Init to apply to the first.
    tween.UseRealTime = UseRealTime;
    // Only the differences between times count: keyframes at 0, 1 and 3 with a timeFactor of 0.5
    // take 0.5 and then 1 second.
    tween.Init(base::Bind<&MultiTransformTweener::Update>(this), SimpleTween::EaseLinear, 0, 1,
        (transforms[position].Time - transforms[position - 1].Time) * timeFactor);
    tween.OnFinish = base::Bind<&MultiTransformTweener::NextStep>(this);
    tween.OnFinish.WorkFor(FinalCallback.WorksFor());
}

void MultiTransformTweener::Show(const Transform& from, const Transform& to, float way)
{
    IAnimationActor* moved = drawable;
    if (!moved)
        return;
    const auto set
        = [&](std::optional<float> Transform::* value, void (IAnimationActor::*setter)(float), float factor) {
              if (!(to.*value))
                  return;
              const float end = *(to.*value), start = (from.*value).value_or(end);
              // Left alone so that others can set it meanwhile. A keyframe passed as both ends is
              // shown in full.
              if (start == end && &from != &to)
                  return; // this property isn't animated
              (moved->*setter)((start + (end - start) * way) * factor);
          };
    set(&Transform::X, &IAnimationActor::SetX, moveFactor);
    set(&Transform::Y, &IAnimationActor::SetY, moveFactor);
    set(&Transform::ScaleX, &IAnimationActor::SetScaleX, 1);
    set(&Transform::ScaleY, &IAnimationActor::SetScaleY, 1);
    set(&Transform::Rotation, &IAnimationActor::SetRotation, 1);
}

}
