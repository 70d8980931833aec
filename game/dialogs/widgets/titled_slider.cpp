/*
 * Puts a title label and a Slider side by side and passes titles, ranges and the change callback
 * on to them. Init hands everything over, then Layout places the two, and has to be called again
 * after a change of the title's text or font, since it measures the title.
 */
#include "game/dialogs/widgets/titled_slider.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/widgets/slider.h"

namespace game
{

namespace
{

bool OnConsole()
{
    return engine::IsConsole();
}

}

TitledSlider::TitledSlider() : title(engine::AddLabel(*this, "", "Verdana14")), slider(New<Slider>())
{
    addChild(slider);
    IsGamepadTraversible = true;
}

void TitledSlider::Init(std::string_view text, std::string_view font, std::int32_t value, std::int32_t min,
    std::int32_t max, std::string_view unit)
{
    title->SetText(text, font);
    // Has to come before the slider's Init, which already reports the first value through it.
    slider->OnChange = OnChange;
    slider->Init(value, min, max, unit, OnConsole());
}

void TitledSlider::Init(std::string_view text, std::string_view font, std::int32_t index,
    std::vector<std::string> values, std::string_view unit)
{
    title->SetText(text, font);
    slider->OnChange = OnChange;
    slider->Init(index, std::move(values), unit, OnConsole());
}

void TitledSlider::SetTitleText(std::string_view to)
{
    engine::ChangeText(*title, to);
}

void TitledSlider::SetTitleFont(std::string_view to)
{
    // The copy keeps the text intact while SetText replaces the label's own.
    title->SetText(std::string(title->Text()), to);
}

void TitledSlider::Layout(std::int32_t width, std::int32_t height, std::int32_t sliderWidth)
{
    if (sliderWidth < 0)
        sliderWidth = width;
    slider->Layout(sliderWidth, height);
    const float tallest = std::max(slider->Height(), title->Height());
    // On a console the slider ends at the right edge: width 300 with a slider of 200 puts it at
    // 100. Elsewhere it follows the title, so a title 80 wide puts it at 86.
    slider->SetPosition({OnConsole() ? float(width - sliderWidth) : title->TextWidth() + 6,
        std::floor((tallest - slider->Height()) / 2)});
    title->SetPosition({0, std::floor((tallest - title->TextHeight()) / 2)});
}

}
