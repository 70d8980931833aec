#pragma once

#include "base/dictionary.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"
#include "platform/graphics/texture.h"

namespace engine
{

// Simple clips have numbered sequences, avatars named ones.
enum class ClipType : std::uint8_t { Simple, Avatar };

// An animation made of pieces that move separately.
class SkeletalAnimationClipData : public base::Object
{
public:
    explicit SkeletalAnimationClipData(ClipType type = ClipType::Simple) : type(type) { }

    ClipType Type() const { return type; }
    std::int32_t MaxPieces() const { return maxPieces; }
    const std::vector<base::Ref<SkeletalAnimationSequenceData>>& Sequences() const { return sequences; }
    std::int32_t SequenceCount() const;
    SkeletalAnimationSequenceData* GetSequence(std::string_view name) const;
    void AddSequence(SkeletalAnimationSequenceData* sequence);
    void AddSequence(const std::string& name, SkeletalAnimationSequenceData* sequence); // ignored if the name exists
    void AddTextureIDOffset(std::int32_t offset);
    const std::vector<std::int32_t>& GetAllTextureIDs(); // only for simple clips
    std::vector<platform::Texture*> GetAllTextures(); // null for unknown ids
    void Clear(); // deletes the meshes of the frames

private:
    ClipType type;
    std::int32_t maxPieces = 0;
    std::vector<base::Ref<SkeletalAnimationSequenceData>> sequences;
    base::Dictionary<std::string, base::Ref<SkeletalAnimationSequenceData>> namedSequences;
    std::vector<std::int32_t> allTextureIDs;
};

}
