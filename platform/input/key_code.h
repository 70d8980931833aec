#pragma once

#include <cstdint>

namespace platform
{

// Keys by their label on the player's keyboard; the back quote, and signs that need Shift there, by their position.
// Gamepad buttons start at 330.
enum class KeyCode : std::int32_t {
    None = 0,
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Escape = 27,
    Space = 32,
    Minus = 45,
    Slash = 47,
    Alpha0 = 48, // to Alpha9 = 57
    Alpha9 = 57,
    Semicolon = 59,
    Equals = 61,
    BackQuote = 96,
    A = 97, // to Z = 122
    Z = 122,
    Delete = 127,
    Keypad0 = 256, // to Keypad9 = 265
    Keypad9 = 265,
    KeypadMinus = 269,
    KeypadPlus = 270,
    KeypadEnter = 271,
    Up = 273,
    Down = 274,
    Right = 275,
    Left = 276,
    Home = 278,
    End = 279,
    PageUp = 280,
    PageDown = 281,
    F1 = 282, // to F13 = 294
    F13 = 294,
    RightShift = 303,
    LeftShift = 304,
    RightControl = 305,
    LeftControl = 306,
    RightAlt = 307,
    LeftAlt = 308,
    RightCommand = 309,
    LeftCommand = 310,
    JoystickButton0 = 330, // to 349
};

// KeyAt(KeyCode::F1, 2) is F3. Also for letters and digits.
constexpr KeyCode KeyAt(KeyCode first, int offset)
{
    return static_cast<KeyCode>(static_cast<std::int32_t>(first) + offset);
}

// "a", "Return", "F5", "Left"; None for unknown names.
KeyCode KeyFromName(const char* name);

}
