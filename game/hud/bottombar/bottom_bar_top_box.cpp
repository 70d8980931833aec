/*
 * Shows a mode's button with its name, and next to it a trigger button with a text that depends on
 * whether the mode is selected. Layout stores the size, and Arrange derives all positions from it,
 * mirrored for the right side. SetSelected arranges again because the trigger's text changes,
 * while SetEnabled changes only the colours.
 */
#include "game/hud/bottombar/bottom_bar_top_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/gamepad/console_button.h"

namespace game
{

namespace
{

constexpr float designWidth = 355, margin = 90, gap = 50, triggerTextWidth = 120;
constexpr float unselectable = 0.25f, inactive = 0.85f;

Ref<engine::ConsoleButton> MakeButton(engine::GamepadButton button)
{
    const auto made = New<engine::ConsoleButton>();
    made->Init(engine::ConsoleButtonData(button));
    made->Layout();
    return made;
}

void Grey(engine::Drawable& node, bool grey, float alpha)
{
    node.SetGreyscale(grey);
    node.SetAlpha(alpha);
}

}

// Nothing has a place until Layout gives the size.
BottomBarTopBox::BottomBarTopBox(OstvarsGameController* controller, Side side, engine::GamepadButton mode,
    std::string_view modeName, engine::GamepadButton trigger)
    : side(side),
      gamepad(controller),
      modeName(modeName),
      modeButton(MakeButton(mode)),
      modeText(New<engine::DropShadowText>()),
      triggerButton(MakeButton(trigger)),
      triggerText(New<engine::DropShadowText>())
{
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{modeButton, modeText, triggerButton, triggerText})
        addChild(part);
    gamepad.OnChanged = Bind<&BottomBarTopBox::GamepadChanged>(this);
}

void BottomBarTopBox::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    Arrange();
}

// The mode's name stands below its button, the trigger's beside it.
void BottomBarTopBox::Arrange()
{
    const bool right = side == Side::Right;
    // At a width of 355 the scale is 1, space is 50 and edge is 90 + 50 = 140; at 710 all of them
    // double.
    const float scale = size.x / designWidth, space = std::trunc(scale * gap),
                edge = std::trunc(scale * margin) + space;
    modeButton->SetScale(scale);
    triggerButton->SetScale(scale);
    // Comes after the button is scaled, since the name gets half the height that the button
    // leaves: 60 if the box is 200 high and the button 80.
    modeText->SetText(modeName, {}, (size.y - modeButton->Height()) / 2, engine::Utils::GetFontList("Zhavarr36"));
    const float width = modeButton->Width();
    modeButton->SetPosition(
        {right ? size.x - edge - width : edge, (size.y - (modeButton->Height() + modeText->TextHeight())) / 2});
    modeText->SetPosition(
        {modeButton->X() + (width - modeText->TextWidth()) / 2, modeButton->Y() + modeButton->Height()});

    const float triggerWidth = triggerButton->Width();
    // In a box 355 wide with buttons of 60, the mode's button is at 140 on the left side and the
    // trigger at 140 + 60 + 50 = 250. On the right side they are at 155 and 45.
    triggerButton->SetPosition({right ? modeButton->X() - space - triggerWidth : modeButton->X() + width + space,
        (size.y - triggerButton->Height()) / 2});
    triggerText->SetTextAreaWidth(scale * triggerTextWidth);
    // Takes the font that was found for the mode's name, so both texts match; the name must
    // therefore be set first.
    triggerText->SetText(TriggerName(selected), modeText->Font());
    triggerText->SetPosition({right ? triggerButton->X() - triggerText->TextWidth() : triggerButton->X() + triggerWidth,
        triggerButton->Y() + (triggerButton->Height() - triggerText->TextHeight()) / 2});
}

void BottomBarTopBox::SetSelected(bool to)
{
    selected = to;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{modeButton, modeText})
        Grey(*part, selected, selected ? unselectable : 1);
    Arrange();
}

// The selected tab can't be chosen, and looks so wherever the gamepad's focus is.
void BottomBarTopBox::SetEnabled(bool to)
{
    enabled = to;
    const float alpha = enabled ? 1 : inactive;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{triggerButton, triggerText})
        Grey(*part, !enabled, alpha);
    // Keeps the fainter look that SetSelected gave the mode's button and name.
    if (selected)
        return;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{modeButton, modeText})
        Grey(*part, !enabled, alpha);
}

}
