/*
 * Builds a shape from three child layers: glow, border and fill. Create lets the derived class
 * draw the fill first, because DoOutline takes its corners from the fill's mesh. DoOutline widens
 * each outline loop with the clipping library, cuts the result into triangles and draws all loops
 * as one mesh in one colour. Both outlines are solid areas, so the fill has to lie on top to leave
 * just a rim.
 */
#include "engine/display/outlined_shape_drawable.h"

#include "base/number.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"

#include <clipper.hpp>

namespace engine
{

namespace
{

// The library works with integers, so this keeps steps of 0.02 pixels.
constexpr double clipUnits = 50; // units of the clipping library per pixel

// Twice the signed area of the triangle: (0,0), (1,0), (0,1) gives 1, and the opposite direction
// gives -1.
double Cross(base::Vector2 a, base::Vector2 b, base::Vector2 c)
{
    return double(b.x - a.x) * double(c.y - a.y) - double(b.y - a.y) * double(c.x - a.x);
}

// Triangulates by ear clipping. Outlines have few vertices and are built once.
std::vector<std::int32_t> Triangulate(std::span<const base::Vector2> polygon)
{
    std::vector<std::int32_t> left(polygon.size()), triangles;
    double area = 0;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        left[i] = std::int32_t(i);
        area += Cross({}, polygon[i], polygon[(i + 1) % polygon.size()]);
    }
    // The sum is twice the polygon's signed area. The ear test needs positive corners, so a
    // polygon that runs the other way is reversed.
    if (area < 0)
        std::reverse(left.begin(), left.end());
    const auto at = [&](std::size_t i) { return polygon[std::size_t(left[i % left.size()])]; };
    const auto isEar = [&](std::size_t i) {
        const base::Vector2 a = at(i), b = at(i + 1), c = at(i + 2);
        if (Cross(a, b, c) <= 0)
            return false;
        // A vertex inside the triangle or on its edge means that the cut could cover ground
        // outside the polygon.
        for (std::size_t other = i + 3; other < i + left.size(); ++other)
            if (const base::Vector2 p = at(other); Cross(a, b, p) >= 0 && Cross(b, c, p) >= 0 && Cross(c, a, p) >= 0)
                return false;
        return true;
    };
    while (left.size() > 2) {
        std::size_t ear = 0;
        while (ear < left.size() && !isEar(ear))
            ++ear;
        if (ear == left.size())
            ear = 0; // only degenerate triangles are left: use any
        for (std::size_t i = ear; i < ear + 3; ++i)
            triangles.push_back(left[i % left.size()]);
        // The ear's middle corner goes. Each round removes one corner, so the loop ends, and 5
        // corners give 3 triangles.
        left.erase(left.begin() + std::ptrdiff_t((ear + 1) % left.size()));
    }
    return triangles;
}

}

OutlinedShapeDrawable::OutlinedShapeDrawable(std::string name)
    : colorLayer(base::New<Drawable>()),
      borderLayer(base::New<Drawable>()),
      glowLayer(base::New<Drawable>())
{
    SetName(std::move(name));
    colorLayer->SetName("Color");
    borderLayer->SetName("Border");
    glowLayer->SetName("Glow");
    // The layers are added from back to front. On consoles the glow stays out of the tree,
    // although Create still fills it.
    if (!IsConsole())
        addChild(glowLayer);
    addChild(borderLayer);
    addChild(colorLayer);
}

void OutlinedShapeDrawable::Create()
{
    CreateMesh(*colorLayer);
    DoOutline(*borderLayer, 4, base::Color::White);
    DoOutline(*glowLayer, 10, base::Color::White.WithAlpha(0.3f));
    hasMesh = true;
}

void OutlinedShapeDrawable::DoOutline(Drawable& into, double growth, const base::Color& color)
{
    const std::span<const base::Vector3> corners = colorLayer->Sprite().Vertices();
    const auto toClip = [](double value) { return ClipperLib::cInt(base::RoundEven(value * clipUnits)); };
    std::vector<base::Vector2> vertices;
    std::vector<std::int32_t> triangles;
    for (const std::vector<std::int32_t>& loop : GetOutlineIndices()) {
        ClipperLib::Path path;
        for (const std::int32_t corner : loop)
            if (corner >= 0 && std::size_t(corner) < corners.size())
                path.emplace_back(toClip(corners[std::size_t(corner)].x), toClip(corners[std::size_t(corner)].y));
        if (!ClipperLib::Orientation(path))
            ClipperLib::ReversePath(path);
        // The miter limit doesn't matter with round joins; the arc tolerance of 0.25 units is
        // 0.005 pixels.
        ClipperLib::ClipperOffset offset(2, 0.25);
        offset.AddPath(path, ClipperLib::jtRound, ClipperLib::etClosedPolygon);
        ClipperLib::Paths grown;
        offset.Execute(grown, double(toClip(growth)));
        if (grown.empty())
            continue;
        // Widening can yield several paths; the one with the most points is kept.
        ClipperLib::Path& outer = *std::ranges::max_element(grown, {}, &ClipperLib::Path::size);
        ClipperLib::CleanPolygon(outer, 2);

        const auto first = std::int32_t(vertices.size());
        for (const ClipperLib::IntPoint& point : outer)
            vertices.push_back({float(double(point.X) / clipUnits), float(double(point.Y) / clipUnits)});
        // Triangulate counts from 0 in each loop. If earlier loops left 12 vertices, corner 3
        // becomes 15.
        for (const std::int32_t corner : Triangulate(std::span(vertices).subspan(std::size_t(first))))
            triangles.push_back(first + corner);
    }

    into.SetTint(color.WithAlpha(1));
    into.SetAlpha(color.a);
    // The mesh needs its vertex and triangle counts up front, so all loops are collected before
    // drawing starts.
    into.StartCustomMesh(std::int32_t(vertices.size()), std::int32_t(triangles.size() / 3));
    for (const base::Vector2& vertex : vertices)
        into.Vertex(vertex);
    for (std::size_t i = 0; i < triangles.size(); i += 3)
        into.Triangle(triangles[i], triangles[i + 1], triangles[i + 2]);
    into.DoneCustomMesh();
}

}
