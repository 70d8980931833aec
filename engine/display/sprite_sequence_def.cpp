/*
 * Keeps the frames of a sequence in four parallel lists that grow and empty together, so that one
 * index fits them all.
 */
#include "engine/display/sprite_sequence_def.h"

#include "base/log.h"

namespace engine
{

std::int32_t SpriteSequenceDef::AddFrame(
    std::int32_t textureID, base::Vector2 center, const base::Rect& uv, const base::Rect& pixels, float textureScale)
{
    TextureIDs.push_back(textureID);
    CenterPoints.push_back(center);
    Rects.push_back(uv);
    PixelRects.push_back(pixels);
    Length = static_cast<std::int32_t>(Rects.size());
    // One scale holds for the whole sequence, so AddFrameCopy refuses frames of another scale
    // before it adds anything.
    TextureScale = textureScale;
    return Length - 1;
}

bool SpriteSequenceDef::AddFrameCopy(const SpriteSequenceDef& other, std::int32_t frame)
{
    if (other.TextureScale != TextureScale) {
        base::Log::Error("Can't merge fonts at different texture scales");
        return false;
    }
    // Must be an index of `other`; a negative one becomes huge through the cast.
    const auto i = static_cast<std::size_t>(frame);
    AddFrame(other.TextureIDs.at(i), other.CenterPoints[i], other.Rects[i], other.PixelRects[i], TextureScale);
    return true;
}

void SpriteSequenceDef::Clear()
{
    CenterPoints.clear();
    Rects.clear();
    TextureIDs.clear();
    PixelRects.clear();
    Length = 0;
    TextureScale = 1;
}

}
