/*
 * Fills a ring round a button's icon while the button is held, and hands OnHeld to the ring at the
 * press. A release or a change of focus resets it.
 */
#include "game/console/menu/console_hold_prompt.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/button_press_circle.h"
#include "engine/ui/gamepad/gamepad_manager.h"

namespace game
{

ConsoleHoldPrompt::ConsoleHoldPrompt(engine::GamepadButton button, std::string_view text, std::string_view font)
    : circle(New<engine::ButtonPressCircle>())
{
    Init(engine::ConsoleButtonData(button, base::Concat("$ ", text), font));
    // The icon is the text's first embed and exists only after Init; the ring takes its place and
    // size from it.
    const engine::UniformScaledGraphic& icon = *GetEmbed(0);
    circle->SetPosition(icon.Position() + icon.Size() / 2);
    circle->ShowRing(icon.Width());
    addChildAt(circle, 0);
}

void ConsoleHoldPrompt::Press(engine::GamepadButtonMode mode)
{
    if (mode == engine::GamepadButtonMode::Up)
        Stop();
    if (mode != engine::GamepadButtonMode::Down || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return;
    Stop(); // the last time may have come to nothing
    listen(engine::GamepadManager::Instance().EventDispatcher.ChangeFocus, Bind<&ConsoleHoldPrompt::Stop>(this));
    circle->Start(GetEmbed(0)->Width(), OnHeld);
}

void ConsoleHoldPrompt::Stop()
{
    // Drops the focus subscription too, so each press starts with a single one.
    listen.Clear();
    circle->Reset();
}

}
