#pragma once

#include "base/vector.h"

struct FT_Outline_;

namespace platform
{

// A letter as the distances of its pixels to its outline, which stays sharp at any size.
struct DistanceField {
    int left = 0; // of the bottom left corner, from the pen on the baseline
    int bottom = 0;
    int width = 0; // 0 for a letter without outline
    int height = 0;
    std::vector<std::uint8_t> pixels; // from the bottom row; 128 on the outline, more inside

    // `scale`: pixels for each of the outline's units. `spread`: how many pixels the distances reach to either side.
    static DistanceField Of(FT_Outline_& outline, float scale, int spread);
};

}
