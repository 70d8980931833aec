/*
 * Keeps one flag for each side and draws the pipes from them by tint and alpha. Mouse presses and
 * pushes of the stick both end in ToggleSelectPipe, which flips a flag and tells the listener
 * through OnLayoutChange. For the stick it enters itself as an owner with the gamepad manager and
 * takes itself out again in LeaveStick; the frame is visible between the two.
 */
#include "game/dialogs/automation/tikkor_piece_builder.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Vector2 middle{TikkorPieceBuilder::FixedSize / 2, TikkorPieceBuilder::FixedSize / 2};
constexpr float off = 0.1f;
constexpr Color pointedGreen{0, 1, 0, 1};

}

TikkorPieceBuilder::TikkorPieceBuilder()
{
    engine::AddGraphic(*this, "TikkorAuto_Tile_Empty", middle);
    frame = engine::AddGraphic(*this, "TikkorAuto_Tile_Target");
    // The frame lies over the tile and must not catch the pointer.
    frame->SetMouseEnabled(false);
    frame->SetVisible(false);
    for (std::size_t side = 0; side < pipes.size(); ++side) {
        pipes[side] = engine::AddGraphic(*this, "TikkorAuto_Pipe_QuarterNoFlow", middle);
        // The pipe is drawn pointing up: 90 turns it left for side 0, then come 0 for up, -90 for
        // right and -180 for down. The cap is its child and turns with it.
        pipes[side]->SetRotation(90 - 90 * float(side));
        engine::AddGraphic(*pipes[side], "TikkorAuto_Cap", {0, -29})->SetMouseEnabled(false);
        engine::DrawableEventDispatcher& pointer = pipes[side]->Events();
        pointer.MouseDown.Add(Bind<&TikkorPieceBuilder::PipePressed>(this));
        pointer.MouseEnter.Add(Bind<&TikkorPieceBuilder::PipeEntered>(this));
        pointer.MouseExit.Add(Bind<&TikkorPieceBuilder::PipeLeft>(this));
    }
    engine::AddGraphic(*this, "TikkorAuto_BuffCircle", middle)->SetMouseEnabled(false);
}

void TikkorPieceBuilder::Init()
{
    // The listener is not told of this reset; whoever calls Init has to read the new state itself.
    selected = {true, true, true, true};
    for (std::size_t side = 0; side < pipes.size(); ++side)
        ShowPipe(side, false);
}

void TikkorPieceBuilder::ShowPipe(std::size_t side, bool pointedAt)
{
    pipes[side]->SetTint(pointedAt ? pointedGreen : Color::White);
    // A pipe that is off becomes fully visible under the pointer, so that one sees what a press
    // would switch on.
    pipes[side]->SetAlpha(selected[side] || pointedAt ? 1 : off);
}

void TikkorPieceBuilder::ToggleSelectPipe(std::size_t side)
{
    selected[side] = !selected[side];
    // ShowPipe would keep the pipe opaque under the pointer and hide that it was switched off, so
    // only the alpha is set here.
    pipes[side]->SetAlpha(selected[side] ? 1 : off); // green as long as the pointer is there
    OnLayoutChange();
}

std::size_t TikkorPieceBuilder::SideOf(const Drawable& pipe) const
{
    // A drawable that is not one of the pipes would give 4, past the end of the flags. The
    // handlers are bound to the pipes alone.
    return std::size_t(std::ranges::find(pipes, &pipe, &Ref<Drawable>::Get) - pipes.begin());
}

void TikkorPieceBuilder::PipePressed(Drawable& pipe)
{
    ToggleSelectPipe(SideOf(pipe));
}

void TikkorPieceBuilder::PipeEntered(Drawable& pipe)
{
    ShowPipe(SideOf(pipe), true);
}

void TikkorPieceBuilder::PipeLeft(Drawable& pipe)
{
    ShowPipe(SideOf(pipe), false);
}

// --- Gamepad

bool TikkorPieceBuilder::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    frame->SetVisible(true);
    engine::GamepadManager::Instance().PushOwner(*this);
    return true;
}

bool TikkorPieceBuilder::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down)
        LeaveStick();
    // While it owns the stick every button is answered as handled, though only B does something.
    return true;
}

void TikkorPieceBuilder::LeaveStick()
{
    frame->SetVisible(false);
    engine::GamepadManager::Instance().RemoveOwner(*this);
}

bool TikkorPieceBuilder::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return true;
    // The numbers must agree with the turns in the constructor, or the stick would switch another
    // pipe than the one it points at.
    switch (engine::GamepadUtils::GetDirectionFromVector(stick)) {
    case engine::AxisDirection::Left:
        ToggleSelectPipe(0);
        break;
    case engine::AxisDirection::Up:
        ToggleSelectPipe(1);
        break;
    case engine::AxisDirection::Right:
        ToggleSelectPipe(2);
        break;
    case engine::AxisDirection::Down:
        ToggleSelectPipe(3);
        break;
    case engine::AxisDirection::None:
        break;
    }
    return true;
}

}
