/*
 * Gives the same section count to the drawing of the ring and to its outline, so that the
 * outline's indices fit the corners of the mesh.
 */
#include "game/battle/formation/circle_drawable.h"

#include "engine/display/shape_drawer.h"

namespace game
{

void CircleDrawable::Init(float radiusX, float radiusY, float newThickness, std::int32_t newSections)
{
    radius = {radiusX, radiusY};
    thickness = newThickness;
    sections = newSections;
}

void CircleDrawable::CreateMesh(engine::Drawable& into)
{
    engine::ShapeDrawer::DrawCircle(into, radius.x, radius.y, thickness, sections);
}

std::vector<std::vector<std::int32_t>> CircleDrawable::GetOutlineIndices()
{
    return engine::ShapeDrawer::GetOutlineIndices(sections);
}

}
