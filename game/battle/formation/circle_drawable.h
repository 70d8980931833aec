#pragma once

#include "engine/display/outlined_shape_drawable.h"
#include "game/names.h"

namespace game
{

class CircleDrawable : public engine::OutlinedShapeDrawable
{
public:
    void CreateMesh(engine::Drawable&) override;
    std::vector<std::vector<int>> GetOutlineIndices() override;
    void Init(float radius, float thickness, std::int32_t sections);
    void Init(float radiusX, float radiusY, float thickness, std::int32_t sections);
    void Create(); // after Init
};

}
