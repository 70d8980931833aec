/*
 * Builds an arrow as one mesh of 13 corners, eight for the foot and five for the shaft's end and
 * head. Init sets the fixed sizes and makes the first mesh; DoArrowCalculations then places and
 * turns the arrow and lets SetArrow rebuild it when a measure changed.
 */
#include "game/battle/formation/arrow_drawable.h"

#include <numbers>

namespace game
{

void ArrowDrawable::Init(float radius, float newThickness, float newArrowWidth)
{
    innerRadius = radius - 2.8f;
    thickness = newThickness;
    arrowWidth = newArrowWidth;
    Create();
}

void ArrowDrawable::CreateMesh(engine::Drawable& into)
{
    // The ankle is halfway between foot and shaft, so the sides run straight: radius 32.8 and
    // thickness 4 give foot 9.8, half 2 and ankle 5.9.
    const float foot = innerRadius / 30 * 9.8f;
    const float ankle = foot * 0.5f + thickness * 0.25f;
    const float half = thickness / 2;
    const float angle = angleOffset / 180 * std::numbers::pi_v<float>;
    const float head = innerRadius + length - 16.8f;
    const Vector2 base[] = {
        {-foot, 0}, {-1.4f, 1.4f}, {1.4f, 1.4f}, {foot, 0}, {-ankle, 4.9f}, {ankle, 4.9f}, {-half, 9.8f}, {half, 9.8f}};
    const Vector2 end[]
        = {{-arrowWidth / 2, head}, {-half, head}, {half, head}, {arrowWidth / 2, head}, {0, innerRadius + length}};
    constexpr std::int32_t triangles[][3] = {{0, 1, 4}, {1, 5, 4}, {1, 2, 5}, {2, 3, 5}, {4, 7, 6}, {4, 5, 7},
        {6, 10, 9}, {6, 7, 10}, {8, 9, 12}, {9, 10, 12}, {10, 11, 12}};

    into.StartCustomMesh(std::size(base) + std::size(end), std::size(triangles));
    // Turning comes before the shift, so the foot turns about its own middle and the tip stays
    // where it is.
    for (const Vector2 corner : base)
        into.Vertex({corner.x * std::cos(angle) - corner.y * std::sin(angle),
            corner.x * std::sin(angle) + corner.y * std::cos(angle) + innerDistance});
    for (const Vector2 corner : end)
        into.Vertex(corner);
    for (const auto& [first, second, third] : triangles)
        into.Triangle(first, second, third);
    into.DoneCustomMesh();
}

std::vector<std::vector<std::int32_t>> ArrowDrawable::GetOutlineIndices()
{
    // Walks once round the edge through all 13 corners, so it must change together with the corner
    // order in CreateMesh.
    return {{0, 1, 2, 3, 5, 7, 10, 11, 12, 8, 9, 6, 4}};
}

void ArrowDrawable::SetArrow(float newLength, float newInnerDistance, float newAngleOffset)
{
    // Before Init there is no mesh and new values are dropped, not kept.
    if (!HasMesh() || (newLength == length && newInnerDistance == innerDistance && newAngleOffset == angleOffset))
        return;
    length = newLength;
    innerDistance = newInnerDistance;
    angleOffset = newAngleOffset;
    Create();
}

void ArrowDrawable::DoArrowCalculations(Vector2 source, Vector2 target)
{
    const Vector2 way = target - source;
    SetPosition(source);
    SetArrow(way.Length() - 17, 38, 0);
    // Way (0, -100) gives -90 + 90 = 0, the unturned arrow; way (100, 0) gives 180 + 90 = 270.
    SetRotation(std::atan2(way.y, -way.x) / std::numbers::pi_v<float> * 180 + 90);
}

}
