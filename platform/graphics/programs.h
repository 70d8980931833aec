#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// A text's look as programs read it.
struct LookValues {
    float outline[4];
    float letter[4]; // dilation, outline width, texels that the field's range spans, 1 for what is below the faces
    float underlay[4];
    float underlayPlace[4]; // offset in texture coordinates, dilation, softness

    static constexpr std::size_t Most = 256; // at a time
};

struct ShaderProgram {
    std::uint32_t id = 0;
    int view = -1;
    int texel = -1;
    int maskArea = -1;
    int cutout = -1;
    std::vector<int> properties; // the effect's, in their order
};

// What the graphics chip runs, compiled when first needed. Each combination of features is a program of its own, so
// that plain sprites, the bulk of every picture, pay for nothing else.
class Programs
{
public:
    enum Feature : std::uint32_t {
        Sprites = 1,
        Letters = 2,
        Underlay = 4, // shadows below letters
        Shades = 8, // greyscale and highlight
        Mask = 16, // nothing but the shape
        Depth = 32,
        Colors = 64, // other than white
        Slots2 = 128, // more textures than one
        Slots4 = 256,
        Slots8 = 512,
        Masked = 1024,
        Small = 2048, // below half size
    };
    static constexpr int MaskSlot = 8; // the texture that says what a mask covers
    static const ShaderProgram& Get(std::uint32_t features);
    static const ShaderProgram& Get(const Shader& effect);
    static void Drop();
};

}
