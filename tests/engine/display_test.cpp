/*
 * Checks how Display sorts screens into sharp and tablet ones from window size and DPI, how
 * overrides beat that result, and how orientation locks reach SDL through its hint.
 */
#include "engine/core/display.h"
#include "platform/app/window.h"

#include <SDL_hints.h>
#include <gtest/gtest.h>

using engine::Display;

TEST(Display, TellsWhatKindOfScreenThisIs)
{
    // 199 and 200 DPI stand on either side of the sharp limit. By diagonal, 1536 by 2048 at 320 is
    // 2560 / 320 = 8 inches and a tablet, while 1080 by 2400 at 400 is about 6.6 and not. A DPI of
    // 0 must give false for both.
    const struct {
        int width, height, dpi;
        bool sharp, tablet;
    } cases[] = {{1920, 1080, 100, false, true}, {1080, 2400, 400, true, false}, {1600, 2560, 320, true, true},
        {1536, 2048, 320, true, true}, {640, 480, 199, false, false}, {640, 480, 200, true, false},
        {640, 480, 0, false, false}};
    for (const auto& [width, height, dpi, sharp, tablet] : cases) {
        platform::Window::OpenNull(width, height);
        const auto display = base::New<Display>();
        display->DPI = dpi;
        EXPECT_EQ(display->HighDensityDisplay(), sharp) << dpi;
        EXPECT_EQ(display->Tablet(), tablet) << width << " at " << dpi;
        // Forcing the opposite of the measured value shows that the override wins.
        display->OverrideHighDensity(!sharp);
        display->OverrideTablet(false);
        EXPECT_EQ(display->HighDensityDisplay(), !sharp);
        EXPECT_FALSE(display->Tablet());
    }
    platform::Window::Close();
}

TEST(Display, TurnsTheScreenOnlyAsFarAsAllowed)
{
    const auto display = base::New<Display>();
    EXPECT_FALSE(display->OrientationLocked());
    display->LockAsLandscape();
    EXPECT_TRUE(display->OrientationLocked());
    EXPECT_STREQ(SDL_GetHint(SDL_HINT_ORIENTATIONS), "LandscapeLeft LandscapeRight");
    display->LockAsPortrait();
    EXPECT_STREQ(SDL_GetHint(SDL_HINT_ORIENTATIONS), "Portrait PortraitUpsideDown");
    // Unlocking puts all four orientations back in the hint.
    display->LockScreenOrientation(false);
    EXPECT_FALSE(display->OrientationLocked());
    EXPECT_STREQ(SDL_GetHint(SDL_HINT_ORIENTATIONS), "LandscapeLeft LandscapeRight Portrait PortraitUpsideDown");
}
