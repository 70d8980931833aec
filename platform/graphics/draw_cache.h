#pragma once

#include "platform/graphics/vertex.h"

#include "platform/graphics/forward.h"

namespace platform
{

// The vertices of a mesh or text in scene coordinates. Kept until their source changes.
struct DrawnShape {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices; // empty if all are quads
    bool white = false; // all vertices are white
    bool transparent = false; // all vertices are transparent
    bool opaque = false; // all vertices are opaque
    float left = 0, bottom = 0, right = 0, top = 0;
    float shownPart = 0; // share of the texture shown per square unit

    void Forget() { version = 0; }

protected:
    enum class Change : std::uint8_t { Nothing, Place, Everything };
    // Returns what differs from the cached vertices, and stores the new state.
    Change FindChange(const SceneObject& object, std::uint32_t version, std::uint32_t flags);
    void FindBounds();
    void FindColors(); // whether all vertices are white, transparent or opaque

private:
    float place[6] = {};
    std::uint32_t version = 0;
    std::uint32_t flags = 0;
};

struct DrawnMesh : DrawnShape {
    // `mode` is Vertex::mode for all vertices.
    void Update(const SceneObject& object, std::uint32_t mode, bool additive);

private:
    void Read(const Mesh& mesh, std::uint32_t mode, bool additive); // all but the places of the vertices
};

struct DrawnText : DrawnShape {
    // Consecutive letters on one page with one weight.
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
