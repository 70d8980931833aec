/*
 * Shakes by running a fixed table of offsets and rotations through a tweener, which writes them to
 * the animation itself. When the tweener ends, it calls Complete, which stops the animation and
 * then calls OnComplete.
 */
#include "engine/display/effects/animation_chest_rattle.h"

namespace engine
{

namespace
{

std::vector<MultiTransformTweener::Transform> ChestTransforms()
{
    struct Key {
        float frame, x, y, rotation; // frame number at 30 frames per second
    };
    constexpr Key keys[] = {{0, 0, 0, 0}, {1, -1, -1, -3}, {2, 0, 0, 0}, {4, 1, -3, 3}, {5, 0, 0, 0}, {7, -2, -2, -4},
        {8, -5, -7, -12}, {9, 1, -4, 4}, {10, 0, 0, 0}, {12, -1, -2, -3}, {13, 0, 0, 0}, {15, 1, 3, 2},
        {17, -1, -2, -4}, {18, -5, -7, -12}, {19, 1, -4, 4}, {20, 0, 0, 0}};
    std::vector<MultiTransformTweener::Transform> transforms;
    // Turns frames into seconds: frame 15 is at 0.5, before timeFactor is applied.
    for (const Key& key : keys)
        transforms.push_back({.Time = key.frame / 30, .X = key.x, .Y = key.y, .Rotation = key.rotation});
    return transforms;
}

}

void AnimationChestRattle::Init(float moveFactor, float timeFactor)
{
    static const auto transforms = ChestTransforms();
    Active = true;
    tweener.UseRealTime = true;
    tweener.Init(this, transforms, moveFactor, timeFactor);
    tweener.FinalCallback = base::Bind<&AnimationChestRattle::Complete>(this);
}

void AnimationChestRattle::Stop()
{
    // Otherwise the tweener could go on writing to the values that the base class sets to zero.
    tweener.Stop();
    Animation::Stop();
}

}
