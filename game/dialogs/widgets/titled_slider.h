#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A slider with a title before it. Nothing in the game makes one yet.
class TitledSlider : public engine::Drawable
{
public:
    TitledSlider();
    void Init(std::string_view title, std::string_view font, std::int32_t value, std::int32_t min, std::int32_t max,
        std::string_view unit);
    void Init(std::string_view title, std::string_view font, std::int32_t index, std::vector<std::string> values,
        std::string_view unit);
    Callback<void(std::int32_t)> OnChange; // set before Init
    void Layout(std::int32_t width, std::int32_t height, std::int32_t sliderWidth = -1); // −1: the whole width
    void SetTitleText(std::string_view to);
    void SetTitleFont(std::string_view to);
    void SetTitleTint(const Color& to) { title->SetTint(to); }
    Slider& GetSlider() const { return *slider; }

private:
    Ref<engine::Drawable> title;
    Ref<Slider> slider;
};

}
