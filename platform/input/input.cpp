/*
 * Queues posted events and, once a frame, applies as many as the frame can show without hiding an
 * earlier change. Post appends to the queue; BeginFrame first ends what lasted for one frame, then
 * passes events from the front through Apply until one has to wait, a frame end is reached or the
 * queue is empty. The queries read the result, which stays the same until the next BeginFrame,
 * except for what EndPresses ends. Everything is in one global `state`, used without a lock.
 */
#include "platform/input/input.h"

#include "base/dictionary.h"
#include "base/text.h"

#include <deque>

namespace platform
{

using base::operator""_sym;

namespace
{

constexpr int pointerButtons = 5;
constexpr int padAxes = 8;

struct Button {
    bool held = false;
    bool turned = false; // changed in this frame
};

struct Axis {
    float amount = 0;
    bool pushed = false;
    bool turned = false; // pushed or let go in this frame
};

struct State {
    base::Vector2 pointer;
    Button buttons[pointerButtons];
    float wheel = 0;
    int wheelNotches = 0;
    float partOfNotch = 0; // turned since the last whole notch
    Axis axes[padAxes];
    // `keys` are held now, `down` and `up` changed in this frame. Only a typed key can be in both
    // `down` and `up`.
    base::Set<KeyCode> keys;
    base::Set<KeyCode> down;
    base::Set<KeyCode> up;
    std::vector<Input::Touch> touches;
    // Fingers that came down in this frame, so their lifting has to wait for the next one.
    std::vector<int> newFingers;
    std::vector<InputEvent> events;
    std::deque<InputEvent> waiting;
    int framesBehind = 0; // frames in a row that have left something
    bool typing = false;
    std::vector<std::string> joysticks;
};
State state;

// Where frames are slow, the game would follow a quick gamepad for seconds. After some frames it skips presses.
bool IsLate()
{
    constexpr int mostFrames = 8;
    return state.framesBehind > mostFrames;
}

bool AnyButton(bool (*is)(const Button&))
{
    return std::any_of(std::begin(state.buttons), std::end(state.buttons), is);
}

bool AnyButtonTurned()
{
    return AnyButton([](const Button& button) { return button.turned; });
}

bool AnyButtonPressed()
{
    return AnyButton([](const Button& button) { return button.turned && button.held; });
}

// Text fields read these from Events, so they needn't wait. Those that may end a text must: what follows isn't typed.
bool IsTyped(KeyCode key)
{
    constexpr KeyCode last[] = {KeyCode::Return, KeyCode::KeypadEnter, KeyCode::Tab, KeyCode::Escape};
    return state.typing && key < KeyCode::JoystickButton0 && std::ranges::find(last, key) == std::end(last);
}

// Returns false if the event must wait, so that each push and each rest is seen for a frame.
bool ApplyAxis(Axis& axis, PadAxis which, float amount)
{
    constexpr float tremble = 0.1f; // of a hand, which shouldn't push many times
    const float actsFrom = which >= PadAxis::LeftTrigger ? triggerActsFrom : stickActsFrom;
    // A resting axis needs `tremble` more than the threshold to count as pushed, but a pushed one
    // is let go only below the threshold itself. If that were 0.5, a stick at 0.55 would stay
    // pushed but not become so.
    const bool pushed = std::abs(amount) >= (axis.pushed ? actsFrom : actsFrom + tremble);
    // Only a second change between push and rest waits. Other movements apply at once, and a late
    // frame takes the second change too.
    if (pushed != axis.pushed && axis.turned && !IsLate())
        return false;
    axis = {amount, pushed, axis.turned || pushed != axis.pushed};
    return true;
}

// Keys that the game doesn't know are KeyCode::None, and so are buttons that a gamepad doesn't have. Only AnyKeyDown
// counts such keys.
bool Has(const base::Set<KeyCode>& keys, KeyCode key)
{
    return key != KeyCode::None && keys.Contains(key);
}

int WholeNotches(float turn)
{
    constexpr float rounding = 0.001f; // ten tenths are a notch
    // After 0.6 and 0.6 the sum is 1.2: one notch is returned and 0.2 stays. A turn of -0.3 then
    // drops the 0.2 and starts from zero, so that the new direction needn't first undo the old
    // one.
    if (turn * state.partOfNotch < 0)
        state.partOfNotch = 0; // turned back
    state.partOfNotch += turn;
    const float whole = std::trunc(state.partOfNotch + std::copysign(rounding, turn));
    state.partOfNotch -= whole;
    return static_cast<int>(whole);
}

bool ApplyTouch(const InputEvent& event)
{
    const auto known = std::find_if(state.touches.begin(), state.touches.end(),
        [&](const Input::Touch& touch) { return touch.finger == event.number; });
    const bool isNew
        = std::find(state.newFingers.begin(), state.newFingers.end(), event.number) != state.newFingers.end();
    // An amount of 0 lifts the finger; any other puts it down or moves it. Lifting an unknown
    // finger does nothing.
    if (event.amount == 0) {
        if (isNew)
            return false;
        if (known != state.touches.end())
            state.touches.erase(known);
    } else if (known == state.touches.end()) {
        // Both positions are the same, so a new finger doesn't seem to have moved.
        state.touches.push_back({event.number, event.position, event.position});
        state.newFingers.push_back(event.number);
    } else {
        known->position = event.position;
    }
    return true;
}

// Returns false if this event and those after it must wait for the next frame, because this frame would lose an earlier
// press, release or position.
bool Apply(const InputEvent& event)
{
    using Kind = InputEvent::Kind;
    switch (event.kind) {
    case Kind::PointerMove:
        // After a click at one place and a move to another, the game must still find the pointer
        // where the click was.
        if (event.position != state.pointer && AnyButtonTurned())
            return false;
        state.pointer = event.position;
        break;
    case Kind::PointerDown:
    case Kind::PointerUp:
        // Events of other buttons are passed over. Returning false for them would hold up the
        // queue for nothing.
        if (event.number >= 0 && event.number < pointerButtons) {
            Button& button = state.buttons[event.number];
            const bool held = event.kind == Kind::PointerDown;
            // Checked before `turned`, because an event that changes nothing needn't wait.
            if (button.held == held)
                break;
            if (button.turned)
                return false;
            button = {held, true};
        }
        break;
    case Kind::Wheel:
        state.wheel += event.amount;
        state.wheelNotches += WholeNotches(event.amount);
        break;
    case Kind::KeyDown:
        // Such a press is dropped, not delayed, though it still appears in Events.
        if (event.repeated || (event.key >= KeyCode::JoystickButton0 && IsLate() && !state.up.IsEmpty()))
            break;
        if (state.up.Contains(event.key) && !IsTyped(event.key))
            return false;
        // A second press without a release in between doesn't count as a new one.
        if (state.keys.Add(event.key))
            state.down.Add(event.key);
        break;
    case Kind::KeyUp:
        // Waits for all presses of this frame: clicks and other keys may mean something else without Shift or Alt.
        if ((!state.down.IsEmpty() || AnyButtonTurned()) && !IsTyped(event.key))
            return false;
        if (state.keys.Remove(event.key))
            state.up.Add(event.key);
        break;
    case Kind::GamepadAxis:
        return event.number < 0 || event.number >= padAxes
            || ApplyAxis(state.axes[event.number], static_cast<PadAxis>(event.number), event.amount);
    case Kind::Touch:
        return ApplyTouch(event);
    case Kind::FocusLost:
        // Presses of this frame have to be seen as held before everything is let go.
        if (!state.down.IsEmpty() || AnyButtonPressed())
            return false;
        for (const KeyCode key : state.keys)
            state.up.Add(key);
        state.keys.Clear();
        // `button.held` is read before the assignment, so just the buttons that were held count as
        // turned.
        for (Button& button : state.buttons)
            button = {false, button.held};
        break;
    // These change no state; their readers find them in Events.
    case Kind::Text:
    case Kind::Composition:
    case Kind::FrameEnd:
        break;
    }
    return true;
}

}

base::Vector2 Input::PointerPosition()
{
    return state.pointer;
}

bool Input::PointerHeld(int button)
{
    return button >= 0 && button < pointerButtons && state.buttons[button].held;
}

std::span<const Input::Touch> Input::Touches()
{
    return state.touches;
}

bool Input::GetKeyDown(KeyCode key)
{
    return Has(state.down, key);
}

bool Input::GetKey(KeyCode key)
{
    return Has(state.keys, key);
}

bool Input::GetKeyUp(KeyCode key)
{
    return Has(state.up, key);
}

bool Input::AnyKeyDown()
{
    return !state.down.IsEmpty() || AnyButtonPressed();
}

bool Input::GamepadUsed()
{
    using Kind = InputEvent::Kind;
    // Goes by the events of this frame, not by the state: a stick that stays pushed without a new
    // event doesn't count, and EndPresses has no effect on the answer.
    return std::ranges::any_of(state.events, [](const InputEvent& event) {
        return event.kind == Kind::GamepadAxis ? std::abs(event.amount) >= stickActsFrom
                                               : event.kind == Kind::KeyDown && event.key >= KeyCode::JoystickButton0;
    });
}

int Input::WheelNotches()
{
    return state.wheelNotches;
}

float Input::GetAxis(base::Symbol name)
{
    struct Name {
        PadAxis axis;
        bool restsAtMinusOne;
    };
    static const base::Dictionary<base::Symbol, Name> axes = [] {
        // Must have the order of PadAxis, because the index becomes the axis.
        static constexpr const char* names[padAxes] = {"LeftStick_X", "LeftStick_Y", "RightStick_X", "RightStick_Y",
            "DPad_X", "DPad_Y", "LeftTrigger", "RightTrigger"};
        base::Dictionary<base::Symbol, Name> table;
        for (int i = 0; i < padAxes; ++i) {
            const auto axis = static_cast<PadAxis>(i);
            table.Add(base::Symbol(base::Concat("J_XB360Win_", names[i])), {axis, false});
            table.Add(base::Symbol(base::Concat("J_PCDS4_", names[i])), {axis, axis >= PadAxis::LeftTrigger});
        }
        return table;
    }();
    if (name == "Mouse ScrollWheel"_sym)
        return state.wheel * 0.1f;
    const Name* axis = axes.Find(name);
    if (!axis)
        return 0;
    const float value = state.axes[static_cast<int>(axis->axis)].amount;
    // Maps 0 to 1 onto -1 to 1: a trigger at rest gives -1, one pressed halfway 0.
    return axis->restsAtMinusOne ? value * 2 - 1 : value;
}

const std::vector<std::string>& Input::JoystickNames()
{
    return state.joysticks;
}

std::span<const InputEvent> Input::Events()
{
    return state.events;
}

void Input::Post(InputEvent event)
{
    using Kind = InputEvent::Kind;
    // A mouse moves many times in a slow frame, but only its last place counts.
    if (event.kind == Kind::PointerMove && !state.waiting.empty() && state.waiting.back().kind == Kind::PointerMove)
        state.waiting.pop_back();
    state.waiting.push_back(std::move(event));
}

void Input::SetJoystickNames(std::vector<std::string> names)
{
    state.joysticks = std::move(names);
}

bool Input::IsIdle()
{
    return state.waiting.empty();
}

bool Input::IsFlooded(const InputEvent& press)
{
    constexpr int mostWaiting = 4;
    const auto isSame = [&](const InputEvent& event) {
        return event.kind == press.kind && event.number == press.number && event.key == press.key;
    };
    // Repeated and typed presses don't wait for a release to be seen, so they can't make the queue
    // grow by themselves.
    if (press.kind == InputEvent::Kind::KeyDown && (press.repeated || IsTyped(press.key)))
        return false;
    return std::ranges::count_if(state.waiting, isSame) >= mostWaiting;
}

void Input::SetTyping(bool to)
{
    // Also decides about events that are waiting already, since IsTyped is asked when they are
    // applied.
    state.typing = to;
}

// Ends the changes but not what lasts: after it GetKeyDown is false for a key that GetKey still
// reports as held. Events and the part of a notch stay too.
void Input::EndPresses()
{
    state.down.Clear();
    state.up.Clear();
    for (Button& button : state.buttons)
        button.turned = false;
    for (Axis& axis : state.axes)
        axis.turned = false;
    for (Touch& touch : state.touches)
        touch.previous = touch.position;
    state.newFingers.clear();
    state.wheel = 0;
    state.wheelNotches = 0;
}

void Input::BeginFrame()
{
    EndPresses();
    state.events.clear();
    bool ends = false;
    // An event that must wait stays in front, so the order is kept. Since EndPresses has cleared
    // all that Apply waits for, at least one event is taken in each frame if there are any. A
    // press and release of an untyped key posted together take two frames: the first applies the
    // press and leaves `framesBehind` at 1, the second applies the release and sets it to 0.
    while (!ends && !state.waiting.empty() && Apply(state.waiting.front())) {
        ends = state.waiting.front().kind == InputEvent::Kind::FrameEnd;
        state.events.push_back(std::move(state.waiting.front()));
        state.waiting.pop_front();
    }
    // Stopping at a frame end isn't being late, however much still waits behind it.
    state.framesBehind = ends || state.waiting.empty() ? 0 : state.framesBehind + 1;
}

void Input::Reset()
{
    // Also drops waiting events, the names of joysticks and the typing mode.
    state = State();
}

}
