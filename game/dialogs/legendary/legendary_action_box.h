#pragma once

#include "engine/display/forward.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

class LegendaryNumberChangeDisplay;

// Something that the forge does: what it costs, or what the player lacks, and the button. On consoles it must be held.
class LegendaryActionBox : public engine::Drawable
{
public:
    LegendaryActionBox(std::int32_t iconGraphicID, std::string_view name, Callback<void()> action);
    struct Price {
        std::int32_t GraphicID = 0;
        std::string Name;
        Quad Owned;
        Quad Cost;
        Quad Required; // at least the cost
    };
    void Init(std::vector<Price> prices, std::string_view refusal = {}); // a refusal stands in place of the prices
    void Layout(float width);
    float Height() const override;
    engine::DrawableButton& Button() const { return *button; }

private:
    struct Row {
        Ref<LegendaryNumberChangeDisplay> change;
        Ref<engine::Drawable> lacking;
    };

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    std::array<Row, 2> rows;
    Ref<engine::Drawable> refusal;
    Ref<engine::DrawableButton> button;
};

}
