#include "engine/display/assets/skeletal_animation_controller_base.h"

#include "engine/display/assets/skeletal_animation_clip_data.h"

namespace engine
{

std::int32_t SkeletalAnimationControllerBase::NumSequences() const
{
    return data ? data->SequenceCount() : 0;
}

std::int32_t SkeletalAnimationControllerBase::GetSequenceLength(std::int32_t sequence) const
{
    if (!data || data->Type() == ClipType::Avatar || data->Sequences().empty())
        return 0;
    const auto last = static_cast<std::int32_t>(data->Sequences().size()) - 1;
    return data->Sequences()[static_cast<std::size_t>(std::clamp(sequence, 0, last))]->Length;
}

std::int32_t SkeletalAnimationControllerBase::GetSequenceLength(std::string_view sequence) const
{
    const SkeletalAnimationSequenceData* named = data ? data->GetSequence(sequence) : nullptr;
    return named ? named->Length : 0;
}

void SkeletalAnimationControllerBase::Init(SkeletalAnimationClipData* clip)
{
    data = clip;
    active = true;
}

}
