/*
 * Holds the sequences of a clip, numbered or by name depending on its type, and finds the textures
 * they use. Each AddSequence ignores clips of the other type, so one of the two containers stays
 * empty. Texture ids are collected from the pieces on request and kept until AddTextureIDOffset
 * changes them.
 */
#include "engine/display/assets/skeletal_animation_clip_data.h"

#include "engine/display/graphic_factory.h"

namespace engine
{

std::int32_t SkeletalAnimationClipData::SequenceCount() const
{
    return static_cast<std::int32_t>(type == ClipType::Avatar ? namedSequences.Count() : sequences.size());
}

SkeletalAnimationSequenceData* SkeletalAnimationClipData::GetSequence(std::string_view name) const
{
    const auto* found = namedSequences.Find(name);
    return found ? found->Get() : nullptr;
}

void SkeletalAnimationClipData::AddSequence(SkeletalAnimationSequenceData* sequence)
{
    if (type != ClipType::Simple)
        return;
    // Counted at this moment, so a sequence must have its pieces before it is added.
    maxPieces = std::max(maxPieces, static_cast<std::int32_t>(sequence->Pieces.size()));
    sequences.push_back(sequence);
}

void SkeletalAnimationClipData::AddSequence(const std::string& name, SkeletalAnimationSequenceData* sequence)
{
    if (type == ClipType::Avatar)
        namedSequences.Add(name, sequence);
}

void SkeletalAnimationClipData::AddTextureIDOffset(std::int32_t offset)
{
    // The collected ids would be out of date; the next request collects them again.
    allTextureIDs.clear();
    // Sequences may share pieces; change each only once.
    base::Set<PieceBitmapInfo*> moved;
    for (const auto& sequence : sequences)
        for (const auto& piece : sequence->Pieces)
            if (piece.Piece.Bitmap && moved.Add(piece.Piece.Bitmap))
                piece.Piece.Bitmap->AddTextureIDOffset(offset);
}

const std::vector<std::int32_t>& SkeletalAnimationClipData::GetAllTextureIDs()
{
    // An empty list counts as not collected yet, and an avatar gets it as it is.
    if (!allTextureIDs.empty() || type != ClipType::Simple)
        return allTextureIDs;
    const auto add = [this](std::int32_t id) {
        // Keeps the order of first use: 5, 7, 5 gives 5, 7.
        if (std::find(allTextureIDs.begin(), allTextureIDs.end(), id) == allTextureIDs.end())
            allTextureIDs.push_back(id);
    };
    for (const auto& sequence : sequences)
        for (const auto& piece : sequence->Pieces) {
            const PieceBitmapInfo* bitmap = piece.Piece.Bitmap;
            // An animated piece has no texture of its own, so the ids of its clip are collected
            // recursively.
            if (bitmap && bitmap->Type == PieceType::Static)
                add(bitmap->TextureID);
            else if (bitmap && bitmap->Type == PieceType::Animated)
                for (const std::int32_t id : bitmap->AnimatedData->GetAllTextureIDs())
                    add(id);
        }
    return allTextureIDs;
}

std::vector<platform::Texture*> SkeletalAnimationClipData::GetAllTextures()
{
    std::vector<platform::Texture*> textures;
    // One entry for each id, so both lists have the same order.
    for (const std::int32_t id : GetAllTextureIDs())
        textures.push_back(GraphicFactory::Instance().GetTextureByID(id));
    return textures;
}

void SkeletalAnimationClipData::Clear()
{
    // The sequences and their pieces stay; only the buffers go.
    for (const auto& sequence : sequences)
        sequence->FrameBuffers.clear();
}

}
