#include "platform/app/application.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "platform/app/frame_limiter.h"
#include "platform/app/sdl_events.h"
#include "platform/app/system.h"
#include "platform/app/time.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "platform/input/gamepads.h"
#include "platform/input/gui.h"
#include "platform/input/input.h"
#include "platform/sound/audio_source.h"
#include "platform/web/web_request.h"

#include <SDL.h>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <malloc.h>
#include <unistd.h>

namespace platform
{

namespace
{

struct State {
    Program* program = nullptr;
    bool started = false;
    bool hasPads = false;
    FrameLimiter limiter;
    int targetFrameRate = 60;
    bool vsync = false;

    base::Callback<bool()> wantsToQuit;
    bool quitAsked = false;
    bool beingAsked = false;
    bool refused = false;
    bool endsLater = false; // the last wish to quit was refused: the program will end by itself
    bool screenIsGone = false;
    std::vector<std::string> nextProgram;

    struct Fact {
        bool now = false;
        base::Event<void(bool)> changed;
    };
    Fact paused;
    Fact focused{.now = true};
    Fact minimized;

    std::vector<std::string> arguments;
    std::string dataFolder;
    bool keepsData = false;
    std::string lastFailure;
};

std::unique_ptr<State>& Slot()
{
    static auto& state = *new auto(std::make_unique<State>());
    return state;
}

State& All()
{
    return *Slot();
}

// The user's data folder by the XDG convention.
std::string UserDataFolder()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/')
        return base::Concat(data, "/ostvars");
    const char* home = std::getenv("HOME");
    return home && *home ? base::Concat(home, "/.local/share/ostvars") : "";
}

std::string ContentFolder()
{
    const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetBasePath(), &SDL_free);
    return base::Concat(folder ? folder.get() : "./", "content");
}

// Catches exceptions, so that they end only the called function. Repeated ones are logged once.
template <class F>
bool Guarded(F code)
{
    try {
        code();
        return true;
    } catch (const std::exception& error) {
        if (std::exchange(All().lastFailure, error.what()) != error.what())
            base::Log::Error(base::Concat("exception in the frame: ", error.what()));
        return false;
    }
}

bool Call(void (Program::*method)())
{
    return Guarded([method] { (All().program->*method)(); });
}

// Returns only if it fails.
int Become(std::vector<std::string>& program)
{
    std::vector<char*> arguments;
    for (std::string& argument : program)
        arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    execv(arguments[0], arguments.data());
    base::Log::Error(base::Concat(program[0], " can't be started: ", std::strerror(errno)));
    return 1;
}

// SDL turns SIGINT and SIGTERM into a wish to quit. Call this after SDL has begun to.
void HandleOtherSignals()
{
    // A closed terminal may send it twice, but a second wish to quit would interrupt the last save.
    static std::atomic_flag hungUp;
    hungUp.clear();
    const auto hangUp = [](int) {
        if (!hungUp.test_and_set())
            std::raise(SIGTERM);
    };
    if (std::signal(SIGHUP, hangUp) == SIG_IGN)
        std::signal(SIGHUP, SIG_IGN); // started by nohup
    // Whoever reads the game's messages may end before it. Unlike SIG_IGN, programs started from here don't inherit
    // this.
    std::signal(SIGPIPE, [](int) { });
}

// The display server has ended, as it does when the user logs out. Xlib ends the program once this returns, so the last
// save is done in here. SDL and the graphics driver stay interrupted and may hold locks: the window isn't touched
// again.
int FinishWithoutScreen(void*)
{
    State& state = All();
    if (!state.started)
        std::_Exit(1);
    base::Log::Info("the screen is gone, so the game closes");
    state.screenIsGone = true;
    Window::Abandon();
    if (!state.endsLater)
        Application::Quit();
    while (Application::Step()) { }
    Application::Close();
    std::_Exit(0);
}

// SDL loads Xlib only where it is needed.
void HandleLostScreen()
{
    const char* driver = SDL_GetCurrentVideoDriver();
    void* xlib = driver && driver == std::string_view("x11") ? SDL_LoadObject("libX11.so.6") : nullptr;
    using Handler = int (*)(void*);
    if (void* set = xlib ? SDL_LoadFunction(xlib, "XSetIOErrorHandler") : nullptr)
        reinterpret_cast<Handler (*)(Handler)>(set)(&FinishWithoutScreen);
}

bool OpenDevices(const Application::Options& options)
{
    using Display = Application::Display;
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_APP_NAME, options.window.title.c_str());
    if (SDL_InitSubSystem(SDL_INIT_EVENTS) != 0)
        base::Log::Warning(base::Concat("no events from the machine: ", SDL_GetError()));
    HandleOtherSignals();
    if (options.display == Display::None)
        Window::OpenNull(options.window.width, options.window.height);
    else {
        if (options.display == Display::OffScreen)
            SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
        if (!Window::Open(options.window))
            return false;
        HandleLostScreen();
        if (options.display == Display::Screen && !System::HasDesktop() && !std::getenv("SDL_VIDEODRIVER")) {
            base::Log::Error("there is no screen to play on (--off-screen does without)");
            return false;
        }
    }
    if (options.display == Display::Screen) {
        All().hasPads = SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) == 0;
        if (All().hasPads)
            Gamepads::Open(); // the first screen asks for them
        else
            base::Log::Warning(base::Concat("no gamepads: ", SDL_GetError()));
    } else {
        SDL_setenv("ALSOFT_DRIVERS", "null", 0); // no sound without a visible window
    }
    AudioDevice::Open();
    return true;
}

bool GoesOn()
{
    State& state = All();
    if (!std::exchange(state.quitAsked, false) || !state.program)
        return state.program != nullptr;
    state.refused = false;
    const base::Scoped asking(state.beingAsked, true);
    bool agreed = true;
    Guarded([&] { agreed = !state.wantsToQuit || state.wantsToQuit(); });
    state.endsLater = !agreed || state.refused;
    return state.endsLater;
}

}

Application::Options Application::ReadArguments(Switches& line)
{
    Options options;
    options.arguments = line.Arguments();
    std::tie(options.window.width, options.window.height)
        = line.Size("--size", {options.window.width, options.window.height});
    options.window.fullScreen = line.Has("--full-screen");
    if (line.Has("--off-screen"))
        options.display = Display::OffScreen;
    if (line.Has("--no-window"))
        options.display = Display::None;
    options.resources = line.Text("--resources");
    options.data = line.Text("--data");
    options.speed = static_cast<float>(line.Number("--speed", options.speed, 0.01, 1000));
    options.fixedStep = static_cast<float>(line.Number("--step", options.fixedStep, 0, 10));
    return options;
}

int Application::Run(const Options& options, Program& program)
{
    if (!Open(options, program))
        return 1;
    while (Step()) { }
    std::vector<std::string> next = std::move(All().nextProgram);
    Close();
    return next.empty() ? 0 : Become(next);
}

bool Application::Open(const Options& options, Program& program)
{
    State& state = All();
    assert(!state.program && "there is one application at a time");
    state.program = &program;
    state.arguments = options.arguments;
    // A freed picture goes back to the system at once. By itself the library would soon keep such blocks, with holes
    // between them.
    constexpr int large = 1024 * 1024;
    mallopt(M_MMAP_THRESHOLD, large);
    SetPersistentDataPath(options.data.empty() ? UserDataFolder() : options.data);
    if (state.keepsData)
        base::Log::WriteToFile(state.dataFolder + "/log.txt");
    Resources::SetRoot(options.resources.empty() ? ContentFolder() : options.resources);
    Input::Reset();
    if (!OpenDevices(options)) {
        Close();
        return false;
    }
    Time::Reset();
    Time::SetSpeed(options.speed);
    Time::SetFixedStep(options.fixedStep);
    state.started = Call(&Program::Awake) && Call(&Program::Start);
    if (state.started)
        return true;
    Close();
    return false;
}

bool Application::Step()
{
    State& state = All();
    if (!state.screenIsGone)
        Guarded(&PumpSdlEvents);
    Time::BeginFrame();
    Input::BeginFrame();
    Worker::Deliver();
    Call(&Program::GameUpdate);
    Gui::Run([] { Call(&Program::Gui); });
    if (!state.minimized.now) {
        Call(&Program::Draw);
        Gui::Draw();
    }
    AudioDevice::Update();
    Window::Swap();
    base::Object::Sweep();
    if (!GoesOn())
        return false;
    if (Time::FixedStep() == 0) {
        // With vertical sync the display limits the frame rate. The limit here is slightly higher, for hidden windows,
        // where the display doesn't wait.
        const int rate = state.vsync ? state.targetFrameRate + state.targetFrameRate / 10 : state.targetFrameRate;
        Time::SleepUntil(state.limiter.NextFrame(Time::Now(), rate));
    }
    return true;
}

void Application::Close()
{
    State& state = All();
    if (!state.program)
        return;
    if (std::exchange(state.started, false))
        Call(&Program::Quitting);
    // Stop what delivers results first, then sound, graphics and the window.
    WebRequest::Stop();
    Worker::Stop();
    AudioDevice::Close();
    Gamepads::Close();
    if (state.hasPads)
        SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
    Window::Close();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
    Input::Reset();
    Time::Reset();
    base::Log::WriteToFile({});
    base::Object::Sweep();
    Slot() = std::make_unique<State>();
}

void Application::Quit()
{
    All().quitAsked = true;
}

void Application::QuitInto(std::vector<std::string> program)
{
    All().nextProgram = std::move(program);
    Quit();
}

const std::vector<std::string>& Application::NextProgram()
{
    return All().nextProgram;
}

void Application::CancelQuit()
{
    State& state = All();
    state.nextProgram.clear();
    if (state.beingAsked)
        state.refused = true;
    else
        state.quitAsked = false;
}

base::Callback<bool()>& Application::WantsToQuit()
{
    return All().wantsToQuit;
}

base::Event<void(bool)>& Application::Paused()
{
    return All().paused.changed;
}

base::Event<void(bool)>& Application::Focused()
{
    return All().focused.changed;
}

base::Event<void(bool)>& Application::Minimized()
{
    return All().minimized.changed;
}

void Application::Report(Change what, bool now)
{
    State& state = All();
    State::Fact& fact = what == Change::Paused ? state.paused
        : what == Change::Focused              ? state.focused
                                               : state.minimized;
    if (std::exchange(fact.now, now) != now)
        fact.changed(now);
}

void Application::SetTargetFrameRate(int frames)
{
    All().targetFrameRate = frames;
}

void Application::SetVSync(bool on)
{
    All().vsync = on;
    Window::SetVSync(on);
}

const std::vector<std::string>& Application::Arguments()
{
    return All().arguments;
}

const std::string& Application::PersistentDataPath()
{
    return All().dataFolder;
}

bool Application::KeepsData()
{
    return All().keepsData;
}

void Application::SetPersistentDataPath(std::string folder)
{
    State& state = All();
    std::error_code error;
    if (!folder.empty() && std::filesystem::create_directories(folder, error))
        std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    if (!folder.empty() && !error)
        error = TryToWriteIn(folder);
    if (error)
        base::Log::Error(base::Concat("settings, login and downloads of this run will be lost: the folder ", folder,
            " can't be written: ", error.message()));
    state.keepsData = !folder.empty() && !error;
    state.dataFolder = std::move(folder);
}

}
