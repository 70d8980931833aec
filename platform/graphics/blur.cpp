/*
 * Blurs a picture in place by running three averaging passes over each colour channel. Each pass
 * smooths the rows from one 16-bit buffer into a second and the columns back into the first, so
 * the result ends where the next pass starts.
 */
#include "platform/graphics/graphics.h"

namespace platform
{

namespace
{

// Averages over windows of 2 * reach + 1 pixels along a row or column. Pixels beyond the edge equal the edge.
void BoxBlur(const std::uint16_t* from, std::uint16_t* to, int count, std::ptrdiff_t step, int reach)
{
    // The sum slides along: each step adds the pixel entering the window and subtracts the one
    // leaving it, so the cost doesn't grow with reach. Source and target must not overlap, because
    // the leaving pixel is read after earlier results were written.
    const unsigned width = 2 * unsigned(reach) + 1;
    const auto at = [&](int i) { return from[std::clamp(i, 0, count - 1) * step]; };
    unsigned sum = 0;
    for (int i = -reach; i <= reach; ++i)
        sum += at(i);
    for (int i = 0; i < count; ++i) {
        to[i * step] = std::uint16_t((sum + width / 2) / width);
        sum += at(i + reach + 1);
        sum -= at(i - reach);
    }
}

}

void Graphics::Blur(Picture& picture, int radius)
{
    if (radius <= 0 || picture.pixels.empty())
        return;
    // Three box blurs whose combined deviation is that of a Gaussian with this radius.
    const float sigma = float(radius);
    // Radius 3 gives ideal 6.08, lower 5 and lowerBoxes 2, so the boxes are 5, 5 and 7 pixels
    // wide. Widths must be odd to have a centre pixel.
    const float ideal = std::sqrt(12 * sigma * sigma / 3 + 1);
    int lower = int(ideal);
    lower -= lower % 2 == 0;
    const int lowerBoxes = int(
        std::lround((12 * sigma * sigma - 3 * float(lower * lower) - 12 * float(lower) - 9) / (-4 * float(lower) - 4)));

    // Blurs premultiplied colours, with more bits to hide three roundings.
    const bool wasMultiplied = picture.multiplied;
    picture.MultiplyByAlpha();
    const int width = picture.width, height = picture.height;
    std::vector<std::uint16_t> plane(picture.pixels.size()), other(picture.pixels.size());
    for (std::uint8_t base::Color32::* channel :
        {&base::Color32::r, &base::Color32::g, &base::Color32::b, &base::Color32::a}) {
        // Six extra bits still fit: 255 << 6 is 16320. Adding 32 before shifting back rounds to
        // nearest.
        for (std::size_t i = 0; i < plane.size(); ++i)
            plane[i] = std::uint16_t(picture.pixels[i].*channel << 6);
        for (int box = 0; box < 3; ++box) {
            const int reach = ((box < lowerBoxes ? lower : lower + 2) - 1) / 2;
            for (int y = 0; y < height; ++y)
                BoxBlur(&plane[std::size_t(y) * width], &other[std::size_t(y) * width], width, 1, reach);
            for (int x = 0; x < width; ++x)
                BoxBlur(&other[std::size_t(x)], &plane[std::size_t(x)], height, width, reach);
        }
        for (std::size_t i = 0; i < plane.size(); ++i)
            picture.pixels[i].*channel = std::uint8_t((plane[i] + 32) >> 6);
    }
    if (!wasMultiplied)
        picture.DivideByAlpha();
}

}
