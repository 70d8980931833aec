#pragma once

#include "engine/display/outlined_shape_drawable.h"

namespace engine
{

// Combines outlined shapes into one: all glows are drawn behind all rims, all rims behind all fills.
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
