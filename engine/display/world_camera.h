#pragma once

#include "base/object.h"
#include "base/vector.h"

namespace engine
{

// Where someone stands in a world with depth, for what the flat screen shows of it. z points away, y up. It
// belongs to whoever shows that world, and serves all that is attached there.
class WorldCamera : public base::Object
{
public:
    base::Vector3 Position;
    base::Vector3 Forward{0, 0, 1};
    base::Vector3 Up{0, 1, 0};
    float FieldOfView = 60; // from top to bottom, in degrees

    float DistanceTo(base::Vector3 point) const { return Dot(point - Position, Forward.Normalized()); }
    // How large a unit looks on a screen of so many pixels in height.
    float PixelsPerUnit(float distance, float screenHeight) const;
    // From the middle of the screen, in pixels; y points up.
    base::Vector2 Project(base::Vector3 point, float screenHeight) const;
};

}
