#include "engine/display/assets/skeletal_animation_controller_simple.h"

#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/node/bounds.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

void SkeletalAnimationControllerSimple::InitSequence(std::int32_t sequence, std::int32_t frame)
{
    if (!data || sequence < 0 || std::size_t(sequence) >= data->Sequences().size() || sequence == lastSequence)
        return;
    currentSequence = data->Sequences()[std::size_t(sequence)];
    lastSequence = sequence;
    lastFrame = -1;
    SetFrame(frame);
}

void SkeletalAnimationControllerSimple::SetFrame(std::int32_t frame)
{
    if (!currentSequence || currentSequence->Length <= 0 || owner.Settings().FastRenderMode)
        return;
    frame = std::clamp(frame, 0, currentSequence->Length - 1);
    if (std::exchange(lastFrame, frame) == frame)
        return;
    owner.Sprite().SetFrom(currentSequence->GetFrameBuffer(frame));
    owner.Sprite().SetRendererEnabled(true);
}

void SkeletalAnimationControllerSimple::Clear()
{
    active = false;
    lastSequence = lastFrame = -1;
    currentSequence = nullptr;
    data = nullptr;
    owner.Sprite().ClearSequences();
}

base::Rect SkeletalAnimationControllerSimple::ChildBoundsRect(const base::Matrix& transform)
{
    return lastFrame < 0 ? base::Rect() : Transformed(owner.Sprite().InternalCoordsSize(), transform);
}

}
