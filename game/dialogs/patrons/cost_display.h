#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Prices side by side, each with a tick or a cross for whether it can be paid.
class CostDisplay : public engine::Drawable
{
public:
    void Init(std::span<const Cost> costs);
    void Layout(std::int32_t width, std::int32_t height);

private:
    struct Item {
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> text;
        Ref<engine::UniformScaledGraphic> mark;
    };

    std::vector<Item> items;
};

}
