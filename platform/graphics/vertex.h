#pragma once

#include <cstddef>
#include <cstdint>

namespace platform
{

// What the graphics chip reads for each corner. Colours are multiplied by alpha, and an additive drawing has alpha 0:
// it adds its light and covers nothing, so that one way of blending serves everything.
struct Vertex {
    float x, y;
    float u, v;
    float r, g, b, a;
    float depth; // -1 … 1, made of the sort key
    std::uint32_t mode; // the bits below

    static constexpr std::uint32_t TextureSlot = 7; // which of the bound textures
    static constexpr std::uint32_t Letter = 8;
    static constexpr std::uint32_t Greyscale = 16;
    static constexpr std::uint32_t Highlight = 32;
    static constexpr std::uint32_t LookShift = 8; // the rest: which of the looks that are bound, or for sprites
    static constexpr float LevelSteps = 64; // the texture's level, in such parts
};

}
