#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/effects/i_animation_actor.h"

namespace engine
{

// Moves something linearly from keyframe to keyframe. Owned by its user, which may be the moved object itself.
class MultiTransformTweener : public base::Object
{
    SimpleTween tween; // declared before the callback, which refers to it

public:
    // A keyframe changes only the properties it has values for.
    struct Transform {
        float Time = 0; // in seconds from the start
        std::optional<float> X;
        std::optional<float> Y;
        std::optional<float> ScaleX;
        std::optional<float> ScaleY;
        std::optional<float> Rotation;
    };

    // Resets FinalCallback, so set that afterwards.
    void Init(
        IAnimationActor* actor, std::span<const Transform> transforms, float moveFactor = 1, float timeFactor = 1);
    void GoToEnd(IAnimationActor* actor, std::span<const Transform> transforms); // jumps to the last keyframe
    void Stop();

    KeptCallback<void(), KeptFor::Finish> FinalCallback{tween};
    bool UseRealTime = false;

private:
    void Show(const Transform& from, const Transform& to, float way);
    void NextStep();
    void Update(float way) { Show(transforms[position - 1], transforms[position], way); }

    base::Weak<IAnimationActor> drawable;
    std::vector<Transform> transforms;
    std::size_t position = 0; // index of the next keyframe for this property
    float moveFactor = 1;
    float timeFactor = 1;
};

}
