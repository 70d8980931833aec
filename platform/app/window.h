#pragma once

#include <cstdint>
#include <string>

struct SDL_Window;

namespace platform
{

// The program's one window and the graphics that draw into it. Sizes are in pixels, not in points.
//
// Opened first and closed last; textures and scene objects may live longer than it and be shown in the next one.
// Without a window everything can be used as well, and nothing is drawn.
class Window
{
public:
    struct Options {
        std::string title = "Ostvars";
        int width = 1280;
        int height = 720;
        bool fullScreen = false;
        bool visible = true;
    };

    // False, with the reason in the log, when there is no screen or no OpenGL 3.3.
    static bool Open(const Options& options);
    // One that only has a size.
    static void OpenNull(int width, int height);
    static void Close();
    static bool IsOpen();

    static int Width();
    static int Height();
    static void SetSize(int width, int height, bool fullScreen);
    static bool IsFullScreen();
    static void SetTitle(const std::string& title);
    static void SetVSync(bool on);

    // Shows what was drawn since the last time.
    static void Swap();

    // For input and the screen's facts; none without a real window.
    static SDL_Window* Handle();
};

}
