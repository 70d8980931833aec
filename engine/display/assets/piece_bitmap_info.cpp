/*
 * Shifts the texture number of a piece's image, directly if it is static and through its clip if
 * it is animated; an empty piece is left as it is.
 */
#include "engine/display/assets/piece_bitmap_info.h"

#include "engine/display/assets/skeletal_animation_clip_data.h"

namespace engine
{

PieceBitmapInfo::PieceBitmapInfo(SkeletalAnimationClipData* animated)
    : Type(PieceType::Animated),
      AnimatedData(animated)
{
}

void PieceBitmapInfo::AddTextureIDOffset(std::int32_t offset)
{
    if (Type == PieceType::Static)
        TextureID
            = std::int32_t(std::uint32_t(TextureID) + std::uint32_t(offset)); // avoids overflow with invalid files
    else if (Type == PieceType::Animated)
        AnimatedData->AddTextureIDOffset(offset);
}

}
