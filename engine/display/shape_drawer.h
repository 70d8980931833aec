#pragma once

#include "engine/display/forward.h"

#include <vector>

namespace engine
{

// Draws rings and sectors as the mesh of a node, replacing its graphic. Angles of rings start at the top and go
// clockwise.
class ShapeDrawer
{
public:
    static void DrawCircle(Drawable& into, float radius, float thickness, std::int32_t sections)
    {
        DrawCircle(into, radius, radius, thickness, sections);
    }
    static void DrawCircle(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections);
    // Vertices of the outline of a ring with this many sections, as two halves.
    static std::vector<std::vector<std::int32_t>> GetOutlineIndices(std::int32_t sections);

    // Draws the first of several equal pieces of a ring, shortened at its end by some sections. The inner edge is one
    // section shorter at both ends.
    static void DrawWedge(Drawable& into, float radius, float thickness, std::int32_t sections, std::int32_t pieces,
        std::int32_t shortenSections = 0)
    {
        DrawWedge(into, radius, radius, thickness, sections, pieces, shortenSections);
    }
    static void DrawWedge(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections,
        std::int32_t pieces, std::int32_t shortenSections = 0);

    // A sector in degrees from the right; clockwise with `right`.
    static void DrawSector(Drawable& into, double radius, double startAngle, double endAngle, double baseAngle = 0,
        double sectionDegrees = 20, bool right = true);
};

}
