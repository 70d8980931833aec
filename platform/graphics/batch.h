#pragma once

#include "platform/graphics/material.h"
#include "platform/graphics/stream.h"

namespace platform
{

// What a draw call needs beside its textures. Drawings that differ in it can't share one.
struct DrawState {
    StencilState stencil;
    bool isMask = false; // only limits what it masks
    // Among equals of one sort key, where some don't draw over others: note what is covered, or leave that out too.
    enum class Depth : std::uint8_t { Off, Cover, LeaveCovered } depth = Depth::Off;

    friend bool operator==(const DrawState&, const DrawState&) = default;
};

// Collects what one camera sees, in its order, and finds out how to draw it in few calls.
//
// A run is a row of drawings of one texture. Neighbouring runs share a draw call with several textures bound when they
// are small: for large ones the plain program saves more than the call costs.
class Batches
{
public:
    struct Run {
        std::uint32_t firstVertex = 0;
        std::uint32_t firstIndex = 0;
        std::uint32_t indexCount = 0;
        Texture* texture = nullptr; // white without one
        Material* effect = nullptr; // then it has a program of its own
        std::uint32_t features = 0;
        std::uint32_t firstLook = 0; // of the block that its letters use
        float pixels = 0; // about how many it covers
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
    // What follows belongs to this run: the last one where it suits, else a new one.
    Run& Continue(Texture* texture, std::uint32_t features, const DrawState& state, Material* effect = nullptr);
    // The index of the look; looks of one camera that are equal are one.
    std::uint32_t AddLook(const LookValues& look);
    std::uint32_t LookBlock() const { return lookBlock; }

    // `smallRun`: up to how many pixels a run may share its draw call with other textures.
    const std::vector<Call>& Plan(float smallRun);

private:
    std::vector<Run> runs;
    std::vector<Call> calls;
    std::uint32_t lookBlock = 0; // the first look of the block that is being filled
};

}
