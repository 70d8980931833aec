#pragma once

#include "platform/graphics/programs.h"
#include "platform/graphics/vertex.h"

namespace platform
{

// Corners, triangles and looks on their way to the graphics chip, one picture at a time.
class Stream
{
public:
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<LookValues> looks;

    void Clear();
    // Sends all of it; what is drawn next reads it.
    void Send();
    // The looks from this one on, for the next draw calls.
    void BindLooks(std::uint32_t first) const;
    static void Draw(std::uint32_t firstIndex, std::uint32_t count);

    static void Drop();
};

}
