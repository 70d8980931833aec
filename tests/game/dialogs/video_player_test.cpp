/*
 * Plays scripted films in the video player dialog and checks its time labels, fading controls,
 * gamepad handling, music mute and behaviour when the download fails. The fixture answers web
 * requests itself, so the address alone decides what a test gets. Loading and decoding run on
 * other threads, so tests wait with Becomes until a label such as the film's length shows up, and
 * only then look at the rest. The music has to be audible again once a dialog has closed,
 * whichever way that happened.
 */
#include "base/log.h"
#include "engine/core/sound_player.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/dialogs/stream/video_player_dialog.h"
#include "platform/web/web_request.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/film.h"

#include <thread>

namespace game
{

namespace
{

class VideoPlayer : public DialogScreen
{
protected:
    VideoPlayer()
    {
        // Addresses ending in "film" succeed, which includes "long film"; others get a 404. The
        // usual film lasts 4 seconds, and the long one a thousand times that, 4000 seconds or
        // 01:06:40.
        platform::WebRequest::SetScript([](const std::string& url, const std::string&) {
            return platform::WebRequest::Answer{url.ends_with("film") ? 200 : 404,
                Film(std::vector<base::Color32>(40, {250, 0, 0, 255}), url.ends_with("long film") ? 1000 : 1)};
        });
    }
    ~VideoPlayer() override
    {
        // The script is set for the whole process, so it has to be taken back before the next
        // test.
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"Icon_PlayPause", "Icon_Volume", "Icon_Social_Youtube", "circle_16", "circle_32"});
    }
    // Workers decode it meanwhile.
    template <class F>
    static bool Becomes(const F& condition)
    {
        // Tests the condition before playing on, so one that already holds costs no film time.
        // Steps of 0.1 are fine enough not to jump over a label that stands for a whole second. It
        // gives up after 5000 rounds, at least 10 real seconds of sleep.
        for (int i = 0; i < 5000; ++i) {
            if (condition())
                return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            Play(0.1f);
        }
        return false;
    }
};

TEST_F(VideoPlayer, PlaysAndIsRemembered)
{
    VideoPlayerDialog& dialog = dialogs.ShowVideoPlayerDialog("http://web/film", "http://web/page");
    EXPECT_TRUE(engine::MusicChannel::GetMute());
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "00:04") != nullptr; }));
    EXPECT_EQ(dialog.DialogWidth, 740);
    EXPECT_EQ(dialog.DialogHeight, 370);
    EXPECT_TRUE(Becomes([&] { return FindText(dialog, "00:02") != nullptr; }));
    dialog.Hide();
    EXPECT_FALSE(dialog.Active());
    EXPECT_FALSE(engine::MusicChannel::GetMute());
    dialogs.ShowVideoPlayerDialog("http://web/film", "http://web/page");
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "00:04") != nullptr; }));
    // Checked without waiting: the reopened film has to resume where it was hidden, not start from
    // zero.
    EXPECT_TRUE(FindText(dialog, "00:02"));
    dialog.Hide();
}

TEST_F(VideoPlayer, ControlsFadeUnlessThePointerIsOnOne)
{
    VideoPlayerDialog& dialog = dialogs.ShowVideoPlayerDialog("http://web/film", "http://web/page");
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "00:04") != nullptr; }));
    const engine::Drawable& time = *FindText(dialog, "00:04");
    // The length label serves as a handle on the group of controls that fades as a whole.
    const engine::Drawable& controls = *time.Parent();
    EXPECT_TRUE(Becomes([&] { return controls.Alpha() == 0; }));
    platform::InjectedInput::MoveTo({400, 300});
    Play(0.2f);
    EXPECT_EQ(controls.Alpha(), 1);
    // The pointer's y runs opposite to the drawable's on a screen 600 high, hence the subtraction.
    // The 5 moves it inside the label.
    platform::InjectedInput::MoveTo({float(time.ScreenX()) + 5, 600 - float(time.ScreenY()) - 5});
    Play(3);
    EXPECT_EQ(controls.Alpha(), 1);
    dialog.Hide();
}

TEST_F(VideoPlayer, GamepadsSeekMuteAndClose)
{
    using enum engine::GamepadButtonMode;
    MakeGraphics({"ConsoleContextBG", "UI_Gamepad_Buttons_Xbox"});
    engine::EngineSettings::Instance().IsConsole = true;
    VideoPlayerDialog& dialog = dialogs.ShowVideoPlayerDialog("http://web/film", "http://web/other");
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "00:04") != nullptr; }));
    dialog.OnGamepadOwnerButton(engine::GamepadButton::A, Down);
    Play(0.2f);
    for (int i = 0; i < 2; ++i) // 1.2 to the power of 4 seconds each
        dialog.OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Sustain, {1, 0});
    EXPECT_TRUE(FindText(dialog, "00:04"));
    // Each push moves 1.2^4, about 2.07 seconds. Two pushes forward stop at the end, 4, so one
    // back gives 1.93, shown as 00:01. Without that stop it would be at least 2.07 and show 00:02.
    dialog.OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Sustain, {-1, 0});
    EXPECT_TRUE(Becomes([&] { return FindText(dialog, "00:01") != nullptr; }));
    EXPECT_TRUE(dialog.OnGamepadOwnerButton(engine::GamepadButton::X, Down));
    EXPECT_TRUE(dialog.OnGamepadOwnerButton(engine::GamepadButton::B, Down));
    EXPECT_FALSE(dialog.Active());
    EXPECT_FALSE(engine::MusicChannel::GetMute());
}

TEST_F(VideoPlayer, HasRoomForHoursAfterAShortVideo)
{
    VideoPlayerDialog& dialog = dialogs.ShowVideoPlayerDialog("http://web/film", "");
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "00:04") != nullptr; }));
    dialog.Hide();
    dialogs.ShowVideoPlayerDialog("http://web/long film", "");
    ASSERT_TRUE(Becomes([&] { return FindText(dialog, "01:06:40") != nullptr; }));
    // The label held the shorter 00:04 before; the longer text must not wrap.
    EXPECT_EQ(FindText(dialog, "01:06:40")->NumTextLines(), 1);
    dialog.Hide();
}

TEST_F(VideoPlayer, ClosesWithoutAVideo)
{
    VideoPlayerDialog& dialog = dialogs.ShowVideoPlayerDialog("http://web/none", "");
    EXPECT_TRUE(Becomes([&] { return !dialog.Active(); }));
    EXPECT_FALSE(engine::MusicChannel::GetMute());
    // Takes the expected warning out of the log.
    base::Log::TakeWarnings({"no video from http://web/none: code 404"});
}

}

}
