#include "engine/display/quad_buffer_builder.h"

#include "base/log.h"

namespace engine
{

void QuadBufferBuilder::Clear(std::int32_t newSize)
{
    TextureID = 0;
    maxSize = std::max(newSize, 0);
    vertices.clear();
    uvs.clear();
    indices.clear();
    const auto size = std::size_t(maxSize);
    vertices.reserve(size * 4);
    uvs.reserve(size * 4);
    indices.reserve(size * 6);
    center = dimentions = {};
    mesh = nullptr;
}

void QuadBufferBuilder::AddQuad(const base::Rect& p, const base::Rect& uv, const base::Matrix& transform,
    std::int32_t textureID, bool reverseWinding)
{
    const auto corner = [&](float x, float y) { return transform.Apply({x, -y}); };
    Add({corner(p.x, p.y), corner(p.x, p.y + p.height), corner(p.x + p.width, p.y + p.height),
            corner(p.x + p.width, p.y)},
        {{{uv.x, uv.y}, {uv.x, uv.y - uv.height}, {uv.x + uv.width, uv.y - uv.height}, {uv.x + uv.width, uv.y}}},
        reverseWinding ? std::array{0, 1, 3, 1, 2, 3} : std::array{0, 3, 1, 3, 2, 1}, textureID);
}

void QuadBufferBuilder::AddSkewedQuad(base::Vector3 a, base::Vector3 c, base::Vector3 b, base::Vector3 d,
    base::Vector2 uvA, base::Vector2 uvB, base::Vector2 uvC, base::Vector2 uvD, std::int32_t textureID)
{
    Add({a, b, c, d}, {uvA, uvB, uvC, uvD}, {0, 1, 2, 1, 3, 2}, textureID);
}

void QuadBufferBuilder::Add(const std::array<base::Vector3, 4>& corners, const std::array<base::Vector2, 4>& cornerUVs,
    const std::array<std::int32_t, 6>& triangles, std::int32_t textureID)
{
    if (QuadCount() >= maxSize) {
        base::Log::Error("a mesh got more quads than it was made for");
        return;
    }
    if (vertices.empty())
        least = most = {corners[0].x, corners[0].y};
    for (const std::int32_t corner : triangles)
        indices.push_back(std::int32_t(vertices.size()) + corner);
    for (const base::Vector3& v : corners) {
        vertices.emplace_back(v.x, v.y, 0);
        least = {std::min(least.x, v.x), std::min(least.y, v.y)};
        most = {std::max(most.x, v.x), std::max(most.y, v.y)};
    }
    uvs.insert(uvs.end(), cornerUVs.begin(), cornerUVs.end());
    TextureID = textureID;

    const bool isFull = QuadCount() == maxSize;
    const base::Vector2 from = isFull ? least : base::Vector2{std::min(least.x, 0.f), std::min(least.y, 0.f)};
    const base::Vector2 to = isFull ? most : base::Vector2{std::max(most.x, 0.f), std::max(most.y, 0.f)};
    center = (from + to) / 2;
    dimentions = to - from;
    mesh = nullptr;
}

platform::Mesh* QuadBufferBuilder::GetMesh()
{
    if (mesh)
        return mesh;
    mesh = base::New<platform::Mesh>();
    mesh->SetVertices(vertices);
    mesh->SetColors(std::vector(vertices.size(), base::Color::White));
    mesh->SetUVs(uvs);
    mesh->SetIndices(indices);
    return mesh;
}

}
