#pragma once

#include "platform/graphics/programs.h"
#include "platform/graphics/vertex.h"

namespace platform
{

// Transfers the vertices, indices and looks of a frame to the graphics chip.
class Stream
{
public:
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<LookValues> looks;

    void Clear();
    // Uploads all data, for the following draw calls.
    void Send();
    // Makes the looks from this index on available to the next draw calls.
    void BindLooks(std::uint32_t first) const;
    static void Draw(std::uint32_t firstIndex, std::uint32_t count);

    static void Drop();
};

}
