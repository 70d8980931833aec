/*
 * Lends tweens from a shared pool and keeps their time scale in step with the group's. AddNew
 * starts the tween and wraps the caller's finish callback so that GiveBack runs before it unless
 * the tween loops. A stop returns the tween too, and Clear does so for the whole list.
 */
#include "engine/core/tween_group.h"

#include "engine/foundation/object_pool.h"

namespace engine
{

base::Ref<SimpleTween> TweenGroup::AddNew(base::Callback<void(float)> onUpdate, base::Callback<void()> onFinish,
    SimpleTween::TweenFunction tweenFunc, float start, float end, float time, bool toInt)
{
    base::Ref<SimpleTween> tween = SharedPool<SimpleTween>::Instance().GetNextObject();
    // Reset settings of the previous user.
    tween->Loop = false;
    tween->MaxTime = -1;
    tween->PlayCondition = nullptr;
    tween->UseRealTime = false;
    tween->OnStop = nullptr;
    activeTweens.push_back(tween);
    tween->Init(std::move(onUpdate), tweenFunc, start, end, time, toInt);
    tween->SetTimeScale(timeScale);

    // Bound to the tween, which always exists here, unlike other objects.
    SimpleTween* lent = tween;
    const base::Weak<TweenGroup> group = this;
    // Read before the callback is moved into the wrapper.
    base::Object* finishesFor = onFinish.GetReceiver();
    tween->OnFinish = base::Bind(lent, [group, lent, onFinish = std::move(onFinish)] {
        // Loop is read at each end, so it can be set after AddNew; a looping tween stays in the
        // group.
        if (!lent->Loop)
            GiveBack(group, lent);
        onFinish(); // may reuse this tween
    });
    tween->OnFinish.WorkFor(finishesFor);
    tween->OnStop = base::Bind(lent, [group, lent] { GiveBack(group, lent); });
    return tween;
}

void TweenGroup::GiveBack(TweenGroup* group, SimpleTween* tween)
{
    tween->OnFinish = nullptr;
    tween->OnUpdate = nullptr;
    if (group)
        std::erase(group->activeTweens, tween);
    SharedPool<SimpleTween>::Instance().ReturnObject(tween);
}

void TweenGroup::SetTimeScale(float scale)
{
    timeScale = scale;
    for (const auto& tween : activeTweens)
        tween->SetTimeScale(scale);
}

void TweenGroup::Clear()
{
    // The list is emptied first, so GiveBack gets no group and erases nothing while the loop runs.
    for (const auto& tween : std::exchange(activeTweens, {})) {
        tween->OnStop = nullptr;
        tween->Stop();
        GiveBack(nullptr, tween);
    }
}

}
