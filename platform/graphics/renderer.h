#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// Draws what a camera sees in few draw calls. Consecutive objects share a call unless their masks differ or they need
// more textures than can be bound. Without graphics it only counts.
class Renderer
{
public:
    struct Counts {
        int cameras = 0;
        int objects = 0; // meshes and texts in view
        int triangles = 0;
        int drawCalls = 0;
        int blits = 0;
    };
    // Counts since the last TakeCounts.
    static const Counts& GetCounts();
    static Counts TakeCounts();

    static void Render(Camera2D& camera);

    // For this folder.
    static DrawCache& CacheOf(SceneObject& object);
    static void Blitted();
};

}
