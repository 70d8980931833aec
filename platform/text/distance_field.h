#pragma once

#include "base/vector.h"

struct FT_Outline_;

namespace platform
{

// A letter stored as distances from its outline, which stays sharp at any size.
struct DistanceField {
    int left = 0; // bottom left corner relative to the pen on the baseline
    int bottom = 0;
    int width = 0; // 0 for characters without outline, such as spaces
    int height = 0;
    std::vector<std::uint8_t> pixels; // rows from the bottom up; 128 on the outline, more inside

    // `scale`: pixels per unit of the outline. `spread`: distance in pixels that the values cover on each side.
    static DistanceField Of(FT_Outline_& outline, float scale, int spread);
};

}
