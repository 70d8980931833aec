#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

// Tweens with a common time scale from a shared pool, to which they return when they finish or are stopped. Keep them
// as Weak, which then becomes null. They keep running when the group is destroyed; call Clear to stop them.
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
