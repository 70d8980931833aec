#pragma once

#include "platform/graphics/picture.h"
#include "platform/graphics/texture.h"

namespace platform
{

// One byte a pixel: a page of glyphs as distances to their outlines (128 on the outline, more inside).
class FieldTexture : public Texture
{
public:
    // `spread`: how many pixels from the outline the distances reach, to either side.
    FieldTexture(int width, int height, float spread);

    float Spread() const { return spread; }
    // Row by row, from the bottom; drawn from now on.
    void Write(const PixelRect& to, std::span<const std::uint8_t> distances);
    std::span<const std::uint8_t> Distances() const { return distances; }

private:
    void Upload(bool fresh) override;

    float spread;
    std::vector<std::uint8_t> distances;
    int firstChanged = 0; // rows
    int lastChanged = -1;
};

}
