#pragma once

#include "base/callback.h"
#include "base/event.h"
#include "platform/app/window.h"

namespace platform
{

// What the loop calls. One object for the whole run, made by main.
class Program : public base::Object
{
public:
    virtual void Awake() { } // the window is open
    virtual void Start() { } // once before the first frame
    virtual void GameUpdate() { } // every frame
    virtual void Gui() { } // then text fields
    virtual void Draw() { } // cameras render here
    virtual void Quitting() { }
};

// The running program: its window, its loop, its end.
//
// A frame: input and the clock -> what workers have brought -> GameUpdate -> Gui -> Draw -> the window shows it -> the
// sweep. Main thread only.
class Application
{
public:
    struct Options {
        Window::Options window;
        bool offscreen = false; // real graphics without a display
    };

    // Until Quit. The result is for main: not 0 when no window could be opened.
    static int Run(const Options& options, Program& program);

    // Ends the loop after this frame, when WantsToQuit agrees.
    static void Quit();
    static void CancelQuit();
    // May refuse; whoever does calls Quit later. The player's wish to close the window asks too.
    static base::Callback<bool()>& WantsToQuit();

    static base::Event<void(bool)>& Paused(); // true, and only after that false
    static base::Event<void(bool)>& Focused();
    static base::Event<void(bool)>& Minimized();

    // Frames a second at the most; 0 is as fast as it goes.
    static void SetTargetFrameRate(int frames);
    static int TargetFrameRate();

    static void OpenUrl(std::string_view address); // http and https only
};

}
