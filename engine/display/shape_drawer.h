#pragma once

#include "engine/display/forward.h"

#include <vector>

namespace engine
{

// Draws rings and sectors as the mesh of a node, in place of what it showed. Angles of rings begin at the top and go
// clockwise.
class ShapeDrawer
{
public:
    static void DrawCircle(Drawable& into, float radius, float thickness, std::int32_t sections)
    {
        DrawCircle(into, radius, radius, thickness, sections);
    }
    static void DrawCircle(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections);
    // The corners around a ring of so many sections, as two halves.
    static std::vector<std::vector<std::int32_t>> GetOutlineIndices(std::int32_t sections);

    // The first of so many equal pieces of a ring, at the end shorter by some sections. Its inner edge is a section
    // shorter at both ends.
    static void DrawWedge(Drawable& into, float radius, float thickness, std::int32_t sections, std::int32_t pieces,
        std::int32_t shortenSections = 0)
    {
        DrawWedge(into, radius, radius, thickness, sections, pieces, shortenSections);
    }
    static void DrawWedge(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections,
        std::int32_t pieces, std::int32_t shortenSections = 0);

    // A slice, in degrees from the right; clockwise with `right`.
    static void DrawSector(Drawable& into, double radius, double startAngle, double endAngle, double baseAngle = 0,
        double sectionDegrees = 20, bool right = true);
};

}
