#pragma once

#include "engine/display/assets/skeletal_animation_controller_base.h"

namespace engine
{

// For clips with a single texture. Each frame is one mesh on the node's own sprite, shared by all nodes that show the
// clip.
class SkeletalAnimationControllerSimple : public SkeletalAnimationControllerBase
{
public:
    using SkeletalAnimationControllerBase::SkeletalAnimationControllerBase;

    void SetFrame(std::int32_t frame) override;
    void Clear() override;
    base::Rect ChildBoundsRect(const base::Matrix& transform) override;
};

}
