#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// A small box: an icon, a title and an amount.
class LegendaryNumberDisplay : public engine::Drawable
{
public:
    LegendaryNumberDisplay();
    std::string Font = "Zhavarr18"; // of both texts, before Init
    void Init(std::int32_t iconGraphicID, std::string_view title, std::string_view amount);
    void Layout(std::int32_t width, std::int32_t height);
    float TitleTextWidth() const;

private:
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> amount;
};

std::string LegendaryAmount(Quad amount); // "x1,250"

}
