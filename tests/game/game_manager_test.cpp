/*
 * Drives a GameManager frame by frame on a fake clock and reads back the steps into which it
 * splits each frame. Loop registers a callback that writes down each pass, and Frame prepares time
 * and input before it calls GameUpdate. A second test checks the interface scale against a table
 * of screen sizes.
 */
#include "game/app/game_manager.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "platform/app/time.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"

#include <gtest/gtest.h>

namespace game
{

namespace
{

using platform::Input;
using platform::KeyCode;
using platform::Time;

// Notes the passes of its frames, in milliseconds, and where it sees F1 pressed. Its clock only moves when it is told
// to.
struct Loop : GameManager {
    Loop()
    {
        camera = base::New<engine::OrthoCamera>();
        rootDrawable = base::New<engine::Drawable>();
        loadsSheets = false;
        // The functions capture nothing, which is why the time they read is a static member. The
        // source itself is static because its address is handed over.
        static constexpr Time::Source clock{[] { return now; }, [](double) { }};
        Time::SetSource(&clock);
        engine::EnterFrameManager::Instance().Add(this, base::Bind(this, [this](float elapsed) {
            passes += base::Concat(std::lround(elapsed * 1000), Input::GetKeyDown(KeyCode::F1) ? "+ " : " ");
            now += secondsOfPass;
        }));
    }
    ~Loop() override
    {
        // Clock source and input are shared by the whole process, so they are put back for the
        // tests that follow.
        Time::SetSource(nullptr);
        Input::Reset();
    }
    void StartGame() override { }
    std::string Frame(double seconds)
    {
        // Two calls enclose the step of the clock, so the frame lasts exactly the given seconds,
        // whatever the passes of the last frame added to the time.
        Time::BeginFrame();
        now += seconds;
        Time::BeginFrame();
        Input::Reset();
        platform::InjectedInput::Press(KeyCode::F1);
        Input::BeginFrame();
        passes.clear();
        GameUpdate();
        return passes;
    }

    static inline double now = 0;
    double secondsOfPass = 0;
    std::string passes;
};

}

TEST(GameManager, PlaysSlowFramesInShortSteps)
{
    Loop loop;
    EXPECT_EQ(loop.Frame(0.016), "16+ ");
    EXPECT_EQ(loop.Frame(0.2), "50+ 50 50 50 ");
    EXPECT_EQ(loop.Frame(2), "50+ 50 50 50 50 50 ") << "a stall counts in part";
    loop.TimeScale = 1.9f;
    // 200 ms at a time scale of 1.9 are 380 ms of play: seven passes of 50 and a rest of 30.
    EXPECT_EQ(loop.Frame(0.2), "50+ 50 50 50 50 50 50 30 ");
    loop.secondsOfPass = 0.03;
    EXPECT_EQ(loop.Frame(0.2), "50+ 300 ") << "a slow machine doesn't get slower";
}

TEST(GameManager, ShowsTheInterfaceInASizeThatSuitsTheScreen)
{
    // Sizes are measured against 1280 x 720 by the tighter side: 1008 / 720 = 1.4 and 800 / 1280 =
    // 0.625. Ratios a little above 1 give 1, as with 960 / 720 = 1.33, and 2160 / 720 = 3 gives
    // 2.75.
    const struct {
        base::Vector2 screen;
        float scale;
    } cases[] = {{{640, 360}, 0.5f}, {{1280, 720}, 1}, {{1920, 960}, 1}, {{1920, 1008}, 1.4f}, {{1920, 1080}, 1.5f},
        {{2560, 1440}, 2}, {{3200, 1800}, 2.5f}, {{3840, 2160}, 2.75f}, {{1600, 1200}, 1}, {{800, 600}, 0.625f}};
    for (const auto& [screen, scale] : cases)
        EXPECT_EQ(GameManager::ScaleFor(screen), scale) << screen.x << " x " << screen.y;
}

}
