#include "engine/display/quad_buffer_builder.h"

#include "base/log.h"

namespace engine
{

void QuadBufferBuilder::Clear(std::int32_t newSize)
{
    TextureID = 0;
    maxSize = newSize;
    const auto corners = static_cast<std::size_t>(newSize) * 4;
    vertices.assign(corners, {});
    uvs.assign(corners, {});
    colors.assign(corners, {});
    indices.clear();
    count = 0;
    center = dimentions = {};
    mesh = nullptr;
}

bool QuadBufferBuilder::HasRoom() const
{
    if (count < maxSize)
        return true;
    base::Log::Error("a mesh got more quads than it was made for");
    return false;
}

void QuadBufferBuilder::AddQuad(const base::Rect& p, const base::Rect& uv, const base::Matrix& transform,
    std::int32_t textureID, bool reverseWinding)
{
    if (!HasRoom())
        return;
    const auto i = static_cast<std::size_t>(count) * 4;
    uvs[i] = {uv.x, uv.y};
    uvs[i + 1] = {uv.x, uv.y - uv.height};
    uvs[i + 2] = {uv.x + uv.width, uv.y - uv.height};
    uvs[i + 3] = {uv.x + uv.width, uv.y};
    vertices[i] = transform.Apply({p.x, -p.y});
    vertices[i + 1] = transform.Apply({p.x, -(p.height + p.y)});
    vertices[i + 2] = transform.Apply({p.width + p.x, -(p.height + p.y)});
    vertices[i + 3] = transform.Apply({p.width + p.x, -p.y});
    if (reverseWinding)
        Finish({0, 1, 3, 1, 2, 3}, textureID);
    else
        Finish({0, 3, 1, 3, 2, 1}, textureID);
}

void QuadBufferBuilder::AddSkewedQuad(base::Vector3 a, base::Vector3 c, base::Vector3 b, base::Vector3 d,
    base::Vector2 uvA, base::Vector2 uvB, base::Vector2 uvC, base::Vector2 uvD, std::int32_t textureID)
{
    if (!HasRoom())
        return;
    const auto i = static_cast<std::size_t>(count) * 4;
    std::copy_n(std::array{a, b, c, d}.begin(), 4, vertices.begin() + static_cast<std::ptrdiff_t>(i));
    std::copy_n(std::array{uvA, uvB, uvC, uvD}.begin(), 4, uvs.begin() + static_cast<std::ptrdiff_t>(i));
    Finish({0, 1, 2, 1, 3, 2}, textureID);
}

void QuadBufferBuilder::Finish(std::array<std::int32_t, 6> corners, std::int32_t textureID)
{
    TextureID = textureID;
    for (const std::int32_t corner : corners)
        indices.push_back(count * 4 + corner);
    for (int i = 0; i < 4; ++i)
        colors[static_cast<std::size_t>(count * 4 + i)] = BaseColor;
    ++count;
    base::Vector2 least{9999, 9999}, most{-9999, -9999};
    for (const base::Vector3& v : vertices) {
        least = {std::min(least.x, v.x), std::min(least.y, v.y)};
        most = {std::max(most.x, v.x), std::max(most.y, v.y)};
    }
    center = (least + most) / 2;
    dimentions = most - least;
    mesh = nullptr;
}

platform::Mesh* QuadBufferBuilder::GetMesh()
{
    if (mesh)
        return mesh;
    mesh = base::New<platform::Mesh>();
    const auto corners = static_cast<std::size_t>(count) * 4;
    std::vector<base::Vector3> flat(vertices.begin(), vertices.begin() + static_cast<std::ptrdiff_t>(corners));
    for (base::Vector3& v : flat)
        v.z = 0;
    mesh->SetVertices(flat);
    mesh->SetColors({colors.data(), corners});
    mesh->SetUVs({uvs.data(), corners});
    mesh->SetIndices(indices);
    return mesh;
}

}
