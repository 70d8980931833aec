#pragma once

#include <cstdint>
#include <string>

struct SDL_Window;

namespace platform
{

// The program's only window and its graphics. Sizes are in pixels, except that of a new window.
//
// Opened first and closed last. Textures and scene objects may outlive it and be shown in the next window. Without a
// window everything works, but nothing is drawn.
class Window
{
public:
    struct Options {
        std::string title = "Ostvars";
        int width = 1280; // in points, of which a sharp screen has several pixels each; at most what fits on the screen
        int height = 720;
        bool fullScreen = false;
        bool visible = true;
    };

    // Returns false if there is no display or no OpenGL 3.3; the log says why.
    static bool Open(const Options& options);
    // Opens no window, only remembers the size.
    static void OpenNull(int width, int height);
    static void Close();
    // Goes on without a window, when nothing may be asked of it any more. It isn't closed.
    static void Abandon();
    static bool IsOpen();

    static int Width();
    static int Height();
    static void SetSize(int width, int height, bool fullScreen);
    static bool IsFullScreen();
    static void SetTitle(const std::string& title);
    static void SetVSync(bool on);

    // Shows the finished frame.
    static void Swap();

    // Null without a real window.
    static SDL_Window* Handle();
};

}
