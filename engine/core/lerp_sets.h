/*
 * Supplies the interpolation between two keyframe values for floats, vectors and colours. In each
 * formula t = 0 gives a and t = 1 gives b. Nothing here clamps t, so values outside that range
 * extrapolate.
 */
#pragma once

#include "base/color.h"
#include "base/vector.h"
#include "engine/foundation/lerp_set.h"

namespace engine
{

class FloatLerpSet : public LerpSet<float>
{
protected:
    // From 10 to 20 at t = 0.25 this is 5 + 7.5 = 12.5.
    float Lerp(const float& a, const float& b, float t) const override { return b * t + (1 - t) * a; }
};

class Vector2LerpSet : public LerpSet<base::Vector2>
{
protected:
    base::Vector2 Lerp(const base::Vector2& a, const base::Vector2& b, float t) const override
    {
        return a + (b - a) * t;
    }
};

class Vector3LerpSet : public LerpSet<base::Vector3>
{
public:
    static base::Vector3 V3Lerp(base::Vector3 a, base::Vector3 b, float t) { return a + (b - a) * t; }

protected:
    base::Vector3 Lerp(const base::Vector3& a, const base::Vector3& b, float t) const override
    {
        return V3Lerp(a, b, t);
    }
};

// Colours between keyframes are opaque.
class ColorLerpSet : public LerpSet<base::Color>
{
public:
    ColorLerpSet() { DefaultValue = base::Color::Clear; }

protected:
    base::Color Lerp(const base::Color& a, const base::Color& b, float t) const override
    {
        // The alpha of both keyframes is ignored, so this can't fade a colour out.
        return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, 1};
    }
};

}
