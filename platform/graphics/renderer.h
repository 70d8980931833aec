#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// Draws the scene's objects for a camera, in as few draw calls as their order allows: consecutive objects share one
// unless their stencil values differ or they need more textures than can be bound. Without a window's graphics it draws
// nothing, but counts the same.
class Renderer
{
public:
    struct Counts {
        int cameras = 0;
        int objects = 0; // meshes and texts that a camera saw
        int triangles = 0;
        int drawCalls = 0;
        int blits = 0;
    };
    // Since the last call of TakeCounts.
    static const Counts& GetCounts();
    static Counts TakeCounts();

    static void Render(Camera2D& camera);

    // For this folder.
    static DrawCache& CacheOf(SceneObject& object);
    static void Blitted();
};

}
