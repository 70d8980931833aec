#pragma once

#include "base/codec.h"
#include "base/color.h"

namespace platform
{

// A rectangle in pixels; x and y are its bottom left corner, since row 0 is the bottom row.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    friend constexpr bool operator==(const PixelRect&, const PixelRect&) = default;
};

// Pixels as plain data, usable on workers. Row 0 is the bottom row.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<base::Color32> pixels;
    bool multiplied = false; // whether colours are premultiplied by alpha

    // Nothing if the data isn't a valid PNG, or is larger than any texture may be.
    static std::optional<std::pair<int, int>> SizeOfPng(base::Bytes data); // without decoding it
    static std::optional<Picture> FromPng(base::Bytes data);
    static std::optional<Picture> FromJpeg(base::Bytes data);
    static std::optional<Picture> FromPngOrJpeg(base::Bytes data); // detects the format
    std::string ToPng() const;

    // Does nothing if the colours are premultiplied already.
    void MultiplyByAlpha();
    void DivideByAlpha();

    // Averages pixels; only for scaling down.
    Picture Scaled(float by) const;

    base::Color32& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const base::Color32& At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

}
