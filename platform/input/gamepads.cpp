#include "platform/input/gamepads.h"

#include "platform/input/input.h"

#include <SDL.h>

namespace platform
{

namespace
{

using Kind = InputEvent::Kind;

std::vector<SDL_GameController*> pads;
// Kind of the first gamepad of this run. The game asks for it once, so later ones are named and numbered like it.
std::optional<bool> countsAsPlayStation;

bool IsPlayStation(SDL_GameController* pad)
{
    const SDL_GameControllerType type = SDL_GameControllerGetType(pad);
    return type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
}

void PostAxis(PadAxis axis, float amount)
{
    Input::Post({.kind = Kind::GamepadAxis, .number = static_cast<int>(axis), .amount = amount});
}

void TellNames()
{
    if (!countsAsPlayStation && !pads.empty())
        countsAsPlayStation = IsPlayStation(pads[0]);
    const std::string name = countsAsPlayStation == true ? "Wireless Controller" : "Controller (XBOX 360 For Windows)";
    Input::SetJoystickNames(std::vector(pads.size(), name));
}

void Add(int index)
{
    SDL_GameController* pad = SDL_GameControllerOpen(index);
    if (!pad)
        return;
    // SDL also reports the gamepads connected at start, possibly twice.
    if (std::find(pads.begin(), pads.end(), pad) != pads.end())
        SDL_GameControllerClose(pad);
    else
        pads.push_back(pad);
    TellNames();
}

void Remove(SDL_JoystickID which)
{
    const auto gone = std::find(pads.begin(), pads.end(), SDL_GameControllerFromInstanceID(which));
    if (gone == pads.end())
        return;
    SDL_GameControllerClose(*gone);
    pads.erase(gone);
    // SDL has already released its buttons and sticks.
    TellNames();
}

void AxisMoved(const SDL_ControllerAxisEvent& event)
{
    struct Axis {
        PadAxis axis;
        float sign; // SDL's y axes point down
    };
    static constexpr Axis axes[SDL_CONTROLLER_AXIS_MAX] = {{PadAxis::LeftStickX, 1}, {PadAxis::LeftStickY, -1},
        {PadAxis::RightStickX, 1}, {PadAxis::RightStickY, -1}, {PadAxis::LeftTrigger, 1}, {PadAxis::RightTrigger, 1}};
    if (event.axis < std::size(axes))
        PostAxis(axes[event.axis].axis, axes[event.axis].sign * std::max(event.value / 32767.0f, -1.0f));
}

void DirectionChanged(SDL_GameController* pad)
{
    const auto held = [pad](SDL_GameControllerButton button) { return int(SDL_GameControllerGetButton(pad, button)); };
    PostAxis(PadAxis::DPadX,
        static_cast<float>(held(SDL_CONTROLLER_BUTTON_DPAD_RIGHT) - held(SDL_CONTROLLER_BUTTON_DPAD_LEFT)));
    PostAxis(PadAxis::DPadY,
        static_cast<float>(held(SDL_CONTROLLER_BUTTON_DPAD_UP) - held(SDL_CONTROLLER_BUTTON_DPAD_DOWN)));
}

void ButtonChanged(const SDL_ControllerButtonEvent& event)
{
    if (event.button >= SDL_CONTROLLER_BUTTON_DPAD_UP && event.button <= SDL_CONTROLLER_BUTTON_DPAD_RIGHT) {
        DirectionChanged(SDL_GameControllerFromInstanceID(event.which));
        return;
    }
    // The two kinds of gamepad number their buttons differently.
    struct Button {
        SDL_GameControllerButton place;
        int first;
        int second;
    };
    static constexpr Button buttons[] = {{SDL_CONTROLLER_BUTTON_A, 0, 1}, {SDL_CONTROLLER_BUTTON_B, 1, 2},
        {SDL_CONTROLLER_BUTTON_X, 2, 0}, {SDL_CONTROLLER_BUTTON_Y, 3, 3}, {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, 4, 4},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, 5, 5}, {SDL_CONTROLLER_BUTTON_BACK, 6, 13},
        {SDL_CONTROLLER_BUTTON_START, 7, 9}, {SDL_CONTROLLER_BUTTON_LEFTSTICK, 8, 10},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, 9, 11}};
    for (const Button& button : buttons)
        if (button.place == event.button) {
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
        Add(event.cdevice.which);
        break;
    case SDL_CONTROLLERDEVICEREMOVED:
        Remove(event.cdevice.which);
        break;
    case SDL_CONTROLLERAXISMOTION:
        AxisMoved(event.caxis);
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        ButtonChanged(event.cbutton);
        break;
    default:
        break;
    }
}

void Gamepads::Close()
{
    for (SDL_GameController* pad : pads)
        SDL_GameControllerClose(pad);
    pads.clear();
    countsAsPlayStation.reset();
}

}
