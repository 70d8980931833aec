/*
 * Draws a mode's name on a plate that is sized to fit it, with a gamepad button to its left or
 * right. Each change of text goes through InitText, which measures the new text and lays out the
 * plate again. Select and Deselect grey or restore the whole piece, while the gamepad's state
 * affects only the button.
 */
#include "game/hud/bottombar/bottom_bar_mode_top_piece.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr std::int32_t padding = 10, belowEdge = 8;
constexpr float buttonSize = 48;

}

BottomBarModeTopPiece::BottomBarModeTopPiece(
    OstvarsGameController* controller, std::string_view label, engine::GamepadButton select, bool buttonRight)
    : gamepad(controller),
      modeText(New<engine::DropShadowText>()),
      selectModeButton(engine::AddGraphic(*this,
          engine::GamepadUtils::GetGamepadButtonIconsGraphic(engine::GamepadManager::Instance().GetGamepadDevice()))),
      buttonRight(buttonRight)
{
    addChild(modeText);
    selectModeButton->gotoAndStop(engine::GamepadUtils::GetIconSequence(select));
    gamepad.OnChanged = Bind<&BottomBarModeTopPiece::GamepadChanged>(this);
    InitText(label, false);
}

void BottomBarModeTopPiece::InitText(std::string_view label, bool selected)
{
    modeText->SetText(label, selected ? "Zhavarr22" : "Zhavarr18");
    modeText->SetTint(selected ? Color(0, 1, 0) : Color::White);
    // The size comes from the text just set, as the selected font is another one and changes the
    // measure.
    Layout(std::int32_t(modeText->TextWidth()) + 2 * padding, std::int32_t(modeText->TextHeight()) + 2 * padding);
}

void BottomBarModeTopPiece::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    BottomBarTopPiece::Layout(toWidth, toHeight);
    width = toWidth;
    // A text 20 high makes a plate of 40, of which 32 count as above the bar.
    height = toHeight - belowEdge;
    modeText->SetPosition(
        {(float(toWidth) - modeText->TextWidth()) / 2, (float(toHeight) - modeText->TextHeight()) / 2});
    const Rect icon = selectModeButton->GetBoundsInParent();
    // Measured with its present scale, so repeated layouts don't shrink it further: an icon 96
    // high is halved, and the next time the factor is 1. The 1 in max prevents a division by zero.
    selectModeButton->SetScale(selectModeButton->Scale() * buttonSize / std::max(1.f, icon.height));
    const Rect fitted = selectModeButton->GetBoundsInParent();
    // Subtracting the measured corner places the visible edge, wherever the icon's origin lies.
    selectModeButton->SetPosition(selectModeButton->Position()
        + Vector2{buttonRight ? float(toWidth) : -buttonSize, (float(toHeight) - buttonSize) / 2}
        - Vector2{fitted.x, fitted.y});
}

void BottomBarModeTopPiece::Select()
{
    SetGreyscale(false);
    // Copied first, because SetText replaces the text that is being read.
    InitText(std::string(modeText->Text()), true);
}

void BottomBarModeTopPiece::Deselect()
{
    SetGreyscale(true);
    InitText(std::string(modeText->Text()), false);
}

void BottomBarModeTopPiece::SetEnabled(bool to)
{
    enabled = to;
    selectModeButton->SetGreyscale(!enabled);
    selectModeButton->SetAlpha(enabled ? 1 : 0.85f);
}

}
