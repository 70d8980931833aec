/*
 * Compares the bitmaps that a frame of the current sequence shows with a wanted size and returns
 * the piece that differs least.
 */
#include "engine/display/assets/piece_finder.h"

#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"

namespace engine
{

const SkeletalAnimationPieceSequenceData* FindBySize::FindPiece(
    const SkeletalAnimationControllerBase& skel, std::int32_t frame) const
{
    const SkeletalAnimationPieceSequenceData* nearest = nullptr;
    std::int32_t distance = 0;
    const SkeletalAnimationSequenceData* sequence = skel.CurrentSequence();
    if (!sequence || frame < 0)
        return nullptr;
    for (const SkeletalAnimationPieceSequenceData& piece : sequence->Pieces) {
        // A piece without an entry for this frame is hidden and cannot be selected.
        if (std::size_t(frame) >= piece.Frames.size() || !piece.Frames[std::size_t(frame)])
            continue;
        const PieceBitmapInfo* bitmap = piece.Piece.GetBitmapInfo(skel);
        if (!bitmap)
            continue;
        // For a wanted size of 40 by 60, an image of 50 by 55 is 10 + 5 = 15 away.
        const std::int32_t away = std::abs(bitmap->Width - width) + std::abs(bitmap->Height - height);
        if (!nearest || away < distance) {
            nearest = &piece;
            distance = away;
        }
    }
    return nearest;
}

}
