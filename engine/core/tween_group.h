#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

// Lent tweens with one time scale that go back to the shared pool by themselves.
class TweenGroup : public base::Object
{
public:
    base::Ref<SimpleTween> AddNew(base::Callback<void(float)> onUpdate, base::Callback<void()> onFinish,
        SimpleTween::TweenFunction tweenFunc, float start, float end, float time, bool toInt = false);
    void Clear(); // stops them all

    float TimeScale() const { return timeScale; }
    void SetTimeScale(float scale);

private:
    void GiveBack(SimpleTween* tween);

    std::vector<base::Ref<SimpleTween>> activeTweens;
    float timeScale = 1;
};

}
