#pragma once

#include "engine/display/outlined_shape_drawable.h"
#include "game/names.h"

namespace game
{

// An arrow with a broad foot. It points up until it is turned.
class ArrowDrawable : public engine::OutlinedShapeDrawable
{
public:
    ArrowDrawable() : OutlinedShapeDrawable("FormationAbilityArrow") { }
    void Init(float radius, float thickness, float arrowWidth);
    void DoArrowCalculations(Vector2 source, Vector2 target); // places and shapes it
    // The foot stands so far from the middle, turned by some degrees.
    void SetArrow(float length, float innerDistance, float angleOffset);

protected:
    void CreateMesh(engine::Drawable&) override;
    std::vector<std::vector<std::int32_t>> GetOutlineIndices() override;

private:
    float innerRadius = 0;
    float thickness = 0;
    float arrowWidth = 0;
    float length = 220;
    float innerDistance = 0;
    float angleOffset = 0;
};

}
