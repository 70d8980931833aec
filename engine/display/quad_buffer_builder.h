#pragma once

#include "base/matrix.h"
#include "base/rect.h"
#include "platform/graphics/mesh.h"

namespace engine
{

// Builds a mesh of textured quads that sprites can share.
class QuadBufferBuilder : public base::Object
{
public:
    std::int32_t TextureID = 0; // texture of the last quad; -1 for plain white

    // Removes all quads and reserves this many. More than that are ignored.
    void Clear(std::int32_t newSize = 50);
    // `pixels` has y down.
    void AddQuad(const base::Rect& pixels, const base::Rect& uv, const base::Matrix& transform, std::int32_t textureID,
        bool reverseWinding = false);
    // Adds the triangles A B C and B D C. Texture coordinates are in the order A, B, C, D.
    void AddSkewedQuad(base::Vector3 a, base::Vector3 c, base::Vector3 b, base::Vector3 d, base::Vector2 uvA,
        base::Vector2 uvB, base::Vector2 uvC, base::Vector2 uvD, std::int32_t textureID);

    std::int32_t QuadCount() const { return std::int32_t(vertices.size() / 4); }
    // Centre of all vertices; unused quads count as points at the origin.
    base::Vector2 Center() const { return center; }
    base::Vector2 Dimentions() const { return dimentions; }
    platform::Mesh* GetMesh(); // shared; copy it before changing it

private:
    void Add(const std::array<base::Vector3, 4>& corners, const std::array<base::Vector2, 4>& cornerUVs,
        const std::array<std::int32_t, 6>& triangles, std::int32_t textureID);

    std::vector<base::Vector3> vertices;
    std::vector<base::Vector2> uvs;
    std::vector<std::int32_t> indices;
    std::int32_t maxSize = 50;
    base::Vector2 least; // smallest coordinates of all vertices
    base::Vector2 most;
    base::Vector2 center;
    base::Vector2 dimentions;
    base::Ref<platform::Mesh> mesh;
};

}
