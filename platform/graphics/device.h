#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// The OpenGL context of the open window, as far as this folder needs it. Started and stopped by the window.
class Device
{
public:
    // With the context current; false, with the reason in the log, when it can't do what is needed.
    static bool Start();
    // While the context is still there.
    static void Stop();

    // Numbers the contexts of this run; 0 while there is none. What was made in another one is gone.
    static std::uint32_t Current() { return current; }
    static int LargestTexture() { return current ? largestTexture : 16384; }
    // Whether the processor draws: then every texture that a program could read costs time, used or not.
    static bool IsSoftware() { return software; }

    // Draws go there from now on; none is the window.
    static void Bind(RenderTexture* target);

    // A texture of one white pixel, for what has none.
    static std::uint32_t White();
    // Reads a texture with its smaller levels.
    static std::uint32_t LevelSampler();

private:
    static std::uint32_t current;
    static int largestTexture;
    static bool software;
    static std::uint32_t white;
    static std::uint32_t levelSampler;
};

}
