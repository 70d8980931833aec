/*
 * Helpers for the bounding boxes of nodes, which move a box through a matrix and join two boxes
 * into one.
 */
#pragma once

#include "base/matrix.h"
#include "base/rect.h"

namespace engine
{

// Bounding box of the transformed rectangle.
inline base::Rect Transformed(const base::Rect& rect, const base::Matrix& by)
{
    // All four corners are needed, as a rotation can make any of them the outermost: 2 by 1 turned
    // by 90 degrees becomes 1 by 2.
    const base::Vector3 corners[]{by.Apply({rect.x, rect.y, 0}), by.Apply({rect.Right(), rect.y, 0}),
        by.Apply({rect.x, rect.Bottom(), 0}), by.Apply({rect.Right(), rect.Bottom(), 0})};
    base::Vector2 least{corners[0].x, corners[0].y}, most = least;
    for (const base::Vector3& corner : corners) {
        least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
        most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

// Bounding box of both. Rectangles without width or height are ignored.
inline base::Rect Merged(const base::Rect& a, const base::Rect& b)
{
    // If both are empty, the result is a.
    if (b.width == 0 || b.height == 0)
        return a;
    return a.width == 0 || a.height == 0 ? b : a.Around(b);
}

}
