#pragma once

#include "base/singleton.h"
#include "platform/app/screen.h"

#include <cmath>
#include <optional>

namespace engine
{

// The kind of screen: density, size and orientation. Determined once, unless start-up or a test sets it.
class Display : public base::Object, public base::Singleton<Display>
{
public:
    // Dots per inch. The interface's scale is based on the density of a desktop screen.
    std::int32_t DPI = 100;

    bool HighDensityDisplay()
    {
        if (!highDensity)
            highDensity = DPI > 199;
        return *highDensity;
    }
    void OverrideHighDensity(bool to) { highDensity = to; }

    // Whether the diagonal is more than seven inches, in whole inches.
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
    void LockAsPortrait(); // allows both portrait orientations
    void LockAsLandscape();

private:
    std::optional<bool> highDensity;
    std::optional<bool> tablet;
    bool orientationLocked = false;
};

}
