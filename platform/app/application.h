#pragma once

#include "base/callback.h"
#include "base/event.h"
#include "platform/app/switches.h"
#include "platform/app/window.h"

namespace platform
{

// The program that the loop runs. main makes one for the whole run. An exception ends only the method that threw it,
// except in Awake and Start, which must succeed.
class Program : public base::Object
{
public:
    virtual void Awake() { } // the window is open
    virtual void Start() { } // once, before the first frame
    virtual void GameUpdate() { } // every frame
    virtual void Gui() { } // for text fields: once for each key and typed text, then once to draw
    virtual void Draw() { } // cameras render here; not while the window is minimized
    virtual void Quitting() { } // after the last frame, before anything is closed
};

// The running program: its window, its loop, its end.
//
//     int main(int count, char** arguments)
//     {
//         platform::Switches line({arguments, arguments + count});
//         const auto game = base::New<Game>();
//         return platform::Application::Run(platform::Application::ReadArguments(line), *game);
//     }
//
// A frame: input and the clock -> what workers have brought -> GameUpdate -> Gui -> Draw -> the window shows it -> the
// sweep. Main thread only.
class Application
{
public:
    enum class Display : std::uint8_t {
        Screen,
        OffScreen, // real graphics without a visible window
        None, // only a size; nothing is drawn
    };

    struct Options {
        Window::Options window;
        Display display = Display::Screen;
        std::string resources; // folder of the packaged files; empty: "content" beside the program
        std::string data; // folder for saved data; empty: the user's own
        float speed = 1; // Time::SetSpeed
        float fixedStep = 0; // Time::SetFixedStep
        std::vector<std::string> arguments; // the whole command line; the first is the program
    };

    // Reads --size 1280x720, --full-screen, --off-screen, --no-window, --resources FOLDER, --data FOLDER, --speed
    // FACTOR and --step SECONDS. The game reads the other switches.
    static Options ReadArguments(Switches& line);

    // Runs until the end. Returns main's exit code: not 0 if the program couldn't start.
    static int Run(const Options& options, Program& program);

    // The same in steps, for tests. Step returns false after the last frame.
    static bool Open(const Options& options, Program& program);
    static bool Step();
    static void Close();

    // Ends the loop after this frame, if WantsToQuit agrees.
    static void Quit();
    // The same; then this process becomes another program: its path and arguments. Run doesn't return, unless that
    // fails.
    static void QuitInto(std::vector<std::string> program);
    static const std::vector<std::string>& NextProgram(); // usually empty
    // Cancels a Quit of this frame, also from within WantsToQuit.
    static void CancelQuit();
    // Asked before quitting, also when the player closes the window. Return false to refuse, and call Quit later.
    static base::Callback<bool()>& WantsToQuit();

    // Raised when the state changes. Paused is for devices that stop programs in the background; desktops keep a
    // minimised game running.
    static base::Event<void(bool)>& Paused();
    static base::Event<void(bool)>& Focused();
    static base::Event<void(bool)>& Minimized();

    // For code that reports such changes: the window's events, and tests.
    enum class Change : std::uint8_t { Paused, Focused, Minimized };
    static void Report(Change what, bool now);

    // Frames per second at most; 0 for no limit.
    static void SetTargetFrameRate(int frames);
    static void SetVSync(bool on);

    static const std::vector<std::string>& Arguments();
    // Folder for saved data, readable only by the user. Empty before Open: then nothing is saved.
    static const std::string& PersistentDataPath();
    // False if the folder can't be written. That is logged once, so callers needn't report it.
    static bool KeepsData();
    // For tests that save files without running a program. Creates the folder if needed.
    static void SetPersistentDataPath(std::string folder);
};

}
