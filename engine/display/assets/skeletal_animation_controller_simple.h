#pragma once

#include "engine/display/assets/skeletal_animation_controller_base.h"

namespace engine
{

// For clips whose pieces come from one texture: the node's own sprite shows each frame as one mesh, which all nodes of
// that clip share.
class SkeletalAnimationControllerSimple : public SkeletalAnimationControllerBase
{
public:
    using SkeletalAnimationControllerBase::SkeletalAnimationControllerBase;

    void SetFrame(std::int32_t frame) override;
    void Clear() override;
    base::Rect ChildBoundsRect(const base::Matrix& transform) override;
};

}
