/*
 * Keeps the clip, the current sequence and the last shown frame for the controllers derived from
 * it. Init sets the clip, then InitSequence finds a sequence by number or key and passes it to
 * Choose. SetFrame of a derived class draws from this state until Clear drops it.
 */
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
    if (!data || data->Sequences().empty())
        return 0;
    const auto last = std::int32_t(data->Sequences().size()) - 1;
    // With 3 sequences, 7 gives the length of number 2 and -1 that of number 0.
    return data->Sequences()[std::size_t(std::clamp(sequence, 0, last))]->Length;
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

bool SkeletalAnimationControllerBase::InitSequence(std::int32_t sequence)
{
    const bool known = data && sequence >= 0 && std::size_t(sequence) < data->Sequences().size();
    return known && Choose(data->Sequences()[std::size_t(sequence)]);
}

bool SkeletalAnimationControllerBase::InitSequence(std::string_view sequence)
{
    return data && Choose(data->GetSequence(sequence));
}

bool SkeletalAnimationControllerBase::Choose(SkeletalAnimationSequenceData* sequence)
{
    if (sequence && sequence != currentSequence) {
        currentSequence = sequence;
        // No frame has this number, so the new sequence is drawn even if its frame number equals
        // the old one.
        lastFrame = -1;
    }
    return sequence;
}

void SkeletalAnimationControllerBase::Clear()
{
    active = false;
    data = nullptr;
    currentSequence = nullptr;
    lastFrame = -1;
}

}
