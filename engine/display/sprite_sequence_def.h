#pragma once

#include "base/object.h"
#include "base/rect.h"

namespace engine
{

// The frames of one animation of a graphic. Each list has one entry per frame.
class SpriteSequenceDef : public base::Object
{
public:
    std::int32_t Length = 0;
    std::vector<base::Vector2> CenterPoints; // from the frame's top left corner
    std::vector<base::Rect> Rects; // left u, top v, width, height
    std::vector<std::int32_t> TextureIDs;
    std::vector<base::Rect> PixelRects;
    float TextureScale = 1;

    // Returns the index of the new frame.
    std::int32_t AddFrame(std::int32_t textureID, base::Vector2 center, const base::Rect& uv, const base::Rect& pixels,
        float textureScale);
    // Returns false and adds nothing if the textures have different scales.
    bool AddFrameCopy(const SpriteSequenceDef& other, std::int32_t frame);
    void Clear();
};

}
