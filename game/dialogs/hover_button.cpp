/*
 * Implements a text button with a frame and a brighter color while it is selected. An invisible
 * region takes the pointer events, and both pointer and gamepad go through ShowLit, so they share
 * one lit state and the latest event wins. The owner has to call Layout to give region and frame
 * their size.
 */
#include "game/dialogs/hover_button.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

const Color resting = Color::FromHex(0xfff3d2), lit = Color::FromHex(0xffd24a);

}

HoverButton::HoverButton(std::string_view text, std::string_view font, Callback<void()> onClick)
    : OnClick(std::move(onClick)),
      region(engine::AddBox(*this, {}, Color::Clear)),
      frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      label(engine::AddLabel(*this, text, font, {.outlined = true, .color = resting}))
{
    SetName(std::string(text));
    region->Events().MouseEnter.Add(Bind<&HoverButton::Light>(this));
    region->Events().MouseExit.Add(Bind<&HoverButton::Unlight>(this));
    region->Events().MouseClick.Add(Bind<&HoverButton::Clicked>(this));
    // The frame covers the region once it is visible; without the mouse it can't take the pointer
    // away from it.
    frame->SetMouseEnabled(false);
    frame->SetVisible(false);
}

void HoverButton::Layout(Vector2 size)
{
    region->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Clear);
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    // Centers the label from its measured size: 120 by 18 in a button of 200 by 40 lands at (40,
    // 11).
    label->SetPosition({(size.x - label->TextWidth()) / 2, (size.y - label->TextHeight()) / 2});
}

void HoverButton::ShowLit(bool on)
{
    frame->SetVisible(on);
    label->SetTint(on ? lit : resting);
}

bool HoverButton::OnGamepadSelectionChanged(bool selected)
{
    ShowLit(selected);
    return true;
}

bool HoverButton::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Without a callback the press is reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !OnClick)
        return false;
    OnClick();
    return true;
}

}
