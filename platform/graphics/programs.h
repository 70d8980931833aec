#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// A text's look in the layout of the shader programs.
struct LookValues {
    float outline[4];
    float letter[4]; // dilation, outline width, range of the distance field in texels, 1 for shadows
    float underlay[4];
    float underlayPlace[4]; // offset in texture coordinates, dilation, softness

    static constexpr std::size_t Most = 256; // per draw call
};

struct ShaderProgram {
    std::uint32_t id = 0;
    int view = -1;
    int texel = -1;
    int maskArea = -1;
    int cutout = -1;
    std::vector<int> properties; // locations of the effect's properties, in its order
};

// The OpenGL programs, compiled on first use. Each combination of features has its own program, so that plain sprites
// pay for nothing they don't use.
class Programs
{
public:
    enum Feature : std::uint32_t {
        Sprites = 1,
        Letters = 2,
        Underlay = 4, // shadows below letters
        Shades = 8, // greyscale and highlight
        Mask = 16, // shape only
        Depth = 32,
        Colors = 64, // colours other than white
        Slots2 = 128, // more than one texture
        Slots4 = 256,
        Slots8 = 512,
        Masked = 1024,
        Small = 2048, // drawn below half size
    };
    static constexpr int MaskSlot = 8; // texture unit of the mask's coverage
    static const ShaderProgram& Get(std::uint32_t features);
    static const ShaderProgram& Get(const Shader& effect);
    static void EndFrame(); // frees what the driver keeps for compiling
    static void Drop();
};

}
