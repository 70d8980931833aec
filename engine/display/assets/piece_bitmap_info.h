#pragma once

#include "base/object.h"
#include "base/rect.h"
#include "engine/display/forward.h"

namespace engine
{

enum class PieceType : std::uint8_t { Animated, Static, Empty };

// What a piece of a character looks like: a part of a texture, or a clip of its own. Many owners may share it.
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

    // Numbers within a file become ids.
    void AddTextureIDOffset(std::int32_t offset);
};

}
