/*
 * Projects world points to screen pixels by perspective, with sizes shrinking in proportion to the
 * distance along the view direction.
 */
#include "engine/display/world_camera.h"

#include <numbers>

namespace engine
{

float WorldCamera::PixelsPerUnit(float distance, float screenHeight) const
{
    // Dividing by 360 halves the angle and converts it to radians. At 60 degrees, distance 10 and
    // height 1080, a unit is about 93.5 pixels.
    return screenHeight / 2 / (std::tan(FieldOfView * std::numbers::pi_v<float> / 360) * distance);
}

base::Vector2 WorldCamera::Project(base::Vector3 point, float screenHeight) const
{
    // Up must not be parallel to Forward, or the cross product has no direction.
    const base::Vector3 right = Cross(Up, Forward).Normalized(), up = Cross(Forward, right).Normalized();
    const base::Vector3 way = point - Position;
    return base::Vector2{Dot(way, right), Dot(way, up)} * PixelsPerUnit(DistanceTo(point), screenHeight);
}

}
