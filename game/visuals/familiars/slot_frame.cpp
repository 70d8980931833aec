/*
 * Builds a rectangular outline from four thin bars in one mesh, then moves the node to the
 * rectangle's corner.
 */
#include "game/visuals/familiars/slot_frame.h"

#include "engine/display/node/drawable.h"

namespace game
{

void DrawSlotFrame(engine::Drawable& into, const Rect& around)
{
    constexpr float t = SlotFrameThickness;
    const float w = around.width;
    const float h = around.height;
    // Four bars with 4 vertices and 2 triangles each; keep in step with the list below.
    into.StartCustomMesh(16, 8);
    std::int32_t first = 0;
    // The bottom bar is longer by t to fill the corner below the right one.
    for (const Rect& edge : {Rect{0, 0, w, t}, Rect{0, h, w + t, t}, Rect{0, 0, t, h}, Rect{w, 0, t, h}}) {
        // Mesh y runs against node y, hence the minus.
        into.Vertex({edge.x, -edge.y});
        into.Vertex({edge.x + edge.width, -edge.y});
        into.Vertex({edge.x, -edge.y - edge.height});
        into.Vertex({edge.x + edge.width, -edge.y - edge.height});
        into.Triangle(first, first + 1, first + 2);
        into.Triangle(first + 1, first + 3, first + 2);
        first += 4;
    }
    into.DoneCustomMesh();
    into.SetPosition({around.x, around.y});
}

}
