#pragma once

#include "base/color.h"

namespace engine::ColorExt
{

// The minimum of each channel.
constexpr base::Color Min(const base::Color& a, const base::Color& b)
{
    return {std::min(a.r, b.r), std::min(a.g, b.g), std::min(a.b, b.b), std::min(a.a, b.a)};
}

// From a to b, starting slowly.
constexpr base::Color InterpolateCubicEaseIn(const base::Color& a, const base::Color& b, float x)
{
    return Lerp(a, b, x * x * x);
}

}
