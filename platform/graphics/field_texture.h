#pragma once

#include "platform/graphics/picture.h"
#include "platform/graphics/texture.h"

namespace platform
{

// A page of letters as distance fields, one byte per pixel: 128 on the outline, more inside.
class FieldTexture : public Texture
{
public:
    // `spread`: distance in pixels from the outline that the values cover on each side.
    FieldTexture(int width, int height, float spread);

    float Spread() const { return spread; }
    // Writes rows from the bottom up. Visible from the next drawing on.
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
