/*
 * Passes the allowed orientations to the platform's screen and records whether the choice is
 * restricted.
 */
#include "engine/core/display.h"

namespace engine
{

using platform::Orientation;
using platform::Screen;

void Display::LockScreenOrientation(bool locked)
{
    orientationLocked = locked;
    if (locked)
        Screen::AllowOrientations({});
    else
        Screen::AllowOrientations({Orientation::LandscapeLeft, Orientation::LandscapeRight, Orientation::Portrait,
            Orientation::PortraitUpsideDown});
}

void Display::LockAsPortrait()
{
    // Counts as locked, although two orientations remain allowed.
    orientationLocked = true;
    Screen::AllowOrientations({Orientation::Portrait, Orientation::PortraitUpsideDown});
}

void Display::LockAsLandscape()
{
    // As with portrait, the flag means restricted, not fixed to one.
    orientationLocked = true;
    Screen::AllowOrientations({Orientation::LandscapeLeft, Orientation::LandscapeRight});
}

}
