/*
 * Lets several outlined shapes look like one. It holds them as children and orders them by layer
 * rather than by shape, so that no shape's border or glow covers a neighbour's fill.
 */
#include "engine/display/outlined_shaped_container_drawable.h"

#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

void OutlinedShapedContainerDrawable::AddComponent(OutlinedShapeDrawable* shape)
{
    if (std::find(components.begin(), components.end(), shape) != components.end())
        return;
    components.emplace_back(shape);
    addChild(shape);
    shape->GlowLayer().Sprite().SetNoOverwrite(true); // overlapping glows must not add up
}

void OutlinedShapedContainerDrawable::RemoveComponent(OutlinedShapeDrawable* shape)
{
    // Keeps the shape alive until the end, since the list and the parent both let go of it below.
    const base::Ref<OutlinedShapeDrawable> removed = shape;
    if (std::erase(components, shape) == 0)
        return;
    removeChild(shape);
    shape->GlowLayer().Sprite().SetNoOverwrite(false);
}

void OutlinedShapedContainerDrawable::RemoveAllComponents()
{
    while (!components.empty())
        RemoveComponent(components.front());
}

std::int32_t OutlinedShapedContainerDrawable::AssignChildOrder(std::int32_t start)
{
    std::int32_t next = start;
    for (const auto layer :
        {&OutlinedShapeDrawable::GlowLayer, &OutlinedShapeDrawable::BorderLayer, &OutlinedShapeDrawable::ColorLayer}) {
        std::int32_t end = next;
        // All shapes start a layer at the same number, and numbers fall: if glows started at 0 end
        // at -1 and -2, the borders start at -2.
        for (const base::Ref<OutlinedShapeDrawable>& shape : components)
            end = std::min(end, ((*shape).*layer)().AssignOrder(next));
        next = end;
    }
    return next;
}

}
