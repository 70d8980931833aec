#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/effects/i_animation_actor.h"

namespace engine
{

// Moves something from keyframe to keyframe, linearly. Owned by whoever starts it, which may be the moved thing itself.
class MultiTransformTweener : public base::Object
{
    SimpleTween tween; // before the callback, which refers to it

public:
    // Keyframes leave alone what they have no value for.
    struct Transform {
        float Time = 0; // seconds from the beginning
        std::optional<float> X;
        std::optional<float> Y;
        std::optional<float> ScaleX;
        std::optional<float> ScaleY;
        std::optional<float> Rotation;
    };

    // Forgets the FinalCallback: set that after it.
    void Init(
        IAnimationActor* actor, std::span<const Transform> transforms, float moveFactor = 1, float timeFactor = 1);
    void GoToEnd(IAnimationActor* actor, std::span<const Transform> transforms); // at once, and stays there
    void Stop();

    KeptCallback<void(), KeptFor::Finish> FinalCallback{tween};
    bool UseRealTime = false;

private:
    void Show(const Transform& from, const Transform& to, float way);
    void NextStep();
    void Update(float way) { Show(transforms[position - 1], transforms[position], way); }

    base::Weak<IAnimationActor> drawable;
    std::vector<Transform> transforms;
    std::size_t position = 0; // of the keyframe that it moves to
    float moveFactor = 1;
    float timeFactor = 1;
};

}
