#pragma once

#include "platform/graphics/vertex.h"

#include "platform/graphics/forward.h"

namespace platform
{

// The corners of a mesh or a text in the scene's coordinates, ready for the graphics chip, kept until something of what
// they are made of changes.
struct DrawnShape {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // none: all are quads
    bool white = false; // all corners are
    float left = 0, bottom = 0, right = 0, top = 0;
    float shownPart = 0; // of the texture, for each square unit

    std::size_t IndexCount() const { return indices.empty() ? vertices.size() / 4 * 6 : indices.size(); }
    void Forget() { version = 0; }

protected:
    // Whether it was made of the same; notes what it is made of now.
    bool IsCurrent(const SceneObject& object, std::uint32_t version, std::uint32_t flags);
    void FindBounds();

private:
    float place[6] = {};
    std::uint32_t version = 0;
    std::uint32_t flags = 0;
};

struct DrawnMesh : DrawnShape {
    // `mode` as in Vertex, for all corners.
    void Update(const SceneObject& object, std::uint32_t mode, bool additive);
};

struct DrawnText : DrawnShape {
    // Letters that follow each other on one page in one weight.
    struct Run {
        std::uint32_t firstQuad;
        std::uint32_t quads;
        std::uint16_t page;
        float weight;
    };
    std::vector<Run> runs;

    void Update(const SceneObject& object);
};

struct DrawCache {
    DrawnMesh mesh;
    DrawnText text;
};

}
