#pragma once

#include "base/color.h"
#include "platform/graphics/picture.h"

namespace engine
{

// A pixel that represents a colour of its picture.
struct KMCPoint {
    std::int32_t X = 0;
    std::int32_t Y = 0; // row, from the bottom
    base::Color Clr;
};

// Finds the main colours of a picture from random pixels, so results vary. Slow; for test screens.
// Nothing in the game uses it yet.
class ImageSegmentation
{
public:
    struct Region {
        base::Color Color; // the average
        std::int32_t Count = 0; // of pixels
    };
    struct Result {
        platform::Picture Picture; // each region filled with its colour
        std::vector<Region> Regions;
    };
    static Result Compute(const platform::Picture& input);

    static double GetEuclClr(const base::Color& a, const base::Color& b); // 0 to 441, ignores alpha

    // Returns points that differ by more than `offset` in colour and `distance` in x and y.
    static std::vector<KMCPoint> Generate(const platform::Picture& picture, std::int32_t distance, double offset);
};

}
