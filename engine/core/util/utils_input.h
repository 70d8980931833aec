/*
 * Tells whether a modifier key on either side of the keyboard is down, asking platform::Input at
 * each call and storing nothing.
 */
#pragma once

#include "platform/input/input.h"

namespace engine::Utils
{

inline bool ControlKeyPressed()
{
    using platform::Input, platform::KeyCode;
    /* Command counts as Control, so one check covers Mac keyboards too. */
    return Input::GetKey(KeyCode::LeftControl) || Input::GetKey(KeyCode::RightControl)
        || Input::GetKey(KeyCode::LeftCommand) || Input::GetKey(KeyCode::RightCommand);
}
inline bool AltKeyPressed()
{
    return platform::Input::GetKey(platform::KeyCode::LeftAlt) || platform::Input::GetKey(platform::KeyCode::RightAlt);
}
inline bool ShiftKeyPressed()
{
    return platform::Input::GetKey(platform::KeyCode::LeftShift)
        || platform::Input::GetKey(platform::KeyCode::RightShift);
}

}
