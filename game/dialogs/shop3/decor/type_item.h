#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// An icon on a disc, which grows to the right until it shows how many there are.
class TypeItem : public engine::Drawable
{
public:
    TypeItem();
    void Init(std::string_view graphic, std::int32_t count);
    void Layout(float size, float scale);
    void HoverPercent(float part); // 0 … 1
    void Clear();

private:
    Ref<engine::Drawable> disc;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::ScalingText> number; // for more than one
    float size = 0;
    float openWidth = 0;
};

}
