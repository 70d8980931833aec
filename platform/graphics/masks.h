#pragma once

#include "platform/graphics/batch.h"

namespace platform
{

// The area where a mask lets drawings through, as Paint needs it.
struct MaskCover {
    std::uint32_t texture = 0; // OpenGL texture whose red channel is the coverage; 0 without a mask
    float x = 0, y = 0, width = 0, height = 0; // the covered area in pixels; nothing outside is covered
    bool cutout = false; // shows what is not covered
};

// The masks of one frame. A mask is rendered when something it masks is drawn, into a texture with several samples per
// pixel, which makes its edge soft. Masks of one layer are combined, as far as they reach what is drawn: many small
// ones may share a layer. A single box needs no texture.
class Masks
{
public:
    // `everywhere`: layers that cover everything from the start.
    Masks(const Batches& batches, const std::array<float, 4>& view, RenderTexture* target, std::uint8_t everywhere);

    void Add(const Batches::Call& mask);
    // The mask for the next drawing; nothing if the drawing is completely hidden.
    std::optional<MaskCover> Find(const Batches::Call& drawn);

    static void Drop(); // call when the window closes

private:
    struct Area {
        int left, bottom, right, top;
    };
    struct Bounds { // on the target, in its pixels
        float left, bottom, right, top;
        bool Meets(const Bounds&) const; // not if one of them is empty
        Bounds With(const Bounds&) const;
    };
    struct Mask {
        const Batches::Call* call;
        Bounds place;
    };
    Bounds WholeTarget() const;
    Bounds BoundsOf(const Batches::Call&) const;
    bool IsBox(const Batches::Call& mask) const; // one upright box without a picture, as lists and bars have

    const Batches& batches;
    std::array<float, 4> view;
    RenderTexture* target;
    std::uint8_t everywhere;
    std::uint64_t picture;
    std::vector<Mask> masks;
};

}
