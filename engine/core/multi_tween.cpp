/*
 * Plays a list of steps through one SimpleTween that is set up anew for each. Pass forwards its
 * values, and StepFinished plays the next step, wraps round when looping, or finishes. Stopping an
 * active sequence drops both callbacks uncalled, so they must be set again before the next Start.
 */
#include "engine/core/multi_tween.h"

namespace engine
{

MultiTween::MultiTween(base::Callback<void()> finish, base::Callback<void(float)> update)
{
    OnFinish = std::move(finish);
    OnUpdate = std::move(update);
}

void MultiTween::AddSimpleTweenAt(std::size_t index, const TweenInfo& step)
{
    tweens.insert(tweens.begin() + static_cast<std::ptrdiff_t>(std::min(index, tweens.size())), step);
    // With step 1 playing, an insertion at 0 or 1 makes it step 2.
    if (active && currentTweenIndex >= index)
        ++currentTweenIndex;
}

void MultiTween::Start(std::size_t tweenIndex)
{
    active = !tweens.empty();
    if (active)
        Play(tweenIndex);
    else
        OnFinish();
}

void MultiTween::Play(std::size_t index)
{
    currentTweenIndex = index % tweens.size();
    const TweenInfo& step = tweens[currentTweenIndex];
    currentTween.Init(base::Bind<&MultiTween::Pass>(this), step.TweenFunc, step.Start, step.End, step.Time, step.ToInt);
    currentTween.OnFinish = base::Bind<&MultiTween::StepFinished>(this);
    // Must follow the assignments above, which make this object the receiver to keep alive.
    currentTween.OnUpdate.WorkFor(OnUpdate.WorksFor());
    currentTween.OnFinish.WorkFor(OnFinish.WorksFor());
}

void MultiTween::StepFinished()
{
    if (currentTweenIndex + 1 < tweens.size() || (Loop && !tweens.empty())) {
        Play(currentTweenIndex + 1);
        return;
    }
    active = false;
    OnFinish();
}

void MultiTween::Stop()
{
    if (!active)
        return;
    currentTween.Stop();
    active = false;
    OnFinish = nullptr;
    OnUpdate = nullptr;
}

void MultiTween::Clear()
{
    Stop();
    tweens.clear();
}

}
