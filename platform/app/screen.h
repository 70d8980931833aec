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

// Orientation of a handheld device.
enum class Orientation : std::uint8_t { LandscapeRight, LandscapeLeft, Portrait, PortraitUpsideDown };

// The area that the game draws to: its window or the whole display. Its size may change in any frame.
class Screen
{
public:
    static int Width();
    static int Height();
    static void SetResolution(int width, int height, bool fullScreen);
    static bool IsFullScreen();

    // The display's resolutions without duplicates, smallest first; empty without a display.
    static std::vector<Resolution> Resolutions();
    static float Dpi(); // 100 when unknown

    // Restricts the screen to these orientations. An empty list locks the current one.
    static void AllowOrientations(std::initializer_list<Orientation> allowed);

    // Whether the display may switch off while nobody uses it. Allowed by default.
    static void AllowSleep(bool allowed);
    // Keeps it on even if it is allowed to switch off.
    static void KeepOn(bool on);
};

}
