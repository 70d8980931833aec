#pragma once

#include "engine/display/node/display_tree.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class TitledSlider : public engine::Drawable
{
public:
    void Init(std::string_view title, std::string_view font, std::int32_t value, std::int32_t min, std::int32_t max,
        std::string_view unit);
    void Init(std::string_view title, std::string_view font, std::int32_t index, std::vector<std::string> values,
        std::string_view unit);
    Callback<void(std::int32_t)> OnChange; // set before Init
    void Layout(std::int32_t width, std::int32_t height, std::int32_t sliderWidth = -1);
    void SetTitleText(std::string_view);
    void SetTitleFont(std::string_view);
    void SetTitleTint(const Color&);
    Slider& GetSlider();
};

}
