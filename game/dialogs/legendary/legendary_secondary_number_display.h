#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace game
{

// An icon, a title and an amount below it, without a box: what something costs, or how long it takes.
class LegendarySecondaryNumberDisplay : public engine::Drawable
{
public:
    LegendarySecondaryNumberDisplay();
    void Init(std::int32_t iconGraphicID, std::string_view title, std::string_view amount);
    void InitTime(std::int32_t iconGraphicID, std::string_view title, float secondsLeft); // hidden when they are over
    float Width() const override;
    float Height() const override;

private:
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> amount;
    CountdownText countdown;
};

}
