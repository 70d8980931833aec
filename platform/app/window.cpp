/*
 * Keeps one window in a record for the whole program, and starts and stops the graphics device
 * along with it. The record is either closed, open with nothing but a size, or real with a handle
 * and an OpenGL context; most methods look at the handle to tell the last two apart. Open and
 * OpenNull first close what was there. A failure on the way through Open goes to Fail, which
 * closes whatever was built so far.
 */
#include "platform/app/window.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/graphics/device.h"

#include <SDL.h>

namespace platform
{

namespace
{

constexpr int LeastWidth = 640, LeastHeight = 360; // smallest size at which texts are readable
constexpr int TitleBar = 40; // its height on most desktops, at most

// Owns the handle and the context. The stored size and fullScreen only count while there is no
// handle; otherwise SDL is asked.
struct OpenWindow {
    bool open = false;
    bool real = false; // SDL's video is in use
    SDL_Window* handle = nullptr;
    SDL_GLContext context = nullptr;
    int width = 0; // size without a real window
    int height = 0;
    bool fullScreen = false;
} window;

// Needs SDL's video to be running, since the driver's name is null otherwise.
bool IsOffScreen()
{
    return SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
}

bool Fail(std::string_view what)
{
    // Logged before closing, because SDL calls made by Close may replace the error text.
    base::Log::Error(base::Concat("no window: ", what, ": ", SDL_GetError()));
    Window::Close();
    return false;
}

}

bool Window::Open(const Options& options)
{
    Close();
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return Fail("the screen");
    // Set as soon as the video runs: Close ignores a window that isn't open, and from here on a
    // failure must shut the video down again.
    window.open = window.real = true;
    // SDL applies these to windows and contexts created later, so they come before
    // SDL_CreateWindow.
    for (const auto& [attribute, value] : std::initializer_list<std::pair<SDL_GLattr, int>>{
             {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
             {SDL_GL_CONTEXT_MINOR_VERSION, 3},
             {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE},
             {SDL_GL_CONTEXT_FLAGS, SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG},
             {SDL_GL_DEPTH_SIZE, 24},
             {SDL_GL_STENCIL_SIZE, 0},
             {SDL_GL_ALPHA_SIZE, 0},
             {SDL_GL_DOUBLEBUFFER, 1},
         })
        SDL_GL_SetAttribute(attribute, value);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE
        | (options.visible ? SDL_WINDOW_SHOWN : SDL_WINDOW_HIDDEN)
        | (options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    window.handle = SDL_CreateWindow(
        options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width, options.height, flags);
    if (!window.handle)
        return Fail("creating it");
    SDL_Rect screen;
    // With the default 1280x720 and a usable area of 1366x740, the height counts as 720 + 40 =
    // 760, so the window is maximized. The bounds are only read if SDL could supply them.
    if (!options.fullScreen && !IsOffScreen() && SDL_GetDisplayUsableBounds(0, &screen) == 0
        && (options.width > screen.w || options.height + TitleBar > screen.h))
        SDL_MaximizeWindow(window.handle); // as much as fits on the screen
    // A window requested smaller than the least size keeps its own size as the minimum: 320x200
    // isn't forced up to 640x360.
    SDL_SetWindowMinimumSize(window.handle, std::min(options.width, LeastWidth), std::min(options.height, LeastHeight));
    window.context = SDL_GL_CreateContext(window.handle);
    if (!window.context)
        return Fail("OpenGL 3.3");
    // Swapping doesn't wait for the screen until SetVSync asks for it.
    SDL_GL_SetSwapInterval(0);
    // Comes last, because graphics calls need the context that SDL_GL_CreateContext has just made
    // current.
    return Device::Start() || Fail("its graphics");
}

void Window::OpenNull(int width, int height)
{
    Close();
    window.open = true;
    window.width = width;
    window.height = height;
}

void Window::Abandon()
{
    // Asked before the record is cleared, since the size comes from the handle.
    const int width = Width(), height = Height();
    Device::Abandon();
    // Forgets the handle and the context without releasing them. The Close inside OpenNull then
    // finds nothing open and calls neither SDL nor Device::Stop.
    window = {};
    OpenNull(width, height);
}

void Window::Close()
{
    if (!window.open)
        return;
    // Undoes Open in reverse order: the device stops while its context still exists, and the
    // context goes before its window.
    Device::Stop();
    if (window.context)
        SDL_GL_DeleteContext(window.context);
    if (window.handle)
        SDL_DestroyWindow(window.handle);
    if (window.real)
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    window = {};
}

bool Window::IsOpen()
{
    return window.open;
}

int Window::Width()
{
    // The stored size stands unless there is a handle; then SDL overwrites it with the size in
    // pixels.
    int width = window.width, height = 0;
    if (window.handle)
        SDL_GL_GetDrawableSize(window.handle, &width, &height);
    return width;
}

int Window::Height()
{
    int width = 0, height = window.height;
    if (window.handle)
        SDL_GL_GetDrawableSize(window.handle, &width, &height);
    return height;
}

void Window::SetSize(int width, int height, bool fullScreen)
{
    window.fullScreen = fullScreen;
    if (!window.handle) {
        window.width = width;
        window.height = height;
        return;
    }
    SDL_SetWindowFullscreen(window.handle, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (fullScreen)
        return;
    if (IsOffScreen()) { // its surfaces can't be resized
        // A second window of the new size takes over the same context. After the swap `other`
        // holds the old window; if something failed it still holds the new one. Either way the one
        // not in use is destroyed.
        SDL_Window* other = SDL_CreateWindow(SDL_GetWindowTitle(window.handle), 0, 0, width, height, SDL_WINDOW_OPENGL);
        if (other && SDL_GL_MakeCurrent(other, window.context) == 0)
            std::swap(window.handle, other);
        if (other)
            SDL_DestroyWindow(other);
        return;
    }
    // SDL expects points; high-density screens have several pixels per point.
    int pointsWide = 0, pointsHigh = 0;
    // The ratio of points to pixels converts the size: if 1280 points are 2560 pixels, a width of
    // 1920 becomes 1920 * 1280 / 2560 = 960 points. The lower limit of 1 prevents a division by
    // zero.
    SDL_GetWindowSize(window.handle, &pointsWide, &pointsHigh);
    SDL_SetWindowSize(
        window.handle, width * pointsWide / std::max(Width(), 1), height * pointsHigh / std::max(Height(), 1));
}

bool Window::IsFullScreen()
{
    if (!window.handle)
        return window.fullScreen;
    // The flag shares a bit with SDL's other full-screen mode, so either mode counts.
    return (SDL_GetWindowFlags(window.handle) & SDL_WINDOW_FULLSCREEN_DESKTOP) != 0;
}

void Window::SetTitle(const std::string& title)
{
    if (window.handle)
        SDL_SetWindowTitle(window.handle, title.c_str());
}

void Window::SetVSync(bool on)
{
    if (window.handle)
        SDL_GL_SetSwapInterval(on ? 1 : 0);
}

void Window::Swap()
{
    if (!window.handle)
        return;
    SDL_GL_SwapWindow(window.handle);
    Device::EndFrame();
}

SDL_Window* Window::Handle()
{
    return window.handle;
}

}
