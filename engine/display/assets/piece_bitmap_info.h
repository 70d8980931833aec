#pragma once

#include "base/object.h"
#include "base/rect.h"
#include "engine/display/forward.h"

namespace engine
{

enum class PieceType : std::uint8_t { Animated, Static, Empty };

// The image of a character's piece: a part of a texture, or an animated clip. May be shared.
class PieceBitmapInfo : public base::Object
{
public:
    PieceBitmapInfo() = default; // shows nothing
    PieceBitmapInfo(
        std::int32_t textureID, const base::Rect& uv, std::int32_t width, std::int32_t height, base::Vector2 center)
        : Type(PieceType::Static),
          TextureID(textureID),
          UV(uv),
          Width(width),
          Height(height),
          Center(center)
    {
    }
    explicit PieceBitmapInfo(SkeletalAnimationClipData* animated);

    PieceType Type = PieceType::Empty;
    std::int32_t TextureID = -1;
    base::Rect UV; // left u, top v, width, height
    std::int32_t Width = -1;
    std::int32_t Height = -1;
    base::Vector2 Center; // from the top left corner
    base::Ref<SkeletalAnimationClipData> AnimatedData;

    // Converts texture numbers of a file to ids.
    void AddTextureIDOffset(std::int32_t offset);
};

}
