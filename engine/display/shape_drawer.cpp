/*
 * Builds rings, pieces of rings and sectors out of triangles in the custom mesh of a node. Each
 * drawing announces its counts with StartCustomMesh, adds that many vertices and triangles, and
 * ends with DoneCustomMesh. Ring vertices come in pairs, the outer at an even index and the inner
 * after it, and GetOutlineIndices relies on this order. Input that gives no section leaves the
 * node with an empty mesh.
 */
#include "engine/display/shape_drawer.h"

#include "base/number.h"
#include "engine/display/node/drawable.h"

namespace engine
{

namespace
{

constexpr float fullTurn = 6.2831855f;

// Sine gives x and cosine y, so angle 0 is at (0, yRadius) and a quarter turn at (xRadius, 0).
base::Vector2 OnEllipse(float angle, float xRadius, float yRadius)
{
    return {std::sin(angle) * xRadius, std::cos(angle) * yRadius};
}

// Offsets a point inwards, perpendicular to the edge.
base::Vector2 Inside(float angle, float xRadius, float yRadius, float thickness)
{
    // The normal of the ellipse; moving towards the centre instead would give an uneven thickness
    // when the radii differ.
    const float across = yRadius / xRadius * std::sin(angle), up = std::cos(angle);
    const float length = std::sqrt(up * up + across * across);
    const base::Vector2 edge = OnEllipse(angle, xRadius, yRadius);
    return {edge.x - across / length * thickness, edge.y - up / length * thickness};
}

// Joins two consecutive pairs of vertices, each with an outer and an inner one.
void Quad(Drawable& into, std::int32_t first, std::int32_t next)
{
    into.Triangle(first, next, next + 1);
    into.Triangle(first, first + 1, next + 1);
}

void Empty(Drawable& into)
{
    into.StartCustomMesh(0, 0);
    into.DoneCustomMesh();
}

}

void ShapeDrawer::DrawCircle(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections)
{
    if (sections < 1)
        return Empty(into);
    into.StartCustomMesh(2 * sections, 2 * sections);
    const float step = fullTurn / float(sections);
    for (std::int32_t i = 0; i < sections; ++i) {
        into.Vertex(OnEllipse(step * float(i), xRadius, yRadius));
        into.Vertex(Inside(step * float(i), xRadius, yRadius, thickness));
    }
    for (std::int32_t i = 0; i < sections; ++i)
        Quad(into, 2 * i, 2 * ((i + 1) % sections));
    into.DoneCustomMesh();
}

std::vector<std::vector<std::int32_t>> ShapeDrawer::GetOutlineIndices(std::int32_t sections)
{
    const std::int32_t half = base::ToInt32(base::RoundEven(sections * 0.5));
    // With 5 sections the halves are 0 to 2 and 2 to 5. The first gives 0, 2, 4 along the outer
    // edge and 5, 3, 1 back along the inner one.
    const auto loop = [sections](std::int32_t from, std::int32_t to) {
        std::vector<std::int32_t> corners;
        for (std::int32_t i = from; i <= to; ++i)
            corners.push_back(2 * (i % sections));
        for (std::int32_t i = to; i >= from; --i)
            corners.push_back(2 * (i % sections) + 1);
        return corners;
    };
    if (sections < 1)
        return {};
    return {loop(0, half), loop(half, sections)};
}

void ShapeDrawer::DrawWedge(Drawable& into, float xRadius, float yRadius, float thickness, std::int32_t sections,
    std::int32_t pieces, std::int32_t shortenSections)
{
    const std::int32_t length = pieces > 0 ? sections / pieces : 0;
    // With 20 sections, 3 pieces and 2 to shorten, a piece has 20 / 3 = 6 sections and the turn is
    // divided into 18, so that the pieces fill it evenly. Then 4 quads with 5 pairs remain.
    if (shortenSections > 0)
        sections = length * pieces;
    const std::int32_t quads = length - std::max(shortenSections, 0), pairs = quads + 1;
    if (quads < 1)
        return Empty(into);
    into.StartCustomMesh(2 * pairs, 2 * quads);
    const float step = fullTurn / float(sections);
    for (std::int32_t i = 0; i < pairs; ++i) {
        // Both ends are slanted: the inner edge is one section shorter on each side.
        const std::int32_t inner = i == 0 ? 1 : i == pairs - 1 ? pairs - 2 : i;
        into.Vertex(OnEllipse(step * float(i), xRadius, yRadius));
        into.Vertex(Inside(step * float(inner), xRadius, yRadius, thickness));
    }
    for (std::int32_t i = 0; i < quads; ++i)
        Quad(into, 2 * i, 2 * ((i + 1) % sections)); // a single piece is a closed ring
    into.DoneCustomMesh();
}

void ShapeDrawer::DrawSector(Drawable& into, double radius, double startAngle, double endAngle, double baseAngle,
    double sectionDegrees, bool right)
{
    // From 0 to 90 in steps of 20 gives 5 sections, with points at 0, 20, 40, 60, 80 and 90; the
    // last is cut to the end angle.
    const std::int32_t sections = base::ToInt32(std::ceil((endAngle - startAngle) / sectionDegrees));
    if (sections < 1 || sections > 10'000)
        return Empty(into);
    into.StartCustomMesh(sections + 2, sections);
    into.Vertex({0, 0});
    for (std::int32_t i = 0; i <= sections; ++i) {
        const double degrees = baseAngle + std::min(endAngle, startAngle + i * sectionDegrees);
        const double angle = (right ? -degrees : degrees) * 3.141592653589793 / 180;
        into.Vertex({float(std::cos(angle) * radius), float(std::sin(angle) * radius)});
    }
    // Vertex 0 is the centre, so the points of the arc start at 1.
    for (std::int32_t i = 0; i < sections; ++i)
        into.Triangle(0, i + 1, i + 2);
    into.DoneCustomMesh();
}

}
