/*
 * Keeps the measures of a ring until a mesh is built from them; a single radius is used for both
 * directions.
 */
#pragma once

#include "engine/display/outlined_shape_drawable.h"
#include "game/names.h"

namespace game
{

// A ring, perhaps a flat one.
class CircleDrawable : public engine::OutlinedShapeDrawable
{
public:
    CircleDrawable() : OutlinedShapeDrawable("FormationAbilityCircle") { }
    // Call Create afterwards.
    void Init(float radius, float thickness, std::int32_t sections) { Init(radius, radius, thickness, sections); }
    // Only stores the numbers, so an existing mesh keeps its shape until it is created again.
    void Init(float radiusX, float radiusY, float thickness, std::int32_t sections);

protected:
    void CreateMesh(engine::Drawable&) override;
    std::vector<std::vector<std::int32_t>> GetOutlineIndices() override;

private:
    Vector2 radius;
    float thickness = 0;
    std::int32_t sections = 0;
};

}
