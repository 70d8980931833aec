#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

// Lent tweens with one time scale that go back to the shared pool by themselves when they finish or are stopped: keep
// one as a Weak, which then reads null. They run on when the group is gone; whoever wants them to end calls Clear.
class TweenGroup : public base::Object
{
public:
    base::Ref<SimpleTween> AddNew(base::Callback<void(float)> onUpdate, base::Callback<void()> onFinish,
        SimpleTween::TweenFunction tweenFunc, float start, float end, float time, bool toInt = false);
    void Clear(); // stops them all

    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale);

private:
    static void GiveBack(TweenGroup* group, SimpleTween* tween);

    std::vector<base::Ref<SimpleTween>> activeTweens;
    float timeScale = 1;
};

}
