#pragma once

#include "base/object.h"
#include "base/vector.h"

namespace engine
{

// A viewpoint in a 3D world, for things shown on the flat screen. z points away from the viewer, y up. Owned by the
// code that shows that world. Nothing in the game makes one yet.
class WorldCamera : public base::Object
{
public:
    base::Vector3 Position;
    base::Vector3 Forward{0, 0, 1};
    base::Vector3 Up{0, 1, 0};
    float FieldOfView = 60; // vertical, in degrees

    float DistanceTo(base::Vector3 point) const { return Dot(point - Position, Forward.Normalized()); }
    // Size of a unit at this distance, on a screen of this height in pixels.
    float PixelsPerUnit(float distance, float screenHeight) const;
    // Position relative to the middle of the screen in pixels, y up.
    base::Vector2 Project(base::Vector3 point, float screenHeight) const;
};

}
