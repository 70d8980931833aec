#pragma once

#include "base/codec.h"
#include "base/color.h"

namespace platform
{

// Whole pixels; x and y are the corner at the bottom left, since row 0 of every picture is its bottom row.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    friend constexpr bool operator==(const PixelRect&, const PixelRect&) = default;
};

// The pixels of a picture as plain data, for workers too. Row 0 is the bottom row.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<base::Color32> pixels;
    bool multiplied = false; // colours by alpha, as textures are drawn; pictures aren't, as a rule

    // Nothing when the data is no PNG, is broken, or is larger than any texture may be.
    static std::optional<std::pair<int, int>> SizeOfPng(base::Bytes data); // without decoding it
    static std::optional<Picture> FromPng(base::Bytes data);
    static std::optional<Picture> FromJpeg(base::Bytes data);
    static std::optional<Picture> FromPngOrJpeg(base::Bytes data); // whichever it is, for what others have made
    std::string ToPng() const;

    // Nothing where it is so already.
    void MultiplyByAlpha();
    void DivideByAlpha();

    // Each pixel is the mean of what it covers; for making smaller.
    Picture Scaled(float by) const;

    base::Color32& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const base::Color32& At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
};

}
