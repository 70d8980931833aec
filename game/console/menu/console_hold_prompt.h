#pragma once

#include "base/subscriptions.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/names.h"

namespace engine
{
class ButtonPressCircle;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// Tells of something that can't be undone: its button has to be held for a second. A ring round the icon fills
// meanwhile.
class ConsoleHoldPrompt : public engine::ConsoleButton
{
public:
    ConsoleHoldPrompt(engine::GamepadButton button, std::string_view text, std::string_view font);
    Callback<void()> OnHeld;
    void Press(engine::GamepadButtonMode mode); // what its button does; one that is held already doesn't count
    void Stop(); // also when it is hidden

private:
    const Ref<engine::ButtonPressCircle> circle;
    base::Subscriptions listen; // while it fills: after a change of focus somebody else hears of the release
};

}
