#include "platform/input/input.h"

#include <gtest/gtest.h>

using namespace platform;
using Kind = InputEvent::Kind;
using base::operator""_sym;

namespace
{

struct InputTest : testing::Test {
    ~InputTest() override { Input::Reset(); }
    void Key(KeyCode key, bool down, bool repeated = false)
    {
        Input::Post({.kind = down ? Kind::KeyDown : Kind::KeyUp, .key = key, .repeated = repeated});
    }
};

TEST_F(InputTest, APressAndReleaseInOneFrameShowAsOneHeldFrame)
{
    Input::Post({.kind = Kind::PointerMove, .position = {5, 7}});
    Input::Post({.kind = Kind::PointerDown});
    Input::Post({.kind = Kind::PointerUp});
    Key(KeyCode::A, true);
    Input::BeginFrame();
    EXPECT_TRUE(Input::PointerHeld());
    EXPECT_TRUE(Input::AnyKeyDown());
    EXPECT_EQ(Input::PointerPosition(), (base::Vector2{5, 7}));
    EXPECT_FALSE(Input::GetKeyDown(KeyCode::A)) << "what came later waits too";
    Input::BeginFrame();
    EXPECT_FALSE(Input::PointerHeld());
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::A));
}

TEST_F(InputTest, KeysGoDownOnceAndUpWithTheFocus)
{
    Key(KeyCode::Tab, true);
    Input::BeginFrame();
    EXPECT_TRUE(Input::GetKeyDown(KeyCode::Tab));
    Key(KeyCode::Tab, true, true);
    Input::BeginFrame();
    EXPECT_FALSE(Input::GetKeyDown(KeyCode::Tab));
    EXPECT_TRUE(Input::GetKey(KeyCode::Tab));
    EXPECT_EQ(Input::Events().size(), 1u) << "text fields want the repetition";
    Input::Post({.kind = Kind::FocusLost});
    Input::BeginFrame();
    EXPECT_FALSE(Input::GetKey(KeyCode::Tab));
    EXPECT_TRUE(Input::GetKeyUp(KeyCode::Tab));
}

TEST_F(InputTest, AxesHaveTheNamesOfTheirPads)
{
    Input::Post({.kind = Kind::Wheel, .amount = 2});
    Input::Post({.kind = Kind::GamepadAxis, .number = int(PadAxis::LeftTrigger), .amount = 1});
    Input::Post({.kind = Kind::GamepadAxis, .number = int(PadAxis::LeftStickY), .amount = -0.5f});
    Input::BeginFrame();
    EXPECT_FLOAT_EQ(Input::GetAxis("Mouse ScrollWheel"_sym), 0.2f);
    EXPECT_EQ(Input::GetAxis("J_XB360Win_LeftTrigger"_sym), 1);
    EXPECT_EQ(Input::GetAxis("J_PCDS4_LeftTrigger"_sym), 1);
    EXPECT_EQ(Input::GetAxis("J_PCDS4_RightTrigger"_sym), -1) << "at rest";
    EXPECT_EQ(Input::GetAxis("J_PCDS4_LeftStick_Y"_sym), -0.5f);
    EXPECT_EQ(Input::GetAxis("none"_sym), 0);
    Input::BeginFrame();
    EXPECT_EQ(Input::GetAxis("Mouse ScrollWheel"_sym), 0);
}

TEST(KeyCode, IsFoundByItsName)
{
    EXPECT_EQ(KeyFromName("q"), KeyAt(KeyCode::A, 16));
    EXPECT_EQ(KeyFromName("F13"), KeyCode::F13);
    EXPECT_EQ(KeyFromName("Return"), KeyCode::Return);
    EXPECT_EQ(KeyFromName("F14"), KeyCode::None);
}

}
