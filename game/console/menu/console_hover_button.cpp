/*
 * Keeps two labels with the same words, one for each state, and shows one of them at a time, so
 * selecting an entry is just a change of visibility. Layout measures the selected label for both
 * states, which keeps width and height the same when the selection moves. A click on the region
 * and a press of A both end in OnClick. SetText has to run before the size means anything, as it
 * fills the labels and lays them out.
 */
#include "game/console/menu/console_hover_button.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float gap = 10, arrowShare = 0.8f; // of the text's height
const Color selectedColor = Color::FromHex(0xff5a48);

}

ConsoleHoverButton::ConsoleHoverButton()
    : text(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      selectedText(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true, .color = selectedColor})),
      leftArrow(engine::AddIcon(*this, "ConsoleSelectArrow", {1, 1})),
      rightArrow(engine::AddIcon(*this, "ConsoleSelectArrow", {1, 1})),
      region(engine::AddBox(*this, {}, Color::Clear))
{
    region->Events().MouseClick.Add(Bind<&ConsoleHoverButton::Clicked>(this));
    OnGamepadSelectionChanged(false);
}

void ConsoleHoverButton::SetText(
    std::string_view content, std::string_view unselectedFont, std::string_view selectedFont)
{
    SetName(std::string(content));
    text->SetText(content, unselectedFont, "left");
    selectedText->SetText(content, selectedFont, "left");
    Layout(1);
}

void ConsoleHoverButton::Layout(float scale)
{
    const Vector2 textSize{selectedText->TextWidth(), selectedText->TextHeight()};
    const float arrowSize = std::floor(textSize.y * arrowShare), left = arrowSize + gap * scale;
    // With a selected text of 200 x 40 at scale 1, the arrows are 32 wide, left is 42 and the size
    // becomes 284 x 40.
    size = {textSize.x + 2 * left, textSize.y};
    for (const auto& [arrow, x] : {std::pair(leftArrow, 0.f), std::pair(rightArrow, size.x - arrowSize)}) {
        static_cast<engine::UniformScaledGraphic&>(*arrow).SetSize(arrowSize, arrowSize, 8);
        arrow->SetPosition({x, (size.y - arrowSize) / 2});
    }
    rightArrow->SetScaleX(-1); // both arrows point at the text
    // The negative scale mirrors the arrow about its x, so x has to be the right edge: 284 in the
    // example above, to cover 252 to 284.
    rightArrow->SetX(size.x);
    selectedText->SetPosition({left, 0});
    text->SetPosition({left + (textSize.x - text->TextWidth()) / 2, (textSize.y - text->TextHeight()) / 2});
    region->Sprite().SetAsBox(std::int32_t(textSize.x) + 16, std::int32_t(textSize.y) + 8, Color::Clear);
    region->SetPosition({left - 8, -4});
}

bool ConsoleHoverButton::OnGamepadSelectionChanged(bool selected)
{
    text->SetVisible(!selected);
    for (const Ref<engine::Drawable>& part : {selectedText, leftArrow, rightArrow})
        part->SetVisible(selected);
    return true;
}

bool ConsoleHoverButton::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Holding A doesn't choose again, and without a callback the press is reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !OnClick
        || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    OnClick();
    return true;
}

}
