#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

namespace platform
{

// In pixels.
struct Resolution {
    int width = 0;
    int height = 0;
    bool operator==(const Resolution&) const = default;
};

// How a device is held whose screen turns with it.
enum class Orientation : std::uint8_t { LandscapeRight, LandscapeLeft, Portrait, PortraitUpsideDown };

// The screen that the game has: its window, or the whole of it. The size may change with every frame.
class Screen
{
public:
    static int Width();
    static int Height();
    static void SetResolution(int width, int height, bool fullScreen);
    static bool IsFullScreen();

    // What the display can show, each size once, the smallest first; none without a display.
    static std::vector<Resolution> Resolutions();
    static float Dpi(); // 100 when unknown

    // The screen turns to these only. None: it stays as it is now.
    static void AllowOrientations(std::initializer_list<Orientation> allowed);

    // Whether the display may go dark while nobody touches anything. It may, until told otherwise.
    static void AllowSleep(bool allowed);
};

}
