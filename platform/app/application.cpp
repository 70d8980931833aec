#include "platform/app/application.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/app/sdl_events.h"
#include "platform/app/time.h"
#include "platform/app/worker.h"
#include "platform/input/input.h"
#include "platform/sound/audio_source.h"
#include "platform/web/web_request.h"

#include <SDL.h>
#include <chrono>
#include <thread>

namespace platform
{

namespace
{

struct State {
    base::Callback<bool()> wantsToQuit;
    base::Event<void(bool)> paused;
    base::Event<void(bool)> focused;
    base::Event<void(bool)> minimized;
    int targetFrameRate = 60;
    bool quitAsked = false;
};

State& All()
{
    static State& state = *new State;
    return state;
}

// Sleeps until the frame's share of a second has passed. Frames keep their beat: one that was late doesn't shift those
// after it, unless it missed a whole one.
class FrameLimiter
{
public:
    void Wait(int frameRate)
    {
        using namespace std::chrono;
        if (frameRate <= 0)
            return;
        const auto step = duration_cast<Clock::duration>(duration<double>(1.0 / frameRate));
        next += step;
        const Clock::time_point now = Clock::now();
        if (next + step < now)
            next = now;
        else
            std::this_thread::sleep_until(next);
    }

private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point next = Clock::now();
};

bool OpenWindow(const Application::Options& options)
{
    if (options.offscreen)
        SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (!Window::Open(options.window))
        return false;
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
        base::Log::Warning(base::Concat("no gamepads: ", SDL_GetError()));
    return true;
}

}

int Application::Run(const Options& options, Program& program)
{
    State& state = All();
    if (!OpenWindow(options))
        return 1;
    Time::Reset();
    Input::Reset();
    AudioDevice::Open();
    state.quitAsked = false;
    program.Awake();
    program.Start();
    FrameLimiter limiter;
    for (bool running = true; running;) {
        PumpSdlEvents();
        Time::BeginFrame();
        Input::BeginFrame();
        Worker::Deliver();
        program.GameUpdate();
        program.Gui();
        program.Draw();
        AudioDevice::Update();
        Window::Swap();
        base::Object::Sweep();
        if (std::exchange(state.quitAsked, false))
            running = state.wantsToQuit && !state.wantsToQuit();
        else if (Time::FixedStep() == 0)
            limiter.Wait(state.targetFrameRate);
    }
    program.Quitting();
    state.wantsToQuit = nullptr;
    state.paused.Clear();
    state.focused.Clear();
    state.minimized.Clear();
    WebRequest::Stop();
    Worker::Stop();
    AudioDevice::Close();
    CloseSdlDevices();
    Window::Close();
    return 0;
}

void Application::Quit()
{
    All().quitAsked = true;
}

void Application::CancelQuit()
{
    All().quitAsked = false;
}

base::Callback<bool()>& Application::WantsToQuit()
{
    return All().wantsToQuit;
}

base::Event<void(bool)>& Application::Paused()
{
    return All().paused;
}

base::Event<void(bool)>& Application::Focused()
{
    return All().focused;
}

base::Event<void(bool)>& Application::Minimized()
{
    return All().minimized;
}

void Application::SetTargetFrameRate(int frames)
{
    All().targetFrameRate = frames;
}

int Application::TargetFrameRate()
{
    return All().targetFrameRate;
}

void Application::OpenUrl(std::string_view address)
{
    const std::string lower = base::ToLower(address);
    if (!lower.starts_with("https://") && !lower.starts_with("http://")) {
        base::Log::Warning(base::Concat("not opened, since it is no web address: ", address.substr(0, 100)));
        return;
    }
    if (SDL_OpenURL(std::string(address).c_str()) != 0)
        base::Log::Warning(base::Concat("no browser opens ", address));
}

}
