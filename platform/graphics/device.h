#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// The OpenGL context of the open window, for this folder. The window starts and stops it.
class Device
{
public:
    // Needs a current context. Returns false if it lacks something; the log says what.
    static bool Start();
    // Call it while the context still exists.
    static void Stop();
    // Goes on without a context, and without a call to it.
    static void Abandon() { current = 0; }

    // Number of the current context, 0 without one. Objects of earlier contexts are lost.
    static std::uint32_t Current() { return current; }
    static int LargestTexture() { return current ? largestTexture : 16384; }
    // Whether the processor renders. Then each texture bound to a program costs time, even if it isn't used.
    static bool IsSoftware() { return software; }

    static void EndFrame();

    // Sets the target of the following draws; null is the window. With software rendering it waits for earlier draws.
    static void Bind(RenderTexture* target);

    // A texture with one white pixel, for drawings without texture.
    static std::uint32_t White();
    // A sampler that uses the smaller texture levels.
    static std::uint32_t LevelSampler();

private:
    static std::uint32_t current;
    static int largestTexture;
    static bool software;
    static std::uint32_t white;
    static std::uint32_t levelSampler;
};

}
