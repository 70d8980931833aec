/*
 * Answers questions about the drawing area from Window, and those about the display from SDL. The
 * display is the one that the window is on, so without a window there are no resolutions and the
 * default density. Whether the display may sleep depends on two flags together, which UpdateSleep
 * passes on to SDL.
 */
#include "platform/app/screen.h"

#include "platform/app/window.h"

#include <SDL.h>
#include <algorithm>
#include <tuple>

namespace platform
{

namespace
{

bool sleepAllowed = true, keptOn = false;

void UpdateSleep()
{
    // Without a window the flags only keep the wish.
    if (Window::Handle())
        sleepAllowed && !keptOn ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

int DisplayIndex()
{
    // -1 means that there is no window. If SDL can't tell the display, the first one is used.
    return Window::Handle() ? std::max(SDL_GetWindowDisplayIndex(Window::Handle()), 0) : -1;
}

}

int Screen::Width()
{
    return Window::Width();
}

int Screen::Height()
{
    return Window::Height();
}

void Screen::SetResolution(int width, int height, bool fullScreen)
{
    if (width > 0 && height > 0)
        Window::SetSize(width, height, fullScreen);
}

bool Screen::IsFullScreen()
{
    return Window::IsFullScreen();
}

std::vector<Resolution> Screen::Resolutions()
{
    std::vector<Resolution> found;
    const int display = DisplayIndex();
    const int count = display < 0 ? 0 : SDL_GetNumDisplayModes(display);
    for (int i = 0; i < count; ++i)
        if (SDL_DisplayMode mode; SDL_GetDisplayMode(display, i, &mode) == 0)
            found.push_back({mode.w, mode.h});
    // SDL lists a size once for each refresh rate. Sorting brings equal sizes together, as
    // std::unique removes only neighbours.
    std::sort(found.begin(), found.end(), [](const Resolution& a, const Resolution& b) {
        return std::tie(a.width, a.height) < std::tie(b.width, b.height);
    });
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return found;
}

float Screen::Dpi()
{
    float dpi = 0;
    const int display = DisplayIndex();
    return display >= 0 && SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 && dpi > 0 ? dpi : 100;
}

void Screen::AllowOrientations(std::initializer_list<Orientation> allowed)
{
    // Indexed by Orientation, so the order must be the same. SDL's orientations follow the same
    // order after the unknown one: portrait minus landscape is 2, which gives "Portrait".
    constexpr const char* names[] = {"LandscapeRight", "LandscapeLeft", "Portrait", "PortraitUpsideDown"};
    std::string list;
    for (const Orientation orientation : allowed)
        list += (list.empty() ? "" : " ") + std::string(names[static_cast<int>(orientation)]);
    const int now = SDL_GetDisplayOrientation(std::max(DisplayIndex(), 0));
    // If the current orientation is unknown, too, the hint stays empty.
    if (list.empty() && now != SDL_ORIENTATION_UNKNOWN)
        list = names[now - SDL_ORIENTATION_LANDSCAPE];
    SDL_SetHint(SDL_HINT_ORIENTATIONS, list.c_str());
}

void Screen::AllowSleep(bool allowed)
{
    sleepAllowed = allowed;
    UpdateSleep();
}

void Screen::KeepOn(bool on)
{
    // SDL is called only when the flag changes, so this can be called in every frame.
    if (std::exchange(keptOn, on) != on)
        UpdateSleep();
}

}
