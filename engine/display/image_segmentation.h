#pragma once

#include "base/color.h"
#include "platform/graphics/picture.h"

namespace engine
{

// A pixel that stands for a colour of its picture.
struct KMCPoint {
    std::int32_t X = 0;
    std::int32_t Y = 0; // row, from the bottom
    base::Color Clr;
};

// Finds the dominant colours of a picture by looking at random pixels, so that two runs may differ. For test screens:
// it takes a while.
class ImageSegmentation
{
public:
    struct Region {
        base::Color Color; // the average
        std::int32_t Count = 0; // of pixels
    };
    struct Result {
        platform::Picture Picture; // each region in one colour
        std::vector<Region> Regions;
    };
    static Result Compute(const platform::Picture& input);

    static double GetEuclClr(const base::Color& a, const base::Color& b); // from 0 to 441, without alpha

    // Points that differ from one another by more than `offset` in colour and `distance` in x and in y.
    static std::vector<KMCPoint> Generate(const platform::Picture& picture, std::int32_t distance, double offset);
};

}
