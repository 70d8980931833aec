#pragma once

#include <SDL2/SDL.h>

// A gamepad that SDL takes for a real one, while it lives. The vendor's and the product's id say which kind it is.
// Needs SDL_INIT_GAMECONTROLLER; what it does arrives with the next SDL events.
class VirtualGamepad
{
public:
    enum class Kind { Xbox, PlayStation };

    explicit VirtualGamepad(Kind kind)
    {
        const bool isXbox = kind == Kind::Xbox;
        SDL_VirtualJoystickDesc description{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
            .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER,
            .naxes = SDL_CONTROLLER_AXIS_MAX,
            .nbuttons = SDL_CONTROLLER_BUTTON_MAX,
            .vendor_id = Uint16(isXbox ? 0x045e : 0x054c),
            .product_id = Uint16(isXbox ? 0x028e : 0x09cc),
            .button_mask = 0xffff,
            .axis_mask = 0x3f,
            .name = "Virtual pad"};
        index = SDL_JoystickAttachVirtualEx(&description);
        joystick = SDL_JoystickOpen(index);
    }
    ~VirtualGamepad()
    {
        SDL_JoystickClose(joystick);
        SDL_JoystickDetachVirtual(index);
    }
    VirtualGamepad(const VirtualGamepad&) = delete;

    // Each change is an event of its own, even if several come between two frames.
    void Press(SDL_GameControllerButton button, bool down)
    {
        SDL_JoystickSetVirtualButton(joystick, button, down);
        SDL_JoystickUpdate();
    }
    void Move(SDL_GameControllerAxis axis, Sint16 value)
    {
        SDL_JoystickSetVirtualAxis(joystick, axis, value);
        SDL_JoystickUpdate();
    }

private:
    int index;
    SDL_Joystick* joystick;
};
