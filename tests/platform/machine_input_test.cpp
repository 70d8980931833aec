// Input from SDL: real events, and a virtual gamepad.
#include "platform/app/application.h"
#include "platform/app/window.h"
#include "platform/input/input.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/virtual_gamepad.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace platform;
using base::operator""_sym;

namespace
{

struct MachineInput : testing::Test {
    MachineInput()
    {
        // The window is off screen and may not have the focus, without which SDL would hold back
        // joystick events. The hint has to be set before the application opens.
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
        opened = Application::Open({.window = {.width = 400, .height = 300},
                                       .display = Application::Display::OffScreen,
                                       .data = folder.Path(),
                                       .fixedStep = 0.01f},
            *program);
        // Opening a window leaves events of its own. Without them each test starts with just what
        // it pushes.
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
    }
    // Runs before the members are destroyed, so the program and the folder still exist while the
    // application closes.
    ~MachineInput() override { Application::Close(); }

    TemporaryFolder folder;
    base::Ref<Program> program = base::New<Program>();
    bool opened = false;
};

// Puts the click into SDL's own queue, in window coordinates with y down. It gets to Input with
// the next Application::Step.
void Button(Uint32 type, int x, int y)
{
    SDL_Event event{};
    event.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y};
    SDL_PushEvent(&event);
}

// `place` is where the key lies on the keyboard and `sign` what the layout puts on it. The two are
// set apart so that other layouts can be tried.
void Key(Uint32 type, SDL_Scancode place, SDL_Keycode sign, bool repeated = false)
{
    SDL_Event event{};
    event.key = {.type = type, .repeat = repeated, .keysym = {.scancode = place, .sym = sign}};
    SDL_PushEvent(&event);
}

TEST_F(MachineInput, ThePointerHasItsYUp)
{
    ASSERT_TRUE(opened);
    Button(SDL_MOUSEBUTTONDOWN, 10, 20);
    Button(SDL_MOUSEBUTTONUP, 10, 20);
    Application::Step();
    EXPECT_TRUE(Input::PointerHeld());
    // The window is 300 high, so 20 from the top is 280 from the bottom.
    EXPECT_EQ(Input::PointerPosition(), (base::Vector2{10, 280}));
    Application::Step();
    EXPECT_FALSE(Input::PointerHeld());
}

TEST_F(MachineInput, AClickingMachineDoesNotRunAhead)
{
    // Shown one by one, a hundred clicks would take at least two hundred frames. The queue has to
    // be empty after twenty, with the pointer up, so all but four clicks and four presses of the
    // key are dropped.
    for (int i = 0; i < 100; ++i) { // in one slow frame
        Button(SDL_MOUSEBUTTONDOWN, 10 + i % 2, 20);
        Button(SDL_MOUSEBUTTONUP, 10 + i % 2, 20);
        Key(SDL_KEYDOWN, SDL_SCANCODE_F1, SDLK_F1);
        Key(SDL_KEYUP, SDL_SCANCODE_F1, SDLK_F1);
    }
    int clicks = 0, keys = 0;
    for (int frame = 0; frame < 20; ++frame) {
        Application::Step();
        clicks += Input::PointerHeld();
        keys += Input::GetKeyDown(KeyCode::F1);
    }
    EXPECT_TRUE(Input::IsIdle());
    EXPECT_FALSE(Input::PointerHeld());
    EXPECT_EQ(clicks, 4);
    EXPECT_EQ(keys, 4);
}

TEST_F(MachineInput, AClickIsSeenAfterALongMove)
{
    // Moves with no button held do not need a frame each: a single step has to get past all fifty
    // and reach the press behind them.
    for (int x = 0; x < 50; ++x) {
        SDL_Event event{};
        event.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = 20};
        SDL_PushEvent(&event);
    }
    Button(SDL_MOUSEBUTTONDOWN, 50, 20);
    Application::Step();
    EXPECT_TRUE(Input::PointerHeld());
}

TEST_F(MachineInput, KeysAreWhatTheirCapSays)
{
    struct Case {
        SDL_Scancode place;
        SDL_Keycode sign;
        KeyCode key;
    };
    // A Latin letter counts by its sign, wherever it lies: "a" on the place of Q is A. Otherwise
    // the place can decide: a minus on the place of 6 is Alpha6, and the sign 0x43e on that of J
    // is J. A key without a code still sends an event, with None.
    const Case cases[] = {{SDL_SCANCODE_Q, SDLK_a, KeyCode::A}, {SDL_SCANCODE_Z, SDLK_y, KeyAt(KeyCode::A, 24)},
        {SDL_SCANCODE_GRAVE, SDLK_CARET, KeyCode::BackQuote}, {SDL_SCANCODE_6, SDLK_MINUS, KeyAt(KeyCode::Alpha0, 6)},
        {SDL_SCANCODE_0, SDLK_0, KeyCode::Alpha0}, {SDL_SCANCODE_KP_0, SDLK_KP_0, KeyCode::Keypad0},
        {SDL_SCANCODE_KP_9, SDLK_KP_9, KeyCode::Keypad9}, {SDL_SCANCODE_F1, SDLK_F1, KeyCode::F1},
        {SDL_SCANCODE_F13, SDLK_F13, KeyCode::F13}, {SDL_SCANCODE_KP_DIVIDE, SDLK_KP_DIVIDE, KeyCode::Slash},
        {SDL_SCANCODE_KP_ENTER, SDLK_KP_ENTER, KeyCode::KeypadEnter}, {SDL_SCANCODE_J, 0x43e, KeyAt(KeyCode::A, 9)},
        {SDL_SCANCODE_PRINTSCREEN, SDLK_PRINTSCREEN, KeyCode::None}};
    for (const Case& c : cases) {
        Key(SDL_KEYDOWN, c.place, c.sign);
        Application::Step();
        EXPECT_EQ(Input::Events().front().key, c.key) << SDL_GetScancodeName(c.place);
        // Let go in a step of its own, so that the next case finds no key held and its press in
        // front of the events.
        Key(SDL_KEYUP, c.place, c.sign);
        Application::Step();
    }
}

TEST_F(MachineInput, ClosingTheWindowAsksToQuit)
{
    SDL_Event event{.type = SDL_QUIT};
    SDL_PushEvent(&event);
    // A false result is how the step tells its caller to stop.
    EXPECT_FALSE(Application::Step());
}

TEST_F(MachineInput, AWindowComesBackInAnySize)
{
    struct Watcher : base::Object {
        void Note(bool now) { minimized = now; }
        bool minimized = false;
    };
    const auto watcher = base::New<Watcher>();
    Application::Minimized().Add(base::Bind<&Watcher::Note>(watcher.Get()));
    // A window can come back restored or maximized, and either has to end the minimized state.
    // Each round minimizes first, so the false of the second is not left over from the first.
    for (const SDL_WindowEventID back : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MAXIMIZED}) {
        for (const auto& [kind, expected] : {std::pair{SDL_WINDOWEVENT_MINIMIZED, true}, {back, false}}) {
            SDL_Event event{.window = {.type = SDL_WINDOWEVENT, .event = Uint8(kind)}};
            SDL_PushEvent(&event);
            Application::Step();
            EXPECT_EQ(watcher->minimized, expected);
        }
    }
}

// Each step is seen in a frame of its own.
struct Pad : VirtualGamepad {
    // The step lets the application take note of the new pad before a test uses it.
    explicit Pad(Kind kind) : VirtualGamepad(kind) { Application::Step(); }
    void Press(SDL_GameControllerButton button, bool down)
    {
        // The base only passes the change on to SDL; without the step after it, Input would still
        // show the old state.
        VirtualGamepad::Press(button, down);
        Application::Step();
    }
    void Move(SDL_GameControllerAxis axis, Sint16 value)
    {
        VirtualGamepad::Move(axis, value);
        Application::Step();
    }
};

// The parameter is false for the Xbox pad and true for the PlayStation one.
struct Gamepad : MachineInput, testing::WithParamInterface<bool> {
};

TEST_P(Gamepad, AnswersAsItsKind)
{
    // A, B, X, Y, LB, RB, Select, Start, L3, R3
    static constexpr int codes[2][10]
        = {{330, 331, 332, 333, 334, 335, 336, 337, 338, 339}, {331, 332, 330, 333, 334, 335, 343, 339, 340, 341}};
    // In the order of the columns above, since places[i] has to give codes[second][i]. The same
    // button differs by kind: X is 332 on the first and 330 on the second.
    static constexpr SDL_GameControllerButton places[10]
        = {SDL_CONTROLLER_BUTTON_A, SDL_CONTROLLER_BUTTON_B, SDL_CONTROLLER_BUTTON_X, SDL_CONTROLLER_BUTTON_Y,
            SDL_CONTROLLER_BUTTON_LEFTSHOULDER, SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, SDL_CONTROLLER_BUTTON_BACK,
            SDL_CONTROLLER_BUTTON_START, SDL_CONTROLLER_BUTTON_LEFTSTICK, SDL_CONTROLLER_BUTTON_RIGHTSTICK};
    const bool second = GetParam();
    const std::string prefix = second ? "J_PCDS4_" : "J_XB360Win_";
    const auto axis = [&](const char* name) { return Input::GetAxis(base::Symbol(prefix + name)); };

    // SDL counts these calls, so each needs its SDL_QuitSubSystem at the end of the test.
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    {
        // Lives only in this block. Its end unplugs the pad, with the stick and the cross still
        // pushed.
        Pad pad(second ? Pad::Kind::PlayStation : Pad::Kind::Xbox);
        ASSERT_EQ(Input::JoystickNames(),
            std::vector<std::string>{second ? "Wireless Controller" : "Controller (XBOX 360 For Windows)"});
        for (int i = 0; i < 10; ++i) {
            const auto key = static_cast<KeyCode>(codes[second][i]);
            pad.Press(places[i], true);
            EXPECT_TRUE(Input::GetKeyDown(key)) << i;
            pad.Press(places[i], false);
            EXPECT_TRUE(Input::GetKeyUp(key)) << i;
        }
        EXPECT_EQ(axis("LeftTrigger"), second ? -1 : 0);
        pad.Move(SDL_CONTROLLER_AXIS_TRIGGERLEFT, SDL_JOYSTICK_AXIS_MAX);
        EXPECT_EQ(axis("LeftTrigger"), 1);
        // SDL's sticks count downwards, so the smallest value is all the way up and must come out
        // as 1.
        pad.Move(SDL_CONTROLLER_AXIS_LEFTY, SDL_JOYSTICK_AXIS_MIN);
        EXPECT_EQ(axis("LeftStick_Y"), 1) << "up is positive";
        pad.Move(SDL_CONTROLLER_AXIS_RIGHTX, SDL_JOYSTICK_AXIS_MAX);
        EXPECT_EQ(axis("RightStick_X"), 1);
        pad.Press(SDL_CONTROLLER_BUTTON_DPAD_DOWN, true);
        EXPECT_EQ(axis("DPad_Y"), -1);
        pad.Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT, true);
        EXPECT_EQ(axis("DPad_X"), 1);
    }
    // These frames take in that the pad is gone. Nobody has let go of its axes, so the zeros below
    // can only come from its removal.
    Application::Step();
    Application::Step();
    EXPECT_TRUE(Input::JoystickNames().empty());
    EXPECT_EQ(axis("LeftStick_Y"), 0) << "a pad that is gone holds nothing";
    EXPECT_EQ(axis("DPad_X"), 0);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

INSTANTIATE_TEST_SUITE_P(Kinds, Gamepad, testing::Bool());

TEST_F(MachineInput, ShortPushesAreSeenBesideAnotherGamepad)
{
    const auto axis = [](const char* name) { return Input::GetAxis(base::Symbol(std::string("J_XB360Win_") + name)); };
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    {
        Pad pad(Pad::Kind::Xbox), other(Pad::Kind::Xbox);
        // Through the base a change is passed on without a step, so that all the pushes below come
        // between two frames.
        VirtualGamepad& quick = pad;
        for (int taps = 0; taps < 2; ++taps) {
            quick.Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT, true);
            quick.Move(SDL_CONTROLLER_AXIS_LEFTX, SDL_JOYSTICK_AXIS_MIN);
            quick.Press(SDL_CONTROLLER_BUTTON_DPAD_RIGHT, false);
            // About -0.015 of the full way, which the tolerance of 0.02 below accepts as rest.
            quick.Move(SDL_CONTROLLER_AXIS_LEFTX, -500); // where it rests
        }
        // Two pushes and two returns make four frames. The cross and the stick change together, so
        // they share each frame instead of taking turns.
        for (const bool pushed : {true, false, true, false}) {
            Application::Step();
            EXPECT_EQ(axis("DPad_X"), pushed ? 1 : 0);
            EXPECT_NEAR(axis("LeftStick_X"), pushed ? -1 : 0, 0.02);
        }
        pad.Move(SDL_CONTROLLER_AXIS_LEFTX, SDL_JOYSTICK_AXIS_MAX);
        // Both pads answer to the same axis names. The slight tilt of the second comes later, but
        // must not replace the full push of the first.
        other.Move(SDL_CONTROLLER_AXIS_LEFTX, -500);
        EXPECT_EQ(axis("LeftStick_X"), 1) << "it lies on the table";
    }
    Application::Step(); // lets go of them before SDL frees them
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

}
