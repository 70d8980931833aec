#include "engine/ui/gamepad/kept_presses.h"

#include "engine/ui/gamepad/gamepad_button.h"

namespace engine
{

namespace
{

constexpr float reactionTime = 0.3f; // nobody presses sooner because of what he sees
constexpr float longestWait = 1;
// They neither buy nor confirm. None stands for a push of a stick.
constexpr std::array harmlessButtons{GamepadButton::None, GamepadButton::B, GamepadButton::LeftBump,
    GamepadButton::RightBump, GamepadButton::Select, GamepadButton::Start};

}

// --- Which buttons are kept

void KeptPresses::Opens(IGamepadElementOwner& dialog, bool byPlayer)
{
    if (byPlayer)
        opened = &dialog;
    else
        untilSeen.Start(reactionTime, nullptr, Repeat::Once, FrameTime::Real);
}

bool KeptPresses::IsKept(GamepadButton button) const
{
    if (button == GamepadButton::B && untilSeen.TimeLeft() > 0)
        return false; // it wasn't meant to close that dialog
    const bool isKnown = owner && (owner == opened || GoesBack);
    return isKnown || std::ranges::find(harmlessButtons, button) != harmlessButtons.end();
}

// --- While a dialog moves

void KeptPresses::SetOwner(IGamepadElementOwner* to)
{
    if (owner != to)
        presses.clear();
    owner = to;
}

void KeptPresses::WaitFor(IGamepadElementOwner* next)
{
    SetOwner(next);
    given.reset();
    released = GamepadButton::None; // the next owner didn't hear of the press
}

void KeptPresses::Add(const Press& press)
{
    if (!IsGiving() && !IsKept(press.button))
        return;
    if (presses.empty()) // they also end where nobody asks for them, as during a catch-up
        untilForgotten.Start(longestWait, Bind<&KeptPresses::Forget>(this), Repeat::Once, FrameTime::Real);
    presses.push_back(press);
}

// --- In a poll

bool KeptPresses::Begin(IGamepadElementOwner* active)
{
    opened = nullptr;
    SetOwner(active);
    given.reset(); // the last poll may have ended early
    if (!presses.empty() || released != GamepadButton::None)
        given = GamepadButton::None;
    return IsGiving();
}

KeptPresses::Press KeptPresses::GiveNext()
{
    if (presses.empty() || released != GamepadButton::None)
        return {};
    const Press next = presses.front();
    presses.erase(presses.begin());
    given = next.button;
    return next;
}

void KeptPresses::End()
{
    released = given.value_or(GamepadButton::None);
    given.reset();
}

bool KeptPresses::Contains(GamepadButton button) const
{
    return std::ranges::find(presses, button, &Press::button) != presses.end();
}

}
