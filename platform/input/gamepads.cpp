/*
 * Translates SDL's gamepad events into input events of the game. Open and Handle pass connected
 * devices to Add, which keeps one Pad for each opened handle in `pads`; Remove and Close release
 * them. Axis and D-pad events end in Move, which merges all gamepads into one value per axis,
 * while the other buttons become key events. The kind of the first gamepad decides how buttons are
 * numbered for all of them until Close.
 */
#include "platform/input/gamepads.h"

#include "platform/input/input.h"

#include <SDL.h>

namespace platform
{

namespace
{

using Kind = InputEvent::Kind;

// One opened gamepad with its last known state. `held` is indexed by SDL's button numbers.
struct Pad {
    SDL_GameController* handle;
    std::array<bool, SDL_CONTROLLER_BUTTON_MAX> held{}; // only of the D-pad
    std::array<float, 8> axes{}; // by PadAxis
};
// Holds the pads by value, so a pointer from Find is valid only until the next Add or Remove.
std::vector<Pad> pads;
// Kind of the first gamepad of this run. The game asks for it once, so later ones are named and numbered like it.
std::optional<bool> countsAsPlayStation;

Pad* Find(SDL_JoystickID which)
{
    const SDL_GameController* const handle = SDL_GameControllerFromInstanceID(which);
    const auto found = std::ranges::find(pads, handle, &Pad::handle);
    // SDL gives null for an unknown number. No pad has a null handle, as Add turns those away, so
    // the result is null as well.
    return found == pads.end() ? nullptr : &*found;
}

bool IsPlayStation(SDL_GameController* pad)
{
    const SDL_GameControllerType type = SDL_GameControllerGetType(pad);
    return type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
}

void TellNames()
{
    // Decided once and kept even if that gamepad is removed, so the numbering doesn't change
    // during play.
    if (!countsAsPlayStation && !pads.empty())
        countsAsPlayStation = IsPlayStation(pads[0].handle);
    // An empty optional doesn't equal true, so the second name also applies while the kind is
    // unknown.
    const std::string name = countsAsPlayStation == true ? "Wireless Controller" : "Controller (XBOX 360 For Windows)";
    // One entry for each gamepad; the list is empty after the last one is gone.
    Input::SetJoystickNames(std::vector(pads.size(), name));
}

void Add(int index)
{
    // For a gamepad that is open already, SDL returns the same handle and counts one more use. The
    // close below takes back just that use.
    SDL_GameController* pad = SDL_GameControllerOpen(index);
    if (!pad)
        return;
    // SDL also reports the gamepads connected at start, possibly twice.
    if (std::ranges::find(pads, pad, &Pad::handle) != pads.end())
        SDL_GameControllerClose(pad);
    else
        pads.push_back({pad});
    TellNames();
}

void Remove(SDL_JoystickID which)
{
    const Pad* const gone = Find(which);
    if (!gone)
        return;
    // Must come after Find, since SDL looks up numbers only among open gamepads.
    SDL_GameControllerClose(gone->handle);
    // `gone` points into the vector, so its distance from the start is the index to erase. It must
    // not be used afterwards.
    pads.erase(pads.begin() + (gone - pads.data()));
    // SDL has already released its buttons and sticks.
    TellNames();
}

// With several gamepads, the stick that is pushed furthest counts: the others may lie unused.
void Move(Pad& pad, PadAxis axis, float amount)
{
    const auto place = static_cast<std::size_t>(axis);
    pad.axes[place] = amount;
    // If this stick moves to 0.2 while another gamepad holds -0.9, -0.9 is posted. When this one
    // returns to 0, the other's value still counts.
    for (const Pad& other : pads)
        if (std::abs(other.axes[place]) > std::abs(amount))
            amount = other.axes[place];
    Input::Post({.kind = Kind::GamepadAxis, .number = static_cast<int>(axis), .amount = amount});
}

void AxisMoved(Pad& pad, const SDL_ControllerAxisEvent& event)
{
    struct Axis {
        PadAxis axis;
        float sign; // SDL's y axes point down
    };
    // The order must match SDL's axis numbers, because event.axis is the index.
    static constexpr Axis axes[SDL_CONTROLLER_AXIS_MAX] = {{PadAxis::LeftStickX, 1}, {PadAxis::LeftStickY, -1},
        {PadAxis::RightStickX, 1}, {PadAxis::RightStickY, -1}, {PadAxis::LeftTrigger, 1}, {PadAxis::RightTrigger, 1}};
    // SDL's values run from -32768 to 32767. The lowest would give slightly less than -1, so it is
    // cut off before the sign is applied.
    if (event.axis < std::size(axes))
        Move(pad, axes[event.axis].axis, axes[event.axis].sign * std::max(event.value / 32767.0f, -1.0f));
}

void DirectionChanged(Pad& pad)
{
    const auto amount = [&](SDL_GameControllerButton plus, SDL_GameControllerButton minus) {
        // Opposite directions cancel out: 1 - 1 = 0. Right alone gives 1, left alone -1.
        return static_cast<float>(pad.held[plus] - pad.held[minus]);
    };
    Move(pad, PadAxis::DPadX, amount(SDL_CONTROLLER_BUTTON_DPAD_RIGHT, SDL_CONTROLLER_BUTTON_DPAD_LEFT));
    Move(pad, PadAxis::DPadY, amount(SDL_CONTROLLER_BUTTON_DPAD_UP, SDL_CONTROLLER_BUTTON_DPAD_DOWN));
}

void ButtonChanged(Pad& pad, const SDL_ControllerButtonEvent& event)
{
    // SDL numbers the four directions in a row, so a range check finds them. They are reported as
    // axes, not as keys.
    if (event.button >= SDL_CONTROLLER_BUTTON_DPAD_UP && event.button <= SDL_CONTROLLER_BUTTON_DPAD_RIGHT) {
        pad.held[event.button] = event.state == SDL_PRESSED;
        DirectionChanged(pad);
        return;
    }
    // The two kinds of gamepad number their buttons differently.
    struct Button {
        SDL_GameControllerButton place;
        int first;
        int second;
    };
    // `first` is the usual number, `second` the one for a PlayStation kind: A is 0 or 1, X is 2 or
    // 0. A button that isn't listed posts nothing.
    static constexpr Button buttons[] = {{SDL_CONTROLLER_BUTTON_A, 0, 1}, {SDL_CONTROLLER_BUTTON_B, 1, 2},
        {SDL_CONTROLLER_BUTTON_X, 2, 0}, {SDL_CONTROLLER_BUTTON_Y, 3, 3}, {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, 4, 4},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, 5, 5}, {SDL_CONTROLLER_BUTTON_BACK, 6, 13},
        {SDL_CONTROLLER_BUTTON_START, 7, 9}, {SDL_CONTROLLER_BUTTON_LEFTSTICK, 8, 10},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, 9, 11}};
    for (const Button& button : buttons)
        if (button.place == event.button) {
            // Goes by the first gamepad, not by the one that sent the event.
            const int number = countsAsPlayStation == true ? button.second : button.first;
            Input::Post({.kind = event.state == SDL_PRESSED ? Kind::KeyDown : Kind::KeyUp,
                .key = KeyAt(KeyCode::JoystickButton0, number)});
        }
}

}

void Gamepads::Open()
{
    for (int i = 0; i < SDL_NumJoysticks(); ++i)
        if (SDL_IsGameController(i))
            Add(i);
}

void Gamepads::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        // Here `which` is a device index, as Add needs it; in all other events it is the instance
        // number that Find expects.
        Add(event.cdevice.which);
        break;
    case SDL_CONTROLLERDEVICEREMOVED:
        Remove(event.cdevice.which);
        break;
    case SDL_CONTROLLERAXISMOTION:
        // Null for a gamepad that was never opened or is already removed; its events are ignored.
        if (Pad* const pad = Find(event.caxis.which))
            AxisMoved(*pad, event.caxis);
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        if (Pad* const pad = Find(event.cbutton.which))
            ButtonChanged(*pad, event.cbutton);
        break;
    default:
        break;
    }
}

void Gamepads::Close()
{
    for (const Pad& pad : pads)
        SDL_GameControllerClose(pad.handle);
    pads.clear();
    // The next gamepad after Close decides the kind anew.
    countsAsPlayStation.reset();
}

}
