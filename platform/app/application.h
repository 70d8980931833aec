#pragma once

#include "base/callback.h"
#include "base/event.h"
#include "platform/app/switches.h"
#include "platform/app/window.h"

namespace platform
{

// What the loop calls. One object for the whole run, made by main. An exception ends the method that threw it, not the
// program; only Awake and Start must succeed.
class Program : public base::Object
{
public:
    virtual void Awake() { } // the window is open
    virtual void Start() { } // once before the first frame
    virtual void GameUpdate() { } // every frame
    virtual void Gui() { } // then text fields: once for each key, typed text and turn of the wheel, and once more
    virtual void Draw() { } // cameras render here
    virtual void Quitting() { } // after the last frame; everything still works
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
        OffScreen, // real graphics that nobody sees
        None, // only a size; nothing is drawn
    };

    struct Options {
        Window::Options window;
        Display display = Display::Screen;
        std::string resources; // the folder of what is packaged; empty: "content" beside the program
        std::string data; // the folder of what is kept between runs; empty: the user's own
        float speed = 1; // Time::SetSpeed
        float fixedStep = 0; // Time::SetFixedStep
        std::vector<std::string> arguments; // the command line as it was; the first is the program
    };

    // --size 1280x720, --full-screen, --off-screen, --no-window, --resources FOLDER, --data FOLDER, --speed FACTOR,
    // --step SECONDS. Everything else is the game's own business.
    static Options ReadArguments(Switches& line);

    // Until the end. The result is for main: not 0 when the program couldn't start.
    static int Run(const Options& options, Program& program);

    // The same in pieces, for who wants to step through the frames. Step is false after the last one.
    static bool Open(const Options& options, Program& program);
    static bool Step();
    static void Close();

    // Ends the loop after this frame, when WantsToQuit agrees.
    static void Quit();
    // Takes back a Quit of this frame; within WantsToQuit, the one that it is asked about.
    static void CancelQuit();
    // May refuse; whoever does calls Quit later. The player's wish to close the window asks too.
    static base::Callback<bool()>& WantsToQuit();

    // Each tells only changes. Paused is for machines that stop programs in the background, which desktops don't: there
    // a minimised game plays on.
    static base::Event<void(bool)>& Paused();
    static base::Event<void(bool)>& Focused();
    static base::Event<void(bool)>& Minimized();

    // For who brings the machine's news, or plays the machine.
    enum class Change : std::uint8_t { Paused, Focused, Minimized };
    static void Report(Change what, bool now);

    // Frames a second at the most; 0 is as fast as it goes.
    static void SetTargetFrameRate(int frames);
    static int TargetFrameRate();
    static void SetVSync(bool on);

    static const std::vector<std::string>& Arguments();
    // The folder of what is kept between runs; only the user may look into it. Empty before Open: nothing is kept.
    static const std::string& PersistentDataPath();
    // False when the folder can only be read, or not even that. The log says so once; nobody else needs to.
    static bool KeepsData();
    // For tests of what keeps files, without a whole program. The folder is made if need be.
    static void SetPersistentDataPath(std::string folder);
};

}
