/*
 * Draws a progress bar in layers: the background, the filled part, the border and a centred text.
 * Each is added after the one it must cover.
 */
#include "game/dialogs/features/dynamic_layout_element_progress_bar.h"

#include "engine/ui/kit.h"
#include "game/defs/features/layout_def.h"

namespace game
{

void DynamicLayoutElementProgressBar::Init(LayoutElementData& element)
{
    DynamicLayoutElement::Init(element);
    const base::Rect area{0, 0, float(std::max(0, element.Width)), float(std::max(0, element.Height))};
    const auto addFrame = [&](std::int32_t id, std::string_view name, const base::Rect& cuts) {
        const auto frame = New<engine::Drawable>();
        LoadGraphic(*frame, id, name);
        frame->SetNineRect(cuts);
        frame->SetWidth(area.width);
        frame->SetHeight(area.height);
        addChild(frame);
    };
    addFrame(element.BackgroundGraphicID, element.BackgroundGraphicName, CenterNineRect);
    // The share goes from 0 to 1, so 50 would count as full. It is cut to a whole width: 0.336 of
    // 200 is 67.2 and gives 67.
    const float filled = std::trunc(std::clamp(element.Percent, 0.0f, 1.0f) * area.width);
    engine::AddBox(*this, {0, 0, filled, area.height}, element.GetColor());
    addFrame(element.BorderGraphicID, element.BorderGraphicName, CenterBottomNineRect);
    const auto text = engine::AddLabel(
        *this, element.Text, FontName(), {.width = area.width, .align = "center", .color = element.FontColor});
    // In a bar 40 high, a text of 18 starts at 11.
    text->SetY((area.height - text->TextHeight()) / 2);
}

}
