#include "engine/display/assets/skeletal_animation_controller_simple.h"

#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/node/bounds.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

void SkeletalAnimationControllerSimple::SetFrame(std::int32_t frame)
{
    if (!currentSequence || owner.Settings().FastRenderMode || std::exchange(lastFrame, frame) == frame)
        return;
    owner.Sprite().SetFrom(currentSequence->GetFrameBuffer(frame));
}

void SkeletalAnimationControllerSimple::Clear()
{
    SkeletalAnimationControllerBase::Clear();
    owner.Sprite().ClearSequences();
    owner.Sprite().ClearCustomSize(); // otherwise the next graphic would use this size until it is loaded
}

// Calculated without the mesh, so that it is the same when nothing is drawn.
base::Rect SkeletalAnimationControllerSimple::ChildBoundsRect(const base::Matrix& transform)
{
    if (!currentSequence)
        return {};
    const QuadBufferBuilder& shown = currentSequence->GetFrameBuffer(owner.CurrentFrame());
    const base::Vector2 size = shown.Dimentions(), corner = shown.Center() - size / 2;
    return Transformed({corner.x, corner.y, size.x, size.y}, transform);
}

}
