/*
 * Turns meshes and texts into vertices in scene coordinates and keeps them between drawings. Each
 * Update first asks FindChange what differs: a mesh that only moved gets new positions, while a
 * text is rebuilt after any change. Colours are stored multiplied by alpha. Afterwards the bounds
 * and, if colours were rebuilt, the colour flags are found from the finished vertices.
 */
#include "platform/graphics/draw_cache.h"

#include "platform/graphics/glyph_mesh.h"
#include "platform/graphics/mesh.h"
#include "platform/graphics/scene_object.h"

namespace platform
{

namespace
{

// Corners run top left, bottom left, bottom right, top right, as DrawnText adds them. The second
// quad must therefore have the indices 4, 7, 5, 7, 6, 5.
constexpr std::uint32_t quadPattern[6] = {0, 3, 1, 3, 2, 1};

// Whether the indices describe consecutive quads.
bool AreQuads(std::span<const std::int32_t> indices, std::size_t vertices)
{
    if (vertices == 0 || vertices % 4 || indices.size() != vertices / 4 * 6)
        return false;
    for (std::size_t i = 0; i < indices.size(); i += 6)
        for (std::size_t k = 0; k < 6; ++k)
            if (std::uint32_t(indices[i + k]) != i / 6 * 4 + quadPattern[k])
                return false;
    return true;
}

// The part of a world matrix that affects x and y for points with z = 0.
struct Place {
    float xx, xy, x, yx, yy, y;

    explicit Place(const base::Matrix& w)
        : xx(w.m[0][0]),
          xy(w.m[0][1]),
          x(w.m[0][3]),
          yx(w.m[1][0]),
          yy(w.m[1][1]),
          y(w.m[1][3])
    {
    }
    void Apply(Vertex& vertex, float px, float py) const
    {
        vertex.x = xx * px + xy * py + x;
        vertex.y = yx * px + yy * py + y;
    }
};

// Colour (1, 0.5, 0) with alpha 0.5 becomes (0.5, 0.25, 0, 0.5). Additive drawings store alpha 0,
// so that premultiplied blending adds the colour and keeps all of what lies behind.
void Multiply(Vertex& vertex, const base::Color& color, bool additive)
{
    vertex.r = color.r * color.a;
    vertex.g = color.g * color.a;
    vertex.b = color.b * color.a;
    vertex.a = additive ? 0 : color.a;
}

}

// The new state is stored before the vertices match it, so the caller must bring them up to date
// at once. Forget sets version 0 to force a rebuild; a text's version starts at 1.
DrawnShape::Change DrawnShape::FindChange(const SceneObject& object, std::uint32_t newVersion, std::uint32_t newFlags)
{
    const auto& w = object.World().m;
    const float now[6] = {w[0][0], w[0][1], w[0][3], w[1][0], w[1][1], w[1][3]};
    const bool isSame = version == newVersion && flags == newFlags;
    if (isSame && std::memcmp(now, place, sizeof place) == 0)
        return Change::Nothing;
    version = newVersion;
    flags = newFlags;
    std::memcpy(place, now, sizeof place);
    return isSame ? Change::Place : Change::Everything;
}

void DrawnShape::FindBounds()
{
    // Without vertices the bounds stay reversed, with left greater than right.
    base::Vector2 least{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, most = least * -1;
    for (const Vertex& v : vertices) {
        least = {std::min(least.x, v.x), std::min(least.y, v.y)};
        most = {std::max(most.x, v.x), std::max(most.y, v.y)};
    }
    left = least.x;
    bottom = least.y;
    right = most.x;
    top = most.y;
}

void DrawnShape::FindColors()
{
    float least = 1, most = 0; // of all channels
    opaque = !vertices.empty();
    for (const Vertex& v : vertices) {
        least = std::min(least, std::min(std::min(v.r, v.g), std::min(v.b, v.a)));
        most = std::max(most, std::max(std::max(v.r, v.g), std::max(v.b, v.a)));
        opaque &= v.a == 1;
    }
    // These are premultiplied channels, so white also implies opaque. An empty shape counts as
    // transparent, but neither white nor opaque.
    white = least == 1 && most == 1;
    transparent = most == 0;
}

void DrawnMesh::Update(const SceneObject& object, std::uint32_t mode, bool additive)
{
    const Mesh& mesh = *object.GetMesh();
    const Change change = FindChange(object, mesh.Version(), mode | (additive ? 1u : 0u));
    if (change == Change::Nothing)
        return;
    if (change == Change::Everything)
        Read(mesh, mode, additive);
    const Place place(object.World());
    const base::Vector3* from = mesh.Vertices().data();
    // There may be fewer vertices than in the mesh, but they are its first ones in the same order,
    // so both can be walked together.
    for (Vertex& vertex : vertices) {
        place.Apply(vertex, from->x, from->y);
        ++from;
    }
    FindBounds();
    shownPart = 0;
    if (vertices.size() >= 3) { // constant except in stretched middles of nine-slices
        const Vertex &a = vertices[0], &b = vertices[1], &c = vertices[2];
        // Both cross products are twice a triangle's area, so the factor cancels out. A whole
        // texture on a 10 by 10 square gives 1 / 100 = 0.01. A triangle without area keeps 0.
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        if (area != 0)
            shownPart = std::abs(((b.u - a.u) * (c.v - a.v) - (b.v - a.v) * (c.u - a.u)) / area);
    }
}

void DrawnMesh::Read(const Mesh& mesh, std::uint32_t mode, bool additive)
{
    const auto uvs = mesh.UVs();
    const auto colors = mesh.Colors();
    indices.clear();
    std::size_t count = mesh.Vertices().size();
    if (!AreQuads(mesh.Indices(), count)) {
        const auto all = mesh.Indices();
        std::uint32_t last = 0;
        for (std::size_t i = 0; i + 2 < all.size(); i += 3) {
            // Negative indices become huge when unsigned, so the check against count drops them
            // too. Triangles with a repeated corner cover nothing.
            const std::uint32_t a(all[i]), b(all[i + 1]), c(all[i + 2]), most = std::max(a, std::max(b, c));
            if (a == b || b == c || a == c || most >= count)
                continue;
            indices.insert(indices.end(), {a, b, c});
            last = std::max(last, most);
        }
        // Only the tail is cut off, so the collected indices stay valid.
        count = indices.empty() ? 0 : last + 1; // unused quads are at the end
    }
    vertices.resize(count);
    float highest = -1, lowest = 0;
    for (std::size_t i = 0; i < count; ++i) {
        Vertex& vertex = vertices[i];
        const base::Vector2 uv = i < uvs.size() ? uvs[i] : base::Vector2();
        vertex.u = uv.x;
        vertex.v = uv.y;
        highest = std::max(highest, uv.y);
        lowest = std::min(lowest, uv.y);
        Multiply(vertex, i < colors.size() ? colors[i] : base::Color::White, additive);
        vertex.mode = mode;
    }
    // Whole textures are often given as 0 to -1. Use 1 to 0 instead, so that no colour bleeds in at the edges.
    if (highest <= 0 && lowest < 0 && lowest >= -1)
        for (Vertex& vertex : vertices)
            vertex.v += 1;
    FindColors();
}

namespace
{

// One axis of a soft clip: the visible share at a coordinate, and where boxes must be cut.
struct ClippedAxis {
    float least, most, softness;

    // With a clip from 0 to 100 and softness 10, the share is 0.5 at 5 and 95, and 1 from 10 to
    // 90.
    float Share(float at) const
    {
        if (softness <= 0)
            return 1;
        return std::clamp(std::min(at - least, most - at) / softness, 0.0f, 1.0f);
    }

    // Cuts from … to into up to three pieces; cuts[0 … result] are their borders.
    int Cut(float from, float to, float (&cuts)[4]) const
    {
        from = std::max(from, least);
        to = std::min(to, most);
        // Also rejects boxes of no size, which would otherwise lead to a division by zero when a
        // letter's texture coordinates are found.
        if (!(from < to))
            return 0;
        int pieces = 0;
        cuts[0] = from;
        if (softness > 0) {
            // If the clip is narrower than its soft edges, the middle is the most visible part.
            const float middle = (least + most) / 2;
            // The share is linear between cuts, so colours interpolated across a piece follow it.
            // A clip of 0 to 100 with softness 10 cuts a box from 5 to 95 at 5, 10, 90 and 95. If
            // both inner borders fall on the middle, the second is skipped and two pieces remain
            // at most.
            const float inner[2] = {std::min(least + softness, middle), std::max(most - softness, middle)};
            for (const float at : inner)
                if (at > cuts[pieces] && at < to)
                    cuts[++pieces] = at;
        }
        cuts[++pieces] = to;
        return pieces;
    }
};

base::Color Shaded(base::Color c, const TextLook& look)
{
    // The weights add up to 1, so grey tones keep their brightness. The highlight comes second and
    // mixes in 30% white: 0 becomes 0.3 and 1 stays 1.
    if (look.greyscale)
        c.r = c.g = c.b = c.r * 0.222f + c.g * 0.707f + c.b * 0.071f;
    if (look.highlight)
        c = {c.r * 0.7f + 0.3f, c.g * 0.7f + 0.3f, c.b * 0.7f + 0.3f, c.a};
    return c;
}

}

void DrawnText::Update(const SceneObject& object)
{
    const GlyphMesh& text = *object.Text();
    if (FindChange(object, text.Version(), 0) == Change::Nothing)
        return;
    vertices.clear();
    runs.clear();
    const Place place(object.World());
    const GlyphMesh::Clip& clip = text.GetClip();
    // Without a clip the limits are out of reach and softness 0 makes every share 1, so each
    // letter stays one quad.
    const float far = 1e30f;
    const ClippedAxis x
        = clip.enabled ? ClippedAxis{clip.area.x, clip.area.Right(), clip.softness.x} : ClippedAxis{-far, far, 0};
    const ClippedAxis y
        = clip.enabled ? ClippedAxis{clip.area.y, clip.area.Bottom(), clip.softness.y} : ClippedAxis{-far, far, 0};
    for (const Glyph& glyph : text.Glyphs()) {
        const base::Rect box{
            glyph.box.x + text.Offset().x, glyph.box.y + text.Offset().y, glyph.box.width, glyph.box.height};
        float columns[4], rows[4];
        const int columnCount = x.Cut(box.x, box.Right(), columns);
        const int rowCount = y.Cut(box.y, box.Bottom(), rows);
        if (!columnCount || !rowCount || glyph.page >= text.Pages().size())
            continue;
        // Runs count quads, not letters, because a soft clip can split a letter into as many as
        // nine.
        if (runs.empty() || runs.back().page != glyph.page || runs.back().weight != glyph.weight)
            runs.push_back({std::uint32_t(vertices.size() / 4), 0, glyph.page, glyph.weight});
        runs.back().quads += std::uint32_t(columnCount * rowCount);
        base::Color color = text.GetColor();
        if (glyph.color)
            color = glyph.color->WithAlpha(glyph.color->a * color.a);
        color = Shaded(color, text.Look());
        const auto add = [&](float px, float py) {
            Vertex& vertex = vertices.emplace_back();
            // Texture place and clip share come from the upright box; the slant moves just the
            // drawn position. At half height, a slant of 4 shifts a point by 2.
            const float right = (px - box.x) / box.width, up = (py - box.y) / box.height;
            place.Apply(vertex, px + glyph.slant * up, py);
            vertex.u = glyph.uv.x + glyph.uv.width * right;
            vertex.v = glyph.uv.y + glyph.uv.height * up;
            Multiply(vertex, color.WithAlpha(color.a * x.Share(px) * y.Share(py)), false);
            vertex.mode = Vertex::Letter;
        };
        for (int row = 0; row < rowCount; ++row)
            for (int column = 0; column < columnCount; ++column) {
                // This corner order matches quadPattern, so texts need no indices of their own.
                add(columns[column], rows[row + 1]);
                add(columns[column], rows[row]);
                add(columns[column + 1], rows[row]);
                add(columns[column + 1], rows[row + 1]);
            }
    }
    FindBounds();
    FindColors();
}

}
