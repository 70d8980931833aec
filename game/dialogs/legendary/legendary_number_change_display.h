#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// A cost: the amount that the player has, the part that an action takes, and the rest.
class LegendaryNumberChangeDisplay : public engine::Drawable
{
public:
    LegendaryNumberChangeDisplay();
    void Init(std::int32_t iconID, std::string_view from, std::string_view change, std::string_view to);
    void Layout(float width);
    float Height() const override;

private:
    std::array<Ref<engine::UniformScaledGraphic>, 2> icons;
    Ref<engine::Drawable> fromText;
    Ref<engine::Drawable> arrow;
    Ref<engine::Drawable> changeText;
    Ref<engine::Drawable> toText;
};

}
