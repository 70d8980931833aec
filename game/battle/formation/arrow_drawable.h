#pragma once

#include "engine/display/outlined_shape_drawable.h"
#include "game/names.h"

namespace game
{

class ArrowDrawable : public engine::OutlinedShapeDrawable
{
public:
    void CreateMesh(engine::Drawable&) override;
    std::vector<std::vector<int>> GetOutlineIndices() override;
    void Init(float radius, float thickness, float arrowWidth);
    void DoArrowCalculations(Vector2 source, Vector2 target); // places and shapes it
    void SetArrow(float length, float innerDistance, float angleOffset);
};

}
