#pragma once

#include <cstddef>
#include <cstdint>

namespace platform
{

// Vertex format of all draw calls. Colours are premultiplied by alpha. Additive drawings use alpha 0, so one blend mode
// serves both.
struct Vertex {
    float x, y;
    float u, v;
    float r, g, b, a;
    float depth; // -1 … 1, from the sort key
    std::uint32_t mode; // bit field, see below

    static constexpr std::uint32_t TextureSlot = 7; // mask for the index of the bound texture
    static constexpr std::uint32_t Letter = 8;
    static constexpr std::uint32_t Greyscale = 16;
    static constexpr std::uint32_t Highlight = 32;
    static constexpr std::uint32_t LookShift = 8; // bits above: index of the look; for sprites the texture level
    static constexpr float LevelSteps = 64; // texture levels are stored in steps of 1 / LevelSteps
};

}
