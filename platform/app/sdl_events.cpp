#include "platform/app/sdl_events.h"

#include "platform/app/application.h"
#include "platform/app/window.h"
#include "platform/input/input.h"

#include <SDL.h>

namespace platform
{

namespace
{

using Kind = InputEvent::Kind;

SDL_GameController* pad = nullptr; // the one whose axes are read
bool directions[4] = {}; // of its D-pad: up, down, left, right

KeyCode KeyOf(const SDL_Keysym& key)
{
    const SDL_Keycode code = key.sym;
    if (key.scancode == SDL_SCANCODE_GRAVE)
        return KeyCode::BackQuote;
    if (code >= SDLK_a && code <= SDLK_z)
        return KeyAt(KeyCode::A, code - SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9)
        return KeyAt(KeyCode::Alpha0, code - SDLK_0);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return KeyAt(KeyCode::F1, code - SDLK_F1);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9)
        return KeyAt(KeyCode::Keypad0, code - SDLK_KP_1 + 1);
    static constexpr std::pair<SDL_Keycode, KeyCode> others[] = {{SDLK_F13, KeyCode::F13},
        {SDLK_KP_0, KeyCode::Keypad0}, {SDLK_ESCAPE, KeyCode::Escape}, {SDLK_RETURN, KeyCode::Return},
        {SDLK_KP_ENTER, KeyCode::KeypadEnter}, {SDLK_TAB, KeyCode::Tab}, {SDLK_SPACE, KeyCode::Space},
        {SDLK_BACKSPACE, KeyCode::Backspace}, {SDLK_DELETE, KeyCode::Delete}, {SDLK_SEMICOLON, KeyCode::Semicolon},
        {SDLK_SLASH, KeyCode::Slash}, {SDLK_MINUS, KeyCode::Minus}, {SDLK_EQUALS, KeyCode::Equals},
        {SDLK_KP_PLUS, KeyCode::KeypadPlus}, {SDLK_KP_MINUS, KeyCode::KeypadMinus}, {SDLK_UP, KeyCode::Up},
        {SDLK_DOWN, KeyCode::Down}, {SDLK_LEFT, KeyCode::Left}, {SDLK_RIGHT, KeyCode::Right},
        {SDLK_PAGEUP, KeyCode::PageUp}, {SDLK_PAGEDOWN, KeyCode::PageDown}, {SDLK_HOME, KeyCode::Home},
        {SDLK_END, KeyCode::End}, {SDLK_LCTRL, KeyCode::LeftControl}, {SDLK_RCTRL, KeyCode::RightControl},
        {SDLK_LGUI, KeyCode::LeftCommand}, {SDLK_RGUI, KeyCode::RightCommand}, {SDLK_LALT, KeyCode::LeftAlt},
        {SDLK_RALT, KeyCode::RightAlt}, {SDLK_LSHIFT, KeyCode::LeftShift}, {SDLK_RSHIFT, KeyCode::RightShift}};
    for (const auto& [sdl, ours] : others)
        if (sdl == code)
            return ours;
    return KeyCode::None;
}

// Points to pixels, and y up.
base::Vector2 PixelAt(int x, int y)
{
    int width = 0, height = 0;
    SDL_GetWindowSize(Window::Handle(), &width, &height);
    const float scale = width > 0 ? static_cast<float>(Window::Width()) / static_cast<float>(width) : 1;
    return {static_cast<float>(x) * scale, static_cast<float>(height - y) * scale};
}

void PostAxis(PadAxis axis, float amount)
{
    Input::Post({.kind = Kind::GamepadAxis, .number = static_cast<int>(axis), .amount = amount});
}

bool IsPlayStation(SDL_GameController* controller)
{
    const SDL_GameControllerType type = SDL_GameControllerGetType(controller);
    return type == SDL_CONTROLLER_TYPE_PS3 || type == SDL_CONTROLLER_TYPE_PS4 || type == SDL_CONTROLLER_TYPE_PS5;
}

void ChoosePad()
{
    if (pad && !SDL_GameControllerGetAttached(pad)) {
        SDL_GameControllerClose(pad);
        pad = nullptr;
        for (int axis = 0; axis < 8; ++axis)
            PostAxis(static_cast<PadAxis>(axis), 0);
    }
    for (int i = 0; !pad && i < SDL_NumJoysticks(); ++i)
        if (SDL_IsGameController(i))
            pad = SDL_GameControllerOpen(i);
    // The rules know two kinds of pads by these names; every other pad answers like the first.
    Input::SetJoystickNames(pad
            ? std::vector<std::string>{IsPlayStation(pad) ? "Wireless Controller" : "Controller (XBOX 360 For Windows)"}
            : std::vector<std::string>());
}

void PadAxisMoved(const SDL_ControllerAxisEvent& event)
{
    const float value = std::max(-1.0f, event.value / 32767.0f);
    switch (event.axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
        PostAxis(PadAxis::LeftStickX, value);
        break;
    case SDL_CONTROLLER_AXIS_LEFTY:
        PostAxis(PadAxis::LeftStickY, -value);
        break;
    case SDL_CONTROLLER_AXIS_RIGHTX:
        PostAxis(PadAxis::RightStickX, value);
        break;
    case SDL_CONTROLLER_AXIS_RIGHTY:
        PostAxis(PadAxis::RightStickY, -value);
        break;
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
        PostAxis(PadAxis::LeftTrigger, value);
        break;
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
        PostAxis(PadAxis::RightTrigger, value);
        break;
    default:
        break;
    }
}

void PadButtonChanged(const SDL_ControllerButtonEvent& event)
{
    const bool down = event.state == SDL_PRESSED;
    if (event.button >= SDL_CONTROLLER_BUTTON_DPAD_UP && event.button <= SDL_CONTROLLER_BUTTON_DPAD_RIGHT) {
        directions[event.button - SDL_CONTROLLER_BUTTON_DPAD_UP] = down;
        PostAxis(PadAxis::DPadX, static_cast<float>(directions[3] - directions[2]));
        PostAxis(PadAxis::DPadY, static_cast<float>(directions[0] - directions[1]));
        return;
    }
    // A, B, X, Y, left and right bumper, select, start, left and right stick, as each kind of pad numbers them.
    static constexpr std::uint8_t order[]
        = {SDL_CONTROLLER_BUTTON_A, SDL_CONTROLLER_BUTTON_B, SDL_CONTROLLER_BUTTON_X, SDL_CONTROLLER_BUTTON_Y,
            SDL_CONTROLLER_BUTTON_LEFTSHOULDER, SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, SDL_CONTROLLER_BUTTON_BACK,
            SDL_CONTROLLER_BUTTON_START, SDL_CONTROLLER_BUTTON_LEFTSTICK, SDL_CONTROLLER_BUTTON_RIGHTSTICK};
    static constexpr int first[] = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, second[] = {1, 2, 0, 3, 4, 5, 13, 9, 10, 11};
    for (std::size_t i = 0; i < std::size(order); ++i)
        if (order[i] == event.button) {
            const int number = pad && IsPlayStation(pad) ? second[i] : first[i];
            Input::Post({.kind = down ? Kind::KeyDown : Kind::KeyUp, .key = KeyAt(KeyCode::JoystickButton0, number)});
        }
}

void WindowChanged(const SDL_WindowEvent& event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Input::Post({.kind = Kind::FocusLost});
        Application::Focused()(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Application::Focused()(true);
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
        Application::Minimized()(true);
        break;
    case SDL_WINDOWEVENT_RESTORED:
        Application::Minimized()(false);
        break;
    default:
        break;
    }
}

int PointerButton(int button)
{
    return button == SDL_BUTTON_LEFT  ? 0
        : button == SDL_BUTTON_RIGHT  ? 1
        : button == SDL_BUTTON_MIDDLE ? 2
                                      : button - 1;
}

}

void PumpSdlEvents()
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            Application::Quit();
            break;
        case SDL_MOUSEMOTION:
            Input::Post({.kind = Kind::PointerMove, .position = PixelAt(event.motion.x, event.motion.y)});
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            Input::Post({.kind = Kind::PointerMove, .position = PixelAt(event.button.x, event.button.y)});
            Input::Post({.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
                .number = PointerButton(event.button.button)});
            break;
        case SDL_MOUSEWHEEL:
            Input::Post({.kind = Kind::Wheel, .amount = event.wheel.preciseY});
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            Input::Post({.kind = event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp,
                .key = KeyOf(event.key.keysym),
                .repeated = event.key.repeat != 0});
            break;
        case SDL_TEXTINPUT:
            Input::Post({.kind = Kind::Text, .text = event.text.text});
            break;
        case SDL_TEXTEDITING:
            Input::Post({.kind = Kind::Composition, .number = event.edit.start, .text = event.edit.text});
            break;
        case SDL_CONTROLLERDEVICEADDED:
        case SDL_CONTROLLERDEVICEREMOVED:
            ChoosePad();
            break;
        case SDL_CONTROLLERAXISMOTION:
            PadAxisMoved(event.caxis);
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            PadButtonChanged(event.cbutton);
            break;
        case SDL_WINDOWEVENT:
            WindowChanged(event.window);
            break;
        default:
            break;
        }
    }
}

void CloseSdlDevices()
{
    if (pad)
        SDL_GameControllerClose(pad);
    pad = nullptr;
}

}
