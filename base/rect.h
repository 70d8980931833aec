/*
 * Describes an upright rectangle by its smallest corner and its size, and derives edges, center
 * and relations from these on each call. The edges at the smaller coordinates belong to it, those
 * at the larger ones don't.
 */
#pragma once

#include "base/vector.h"

namespace base
{

// x and y are the smallest coordinates, whether y points up or down.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Bottom() const { return y + height; }
    constexpr Vector2 Position() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Bottom(); }
    constexpr bool Overlaps(const Rect& o) const
    {
        // Strict comparisons, so rectangles that merely touch don't overlap: x from 0 to 10 and x
        // from 10 to 20.
        return o.x < Right() && x < o.Right() && o.y < Bottom() && y < o.Bottom();
    }
    // The smallest rectangle that contains both.
    constexpr Rect Around(const Rect& o) const
    {
        // A rectangle without size still counts by its position and can stretch the result.
        const float left = std::min(x, o.x), top = std::min(y, o.y);
        return {left, top, std::max(Right(), o.Right()) - left, std::max(Bottom(), o.Bottom()) - top};
    }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

}
