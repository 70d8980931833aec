/*
 * Finds the main colours by trial: random pixels whose colours lie far apart become centres, and
 * each centre claims the pixels close to it in colour. Compute first adds the whole input as one
 * region, then gets the centres from Generate, and RegionAround and Add paint and count a region
 * for each. Opaque white marks a pixel without a region, so Add skips it.
 */
#include "engine/display/image_segmentation.h"

#include "engine/core/util/utils_random.h"

namespace engine
{

using platform::Picture;

namespace
{

constexpr std::int32_t leastDistance = 5; // in pixels
constexpr double leastOffset = 100; // in colour
// Half of leastOffset, so regions can't overlap: a pixel within 50 of two centres would put these
// at most 100 apart, and Generate wants more than 100.
constexpr double regionRadius = 50;
constexpr base::Color32 white{255, 255, 255, 255}; // no region

// Returns the pixels close to a colour, filled with it.
Picture RegionAround(const Picture& from, const base::Color& color)
{
    Picture region{from.width, from.height, std::vector<base::Color32>(from.pixels.size(), white)};
    for (std::size_t i = 0; i < from.pixels.size(); ++i)
        if (ImageSegmentation::GetEuclClr(from.pixels[i].ToColor(), color) <= regionRadius)
            region.pixels[i] = color.ToBytes();
    return region;
}

// Adds a region to the result.
void Add(const Picture& region, ImageSegmentation::Result& result)
{
    base::Color sum{0, 0, 0, 0};
    std::int32_t count = 0;
    for (std::size_t i = 0; i < region.pixels.size(); ++i) {
        if (region.pixels[i] == white)
            continue;
        result.Picture.pixels[i] = region.pixels[i];
        sum = sum + region.pixels[i].ToColor();
        ++count;
    }
    if (count == 0)
        return;
    // Alpha is set to 1, so known regions are told apart by red, green and blue alone.
    const base::Color average = (sum * (1 / float(count))).WithAlpha(1);
    const auto known = std::find_if(result.Regions.begin(), result.Regions.end(),
        [&](const ImageSegmentation::Region& other) { return other.Color == average; });
    if (known == result.Regions.end())
        result.Regions.push_back({average, count});
    else
        known->Count = count;
}

}

double ImageSegmentation::GetEuclClr(const base::Color& a, const base::Color& b)
{
    // Scales the channels from 0..1 to 0..255: black against white gives the square root of 3 *
    // 255 * 255, about 441.7.
    const double red = (a.r - b.r) * 255, green = (a.g - b.g) * 255, blue = (a.b - b.b) * 255;
    return std::sqrt(red * red + green * green + blue * blue);
}

std::vector<KMCPoint> ImageSegmentation::Generate(const Picture& picture, std::int32_t distance, double offset)
{
    std::vector<KMCPoint> found;
    for (std::size_t i = 0; i < picture.pixels.size(); ++i) {
        // There are as many tries as pixels. The first point is always taken; with a distance of
        // 5, a later one must be at least 6 away from each earlier point in both x and y.
        KMCPoint point{Utils::GetRandom(0, picture.width), Utils::GetRandom(0, picture.height), {}};
        point.Clr = picture.At(point.X, point.Y).ToColor();
        const bool isNear = std::any_of(found.begin(), found.end(), [&](const KMCPoint& other) {
            return GetEuclClr(other.Clr, point.Clr) <= offset || std::abs(other.X - point.X) <= distance
                || std::abs(other.Y - point.Y) <= distance;
        });
        if (!isNear)
            found.push_back(point);
    }
    return found;
}

ImageSegmentation::Result ImageSegmentation::Compute(const Picture& input)
{
    Result result;
    result.Picture = {input.width, input.height, std::vector<base::Color32>(input.pixels.size(), white)};
    if (input.pixels.empty())
        return result;
    // Gives the result the input's own pixels, which stay wherever no centre claims them.
    Add(input, result);
    const std::vector<KMCPoint> centers = Generate(input, leastDistance, leastOffset);
    if (centers.size() > 1) // otherwise everything is one region
        for (const KMCPoint& center : centers)
            Add(RegionAround(input, center.Clr), result);
    return result;
}

}
