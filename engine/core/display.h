#pragma once

#include "base/singleton.h"
#include "platform/app/screen.h"

#include <cmath>
#include <optional>

namespace engine
{

// What kind of screen the game runs on, and whether it turns with the device. Density and size are found once, unless
// start-up or a test decides them.
class Display : public base::Object, public base::Singleton<Display>
{
public:
    // Dots per inch. The scaling of the interface has a desktop's density in it already.
    std::int32_t DPI = 100;

    bool HighDensityDisplay()
    {
        if (!highDensity)
            highDensity = DPI > 199;
        return *highDensity;
    }
    void OverrideHighDensity(bool to) { highDensity = to; }

    // More than seven inches from corner to corner, counted in whole inches.
    bool Tablet()
    {
        const auto inches = [&](int pixels) { return DPI > 0 ? pixels / DPI : 0; };
        if (!tablet)
            tablet = std::hypot(inches(platform::Screen::Width()), inches(platform::Screen::Height())) > 7;
        return *tablet;
    }
    void OverrideTablet(bool to) { tablet = to; }

    bool OrientationLocked() const { return orientationLocked; }
    void LockScreenOrientation(bool locked);
    void LockAsPortrait(); // either way up
    void LockAsLandscape();

private:
    std::optional<bool> highDensity;
    std::optional<bool> tablet;
    bool orientationLocked = false;
};

}
