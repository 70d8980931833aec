#include "engine/core/tween_group.h"

#include "engine/foundation/object_pool.h"

namespace engine
{

base::Ref<SimpleTween> TweenGroup::AddNew(base::Callback<void(float)> onUpdate, base::Callback<void()> onFinish,
    SimpleTween::TweenFunction tweenFunc, float start, float end, float time, bool toInt)
{
    base::Ref<SimpleTween> tween = SharedPool<SimpleTween>::Instance().GetNextObject();
    // Whoever had it before may have set these.
    tween->Loop = false;
    tween->MaxTime = -1;
    tween->PlayCondition = nullptr;
    tween->UseRealTime = false;
    activeTweens.push_back(tween);
    SimpleTween* lent = tween;
    tween->OnStop = nullptr;
    tween->Init(std::move(onUpdate), tweenFunc, start, end, time, toInt);
    tween->SetTimeScale(timeScale);
    tween->OnFinish = base::Bind(this, [this, lent, onFinish = std::move(onFinish)] {
        GiveBack(lent);
        onFinish(); // may be lent the very tween
    });
    tween->OnStop = base::Bind(this, [this, lent] { GiveBack(lent); });
    return tween;
}

void TweenGroup::GiveBack(SimpleTween* tween)
{
    tween->OnFinish = nullptr;
    tween->OnUpdate = nullptr;
    std::erase(activeTweens, tween);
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
    for (const auto& tween : std::exchange(activeTweens, {})) {
        tween->OnStop = nullptr;
        tween->Stop();
        SharedPool<SimpleTween>::Instance().ReturnObject(tween);
    }
}

}
