#pragma once

#include "engine/display/outlined_shape_drawable.h"

namespace engine
{

// Holds several outlined shapes, which look like one: all glows are behind all rims, and those behind all fills.
class OutlinedShapedContainerDrawable : public Drawable
{
public:
    void AddComponent(OutlinedShapeDrawable* shape);
    void RemoveComponent(OutlinedShapeDrawable* shape);
    void RemoveAllComponents();

    std::int32_t AssignChildOrder(std::int32_t start) override;

private:
    std::vector<base::Ref<OutlinedShapeDrawable>> components;
};

}
