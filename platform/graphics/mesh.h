#pragma once

#include "base/color.h"
#include "base/object.h"
#include "base/vector.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Triangles with texture coordinates and colours, drawn from both sides. y points up.
//
// A quad has four vertices (top left, bottom left, bottom right, top right) and the indices 0, 3, 1, 3, 2, 1. Triangles
// with equal corners are skipped. Missing texture coordinates are 0, missing colours white.
class Mesh : public base::Object
{
public:
    std::span<const base::Vector3> Vertices() const { return vertices; }
    std::span<const base::Vector2> UVs() const { return uvs; }
    std::span<const base::Color> Colors() const { return colors; }
    std::span<const std::int32_t> Indices() const { return indices; }
    int VertexCount() const { return int(vertices.size()); }

    void SetVertices(std::span<const base::Vector3> to);
    void SetUVs(std::span<const base::Vector2> to);
    void SetColors(std::span<const base::Color> to);
    void SetIndices(std::span<const std::int32_t> to); // triangles with invalid indices aren't drawn
    void Clear();
    void CopyFrom(const Mesh& other);

    // Bounding box of all vertices: centre and half the size.
    struct Bounds {
        base::Vector3 center;
        base::Vector3 extents;
    };
    const Bounds& GetBounds() const; // measured once, since many sprites may share a mesh

    // Increases with every change, for caches.
    std::uint32_t Version() const { return version; }

private:
    std::vector<base::Vector3> vertices;
    std::vector<base::Vector2> uvs;
    std::vector<base::Color> colors;
    std::vector<std::int32_t> indices;
    std::uint32_t version = 1;
    mutable std::optional<Bounds> bounds; // of the present vertices
};

}
