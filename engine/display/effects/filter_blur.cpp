/*
 * Blurs a picture with a box average, repeated for each iteration over all rows and then all
 * columns. BlurLine handles both directions: the step between pixels is 1 in a row and the
 * picture's width in a column.
 */
#include "engine/display/effects/filter_blur.h"

#include "base/text.h"

namespace engine
{

std::string FilterBlur::GetName() const
{
    return base::Concat("Blur", radius, "i", iterations);
}

void FilterBlur::ApplyFilter(platform::Picture& picture) const
{
    if (radius <= 0)
        return;
    picture.DivideByAlpha();
    for (std::int32_t i = 0; i < iterations; ++i) {
        for (int y = 0; y < picture.height; ++y)
            BlurLine(&picture.At(0, y), picture.width, 1);
        for (int x = 0; x < picture.width; ++x)
            BlurLine(&picture.At(x, 0), picture.height, picture.width);
    }
}

// Averages the pixel, which counts twice, and radius - 1 neighbours on each side. The first pixel of a line is ignored
// for the others.
void FilterBlur::BlurLine(base::Color32* line, int length, int step) const
{
    struct Sum {
        int r = 0, g = 0, b = 0, a = 0;
    };
    // Sums up to any pixel let a range be totalled with one subtraction, whatever the radius. They
    // are complete before the line is overwritten, so blurred values don't feed back.
    std::vector<Sum> before(std::size_t(length) + 1); // sums of all pixels before each one
    for (int i = 0; i < length; ++i) {
        const base::Color32& pixel = line[std::ptrdiff_t(i) * step];
        before[i + 1] = before[i];
        // Transparent pixels add no colour but are still counted, which fades the edges.
        if (pixel.a > 0)
            before[i + 1]
                = {before[i].r + pixel.r, before[i].g + pixel.g, before[i].b + pixel.b, before[i].a + pixel.a};
    }
    for (int i = 0; i < length; ++i) {
        Sum sum;
        int count = 0;
        const auto add = [&](int from, int below) {
            const Sum &low = before[from], &high = before[below];
            sum = {sum.r + high.r - low.r, sum.g + high.g - low.g, sum.b + high.b - low.b, sum.a + high.a - low.a};
            count += below - from;
        };
        add(i, std::min(i + radius, length));
        // With radius 2, pixel 5 gets 5 and 6 from above and 4 and 5 from here, so count is 4.
        if (i > 0)
            add(std::max(i - radius + 1, 1), i + 1);
        const auto average = [&](int channel) { return std::uint8_t((channel + count / 2) / count); };
        base::Color32& pixel = line[std::ptrdiff_t(i) * step];
        pixel = {average(sum.r), average(sum.g), average(sum.b), pixel.a == 255 ? pixel.a : average(sum.a)};
    }
}

}
