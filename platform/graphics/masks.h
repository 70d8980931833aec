#pragma once

#include "platform/graphics/batch.h"

namespace platform
{

// What a mask leaves of each pixel, as Paint needs it.
struct MaskCover {
    std::uint32_t texture = 0; // in OpenGL; red is the covered share. 0: nothing is masked
    float x = 0, y = 0, width = 0, height = 0; // the pixels that it has; others aren't covered
    bool cutout = false; // shows what isn't covered
};

// The masks of one picture. Each is drawn when something that it masks is: into a texture of its own, with several
// samples a pixel, which makes its edge soft. Masks of one layer are one.
class Masks
{
public:
    // `everywhere`: the layers that cover everything from the beginning.
    Masks(const Batches& batches, const std::array<float, 4>& view, RenderTexture* target, std::uint8_t everywhere);

    void Add(const Batches::Call& mask) { masks.push_back(&mask); }
    // For what is drawn next; none when nothing of it can be seen.
    std::optional<MaskCover> Find(const StencilState& masked);

    static void Drop(); // with the window

private:
    struct Area {
        int left, bottom, right, top;
    };
    Area AreaOf(const std::vector<const Batches::Call*>& shapes) const;

    const Batches& batches;
    std::array<float, 4> view;
    RenderTexture* target;
    std::uint8_t everywhere;
    std::uint64_t picture;
    std::vector<const Batches::Call*> masks;
};

}
