/*
 * Posts made-up events and checks how they are spread over frames. Each BeginFrame takes from the
 * queue what one frame can show without hiding a press, a release or a combination, and the rest
 * waits until IsIdle says that nothing is left. The number and place of the BeginFrame calls is
 * therefore part of what is tested: one more or less changes what the queries answer. Input is
 * static, so the fixture resets it after each test. The test of key names at the end needs no
 * events.
 */
#include "platform/input/input.h"

#include "base/text.h"
#include "platform/input/injected_input.h"

#include <gtest/gtest.h>

using namespace platform;
using Kind = InputEvent::Kind;
using base::operator""_sym;

namespace
{

struct InputTest : testing::Test {
    ~InputTest() override { Input::Reset(); }

    // The pointer's state in the next frames, until no event waits.
    static std::string Frames()
    {
        std::string seen;
        // Asking IsIdle after the frame keeps the frame of the last event in the list, and an
        // empty queue still gives one entry.
        do {
            Input::BeginFrame();
            seen += base::Concat(Input::PointerHeld() ? "down" : "up", "@", Input::PointerPosition().x, " ");
        } while (!Input::IsIdle());
        return seen;
    }
};

TEST_F(InputTest, NoPressIsMissedAndEachIsSeenInItsPlace)
{
    // Press and release in one frame would leave the pointer up and the click unseen, so the
    // release is held back for a second frame.
    InjectedInput::Click({5, 7});
    EXPECT_EQ(Frames(), "down@5 up@5 ") << "within one frame of the machine";
    InjectedInput::Click({8, 7});
    InjectedInput::Click({9, 7});
    EXPECT_EQ(Frames(), "down@8 up@8 down@9 up@9 ");
    // Without a position the pointer stays at 9. The move to 100 comes after the second press and
    // waits, so that the press is seen where it happened; the release then shares the frame of the
    // move.
    InjectedInput::Press();
    InjectedInput::Release();
    InjectedInput::Press();
    InjectedInput::MoveTo({100, 7});
    InjectedInput::Release();
    EXPECT_EQ(Frames(), "down@9 up@9 down@9 up@100 ");
    // Three steps of 10 after the press at 0. The release shares the frame of the last move, which
    // makes four entries and not five.
    InjectedInput::Drag({0, 0}, {30, 0}, 3);
    EXPECT_EQ(Frames(), "down@0 down@10 down@20 up@30 ");
}

TEST_F(InputTest, WhatComesLaterWaitsToo)
{
    InjectedInput::Click({5, 7});
    // Nothing overtakes: the release of the click has to wait for the second frame, and so this
    // key waits behind it, although it would not get in the way of the press.
    InjectedInput::Press(KeyCode::A);
    Input::BeginFrame();
    EXPECT_TRUE(Input::AnyKeyDown());
    // The key that is down in this frame is the pointer's press, which AnyKeyDown counts too.
    EXPECT_FALSE(Input::GetKeyDown(KeyCode::A));
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::A));
}

TEST_F(InputTest, KeysCountForWhatIsPressedWithThem)
{
    InjectedInput::Press(KeyCode::LeftAlt);
    Input::BeginFrame();
    InjectedInput::Press(KeyCode::Left);
    // Let go before the other key, as quick fingers do. Taken into the same frame as the press of
    // Left, it would hide that both were held together.
    InjectedInput::Release(KeyCode::LeftAlt);
    InjectedInput::Release(KeyCode::Left);
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Left) && Input::GetKey(KeyCode::LeftAlt));
    Input::BeginFrame();
    EXPECT_FALSE(Input::GetKey(KeyCode::LeftAlt));

    InjectedInput::Press(KeyCode::LeftShift);
    InjectedInput::Click({5, 7});
    InjectedInput::Release(KeyCode::LeftShift);
    // Shift has to last over the press and the release of the click; its own release comes in a
    // frame after these two.
    for (const bool held : {true, false}) {
        Input::BeginFrame();
        EXPECT_TRUE(Input::PointerHeld() == held && Input::GetKey(KeyCode::LeftShift));
    }
}

TEST_F(InputTest, TypesATextWithItsKeys)
{
    InjectedInput::Type("aaß 1");
    std::string text;
    int pressed = 0;
    do {
        Input::BeginFrame();
        // The letters are gathered from every frame, because a text can be spread over several:
        // the second "a" needs its key up and down again, which one frame cannot show.
        for (const InputEvent& event : Input::Events())
            text += event.text;
        pressed += Input::GetKeyDown(KeyCode::A);
    } while (!Input::IsIdle());
    EXPECT_EQ(text, "aaß 1");
    EXPECT_EQ(pressed, 2);
}

TEST_F(InputTest, WhatFollowsTheEndOfATextIsForTheGame)
{
    // While typing, the letters and the Return fit into one frame, without one for each press. The
    // frame still ends behind the Return, so the Escape waits until the game can have said that
    // typing is over.
    Input::SetTyping(true);
    InjectedInput::Type("ab");
    InjectedInput::Tap(KeyCode::Return);
    InjectedInput::Press(KeyCode::Escape);
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Return) && !Input::GetKey(KeyCode::Escape));
    Input::SetTyping(false);
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Escape));
}

TEST_F(InputTest, AQuickGamepadIsNotFollowedForLong)
{
    constexpr KeyCode button = KeyCode::JoystickButton0;
    for (int i = 0; i < 50; ++i) {
        InjectedInput::Axis(PadAxis::DPadX, 1);
        InjectedInput::Axis(PadAxis::DPadX, 0);
        InjectedInput::Tap(button);
    }
    // Whatever is skipped, the last state has to be right: the button up and the pad pushed to the
    // left.
    InjectedInput::Axis(PadAxis::DPadX, -1);
    int presses = 0;
    // One by one, fifty taps would need at least a hundred frames. Twelve have to empty the queue,
    // so some of the taps are dropped, but three or more must still be seen.
    for (int frame = 0; frame < 12; ++frame) {
        Input::BeginFrame();
        presses += Input::GetKeyDown(button);
    }
    EXPECT_GE(presses, 3);
    EXPECT_TRUE(Input::IsIdle() && !Input::GetKey(button));
    EXPECT_EQ(Input::GetAxis("J_XB360Win_DPad_X"_sym), -1);
}

TEST_F(InputTest, FingersShowWhereTheyWere)
{
    // An amount of 1 means that the finger is there, 0 that it has been lifted.
    const auto touch = [](int finger, float x, bool there) {
        Input::Post({.kind = Kind::Touch, .number = finger, .amount = there ? 1.0f : 0.0f, .position = {x, 0}});
    };
    touch(0, 10, true);
    touch(1, 50, true);
    Input::BeginFrame();
    touch(1, 60, true);
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_EQ(Input::Touches()[1].previous.x, 50);
    EXPECT_EQ(Input::Touches()[1].position.x, 60);
    // Finger 0 is gone from the list, while finger 2 came and went between two frames and still
    // gets one. With finger 1 that makes two, and one in the frame after.
    touch(0, 10, false);
    touch(2, 5, true);
    touch(2, 5, false);
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 2u) << "a short touch is seen for a frame";
    Input::BeginFrame();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, 1);
}

TEST_F(InputTest, KeysGoDownOnceAndUpWithTheFocus)
{
    InjectedInput::Press(KeyCode::Tab);
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Tab));
    // The key is already held, so the repetition is no new press for GetKeyDown, but it stays in
    // the list of events.
    Input::Post({.kind = Kind::KeyDown, .key = KeyCode::Tab, .repeated = true});
    Input::BeginFrame();
    EXPECT_FALSE(Input::GetKeyDown(KeyCode::Tab));
    EXPECT_TRUE(Input::GetKey(KeyCode::Tab));
    EXPECT_EQ(Input::Events().size(), 1u) << "text fields want the repetition";
    // No release of the key is posted. Losing the focus lets go of it, and GetKeyUp reports that
    // like a real release.
    Input::Post({.kind = Kind::FocusLost});
    Input::BeginFrame();
    EXPECT_FALSE(Input::GetKey(KeyCode::Tab));
    EXPECT_TRUE(Input::GetKeyUp(KeyCode::Tab));
}

TEST_F(InputTest, AxesHaveTheNamesOfTheirPads)
{
    InjectedInput::Wheel(2);
    InjectedInput::Axis(PadAxis::LeftTrigger, 1);
    InjectedInput::Axis(PadAxis::LeftStickY, -0.5f);
    InjectedInput::Axis(PadAxis::DPadX, 1);
    InjectedInput::Axis(PadAxis::DPadX, 0);
    Input::BeginFrame();
    // A notch of the wheel counts a tenth on this axis, so two give 0.2. They count for one frame,
    // as the end of the test checks.
    EXPECT_FLOAT_EQ(Input::GetAxis("Mouse ScrollWheel"_sym), 0.2f);
    EXPECT_EQ(Input::GetAxis("J_XB360Win_LeftTrigger"_sym), 1);
    EXPECT_EQ(Input::GetAxis("J_PCDS4_LeftTrigger"_sym), 1);
    // Under this name a trigger runs from -1 to 1, so one that was never moved reads -1 and not 0.
    EXPECT_EQ(Input::GetAxis("J_PCDS4_RightTrigger"_sym), -1) << "at rest";
    EXPECT_EQ(Input::GetAxis("J_PCDS4_LeftStick_Y"_sym), -0.5f);
    EXPECT_EQ(Input::GetAxis("J_XB360Win_DPad_X"_sym), 1) << "a short tap is seen for a frame";
    EXPECT_EQ(Input::GetAxis("none"_sym), 0);
    Input::BeginFrame();
    EXPECT_EQ(Input::GetAxis("J_XB360Win_DPad_X"_sym), 0);
    EXPECT_EQ(Input::GetAxis("Mouse ScrollWheel"_sym), 0);
}

TEST_F(InputTest, PartsOfWheelNotchesAddUp)
{
    // Gives each part a frame of its own and adds up the whole notches reported; the fraction left
    // over stays in Input for the next call.
    const auto turn = [](std::initializer_list<float> parts) {
        int notches = 0;
        for (const float part : parts) {
            InjectedInput::Wheel(part);
            Input::BeginFrame();
            notches += Input::WheelNotches();
        }
        return notches;
    };
    EXPECT_EQ(turn({1, -1, -1, 2}), 1);
    EXPECT_EQ(turn({.1f, .1f, .1f, .1f, .1f, .1f, .1f, .1f, .1f}), 0);
    // The nine tenths from the call before are still there, and this one completes the notch.
    EXPECT_EQ(turn({.1f}), 1);
    // Makes -2.1 in all: two notches, with -0.1 left over.
    EXPECT_EQ(turn({-.7f, -.7f, -.7f}), -2);
    // The change of direction drops those -0.1. Were they kept, this and the next tenth would only
    // reach 0.9 and give no notch.
    EXPECT_EQ(turn({.9f}), 0) << "turned back";
    EXPECT_EQ(turn({.1f}), 1);
    Input::BeginFrame();
    EXPECT_EQ(Input::WheelNotches(), 0);
}

TEST(KeyCode, IsFoundByItsName)
{
    EXPECT_EQ(KeyFromName("q"), KeyAt(KeyCode::A, 16));
    EXPECT_EQ(KeyFromName("F13"), KeyCode::F13);
    EXPECT_EQ(KeyFromName("Return"), KeyCode::Return);
    // A name that belongs to no key gives None.
    EXPECT_EQ(KeyFromName("F14"), KeyCode::None);
}

}
