/*
 * Holds copies of the vertex data that callers hand in and measures the bounding box when it is
 * first asked for. Changes raise the version, and those that affect vertices also replace or
 * discard the measured box.
 */
#include "platform/graphics/mesh.h"

namespace platform
{

void Mesh::SetVertices(std::span<const base::Vector3> to)
{
    vertices.assign(to.begin(), to.end());
    bounds.reset();
    ++version;
}

void Mesh::SetUVs(std::span<const base::Vector2> to)
{
    uvs.assign(to.begin(), to.end());
    ++version;
}

void Mesh::SetColors(std::span<const base::Color> to)
{
    colors.assign(to.begin(), to.end());
    ++version;
}

void Mesh::SetIndices(std::span<const std::int32_t> to)
{
    indices.assign(to.begin(), to.end());
    ++version;
}

void Mesh::Clear()
{
    vertices.clear();
    uvs.clear();
    colors.clear();
    indices.clear();
    bounds.reset();
    ++version;
}

void Mesh::CopyFrom(const Mesh& other)
{
    vertices = other.vertices;
    uvs = other.uvs;
    colors = other.colors;
    indices = other.indices;
    // The box still fits, as the vertices are the same. The version isn't copied but counted on,
    // so caches of this mesh notice the change.
    bounds = other.bounds;
    ++version;
}

const Mesh::Bounds& Mesh::GetBounds() const
{
    if (bounds)
        return *bounds;
    if (vertices.empty())
        return bounds.emplace();
    base::Vector3 least = vertices[0], most = vertices[0];
    for (const base::Vector3& v : vertices) {
        least = {std::min(least.x, v.x), std::min(least.y, v.y), std::min(least.z, v.z)};
        most = {std::max(most.x, v.x), std::max(most.y, v.y), std::max(most.z, v.z)};
    }
    // Vertices with x from 1 to 5 give centre 3 and extent 2.
    return bounds.emplace((least + most) / 2, (most - least) / 2);
}

}
