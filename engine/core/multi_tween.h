/*
 * Declares a sequence that can be handled like a single tween: pausing, value and duration calls
 * go to the one SimpleTween that plays the current step. `active` belongs to the sequence instead,
 * so it stays true while a step is paused.
 */
#pragma once

#include "engine/core/simple_tween.h"

namespace engine
{

struct TweenInfo {
    SimpleTween::TweenFunction TweenFunc = SimpleTween::EaseLinear;
    float Start = 0;
    float End = 1;
    float Time = 0;
    bool ToInt = false;
};

// Plays tweens one after another. Each one starts counting time in its second pass.
class MultiTween : public base::Object
{
    SimpleTween currentTween; // declared before the callbacks, which refer to it

public:
    MultiTween(base::Callback<void()> finish, base::Callback<void(float)> update);

    void AddSimpleTween(const TweenInfo& step) { AddSimpleTweenAt(tweens.size(), step); }
    // An index beyond the end appends the step.
    void AddSimpleTweenAt(std::size_t index, const TweenInfo& step);
    // The index wraps round: with 3 steps, 4 starts at step 1.
    void Start(std::size_t tweenIndex = 0); // finishes at once without tweens
    void Stop();
    void Clear();
    void ForceUpdateCall() { currentTween.ForceUpdateCall(); }
    void Pause() { currentTween.Pause(); }
    void Resume() { currentTween.Resume(); }

    bool Active() const { return active; }
    bool Paused() const { return currentTween.Paused(); }
    float TweenValue() const { return currentTween.TweenValue(); }
    float MaxTime() const { return currentTween.MaxTime; }
    // Changes the current tween only; the step in the list keeps its Time.
    void SetMaxTime(float seconds) { currentTween.MaxTime = seconds; }

    // Both callbacks name currentTween as their timer, so its frame registration keeps their
    // receivers alive.
    KeptCallback<void(), KeptFor::Finish> OnFinish{currentTween};
    KeptCallback<void(float), KeptFor::Update> OnUpdate{currentTween};
    bool Loop = false;

private:
    void Play(std::size_t index);
    void StepFinished();
    void Pass(float value) { OnUpdate(value); }

    std::vector<TweenInfo> tweens;
    std::size_t currentTweenIndex = 0;
    bool active = false;
};

}
