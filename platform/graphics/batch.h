#pragma once

#include "platform/graphics/material.h"
#include "platform/graphics/stream.h"

namespace platform
{

// The state of a draw call besides its textures. Drawings with different states need separate calls.
struct DrawState {
    StencilState stencil;
    bool isMask = false; // draws only into masks
    std::uint32_t maskScope = 0; // a mask hides nothing of another scope
    // For drawings with one sort key that must not cover each other: mark the covered pixels, or skip them.
    enum class Depth : std::uint8_t { Off, Cover, LeaveCovered } depth = Depth::Off;

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

// Collects what a camera sees, in drawing order, and plans few draw calls for it.
//
// A run is a sequence of drawings with one texture. Small neighbouring runs share a call with several bound textures;
// for large ones the simpler program saves more time than a draw call costs.
class Batches
{
public:
    struct Run {
        std::uint32_t firstVertex = 0;
        std::uint32_t firstIndex = 0;
        std::uint32_t indexCount = 0;
        Texture* texture = nullptr; // null draws white
        Material* effect = nullptr; // set for drawings with a shader of their own
        std::uint32_t features = 0;
        std::uint32_t firstLook = 0; // start of the block of looks that its letters use
        float pixels = 0; // approximate number of covered pixels
        DrawState state;
    };
    struct Call {
        std::uint32_t firstIndex = 0;
        std::uint32_t indexCount = 0;
        std::uint32_t features = 0;
        std::uint32_t firstLook = 0;
        std::array<Texture*, 8> textures = {};
        int textureCount = 0;
        Material* effect = nullptr;
        DrawState state;
    };

    Stream stream;

    void Clear();
    // Returns the run for the next drawing: the last one if it fits, otherwise a new one.
    Run& Continue(Texture* texture, std::uint32_t features, const DrawState& state, Material* effect = nullptr);
    // Returns the look's index. Equal looks of one camera share an index.
    std::uint32_t AddLook(const LookValues& look);

    // `smallRun`: runs of up to this many pixels may share a call with other textures.
    const std::vector<Call>& Plan(float smallRun);

private:
    std::vector<Run> runs;
    std::vector<Call> calls;
    std::uint32_t lookBlock = 0; // first look of the current block
};

}
