/*
 * Shows a clickable box that fits its text, with an arrow under it. Init sets the text before it
 * calls Layout, because the layout measures the text to find the size.
 */
#include "engine/ui/widgets/star_box_indicator.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"

namespace engine
{

StarBoxIndicator::StarBoxIndicator()
    : background(AddPanel(*this, "UIStarBox")),
      arrow(AddGraphic(*this, "UI_Tooltip_Arrow")),
      text(AddLabel(*this, "", "Zhavarr12", {.color = Color::FromHex(0xffeb04)}))
{
    background->SetNineRect({0.4f, 0.75f, 0.6f, 0.79f});
    background->Events().MouseClick.Add(Bind<&StarBoxIndicator::Clicked>(this));
    arrow->SetScaleY(-1);
}

void StarBoxIndicator::Init(std::string_view words, Callback<void()> onClick, std::optional<std::int32_t> width,
    std::optional<std::int32_t> height)
{
    OnClick = std::move(onClick);
    SetIndicatorText(words);
    Layout(width.value_or(95), height.value_or(49));
}

// The box keeps its size here, so a longer text needs a call of Layout afterwards.
void StarBoxIndicator::SetIndicatorText(std::string_view words)
{
    ChangeText(*text, words);
}

void StarBoxIndicator::Layout(std::int32_t width, std::int32_t height)
{
    // A text 80 wide in a box asked to be 95 wide makes it 80 + 40 = 120 wide.
    const Vector2 size{std::max(float(width), text->TextWidth() + 40), std::max(float(height), text->TextHeight() + 5)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    Arrangement(text).PlaceInMiddleOf({0, 0, size.x, size.y});
    arrow->SetPosition({(size.x - arrow->Width()) / 2 + 10, size.y + 4});
}

}
