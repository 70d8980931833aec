#pragma once

#include "base/color.h"

namespace engine::ColorExt
{

// Of each channel the smaller one.
constexpr base::Color Min(const base::Color& a, const base::Color& b)
{
    return {std::min(a.r, b.r), std::min(a.g, b.g), std::min(a.b, b.b), std::min(a.a, b.a)};
}

// From a to b: slowly at first.
constexpr base::Color InterpolateCubicEaseIn(const base::Color& a, const base::Color& b, float x)
{
    return Lerp(a, b, x * x * x);
}

}
