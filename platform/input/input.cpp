#include "platform/input/input.h"

#include "base/dictionary.h"
#include "base/number.h"
#include "base/text.h"

#include <deque>

namespace platform
{

using base::operator""_sym;

namespace
{

constexpr int pointerButtons = 5;
constexpr int padAxes = 8;

struct State {
    base::Vector2 pointer;
    bool held[pointerButtons] = {};
    float wheel = 0;
    float axes[padAxes] = {};
    base::Set<KeyCode> keys;
    base::Set<KeyCode> down;
    base::Set<KeyCode> up;
    bool pressedNow[pointerButtons] = {};
    std::vector<InputEvent> events;
    std::deque<InputEvent> waiting;
    std::vector<std::string> joysticks;
};
State state;

bool AnyPointerPressed()
{
    return std::any_of(std::begin(state.pressedNow), std::end(state.pressedNow), [](bool pressed) { return pressed; });
}

// False when the event must wait for the next frame, and all behind it.
bool Apply(const InputEvent& event)
{
    using Kind = InputEvent::Kind;
    const bool knownButton = event.number >= 0 && event.number < pointerButtons;
    switch (event.kind) {
    case Kind::PointerMove:
        state.pointer = event.position;
        break;
    case Kind::PointerDown:
        if (knownButton)
            state.held[event.number] = state.pressedNow[event.number] = true;
        break;
    case Kind::PointerUp:
        if (!knownButton)
            break;
        if (state.pressedNow[event.number])
            return false;
        state.held[event.number] = false;
        break;
    case Kind::Wheel:
        state.wheel += event.amount;
        break;
    case Kind::KeyDown:
        if (event.repeated)
            break;
        if (state.up.Contains(event.key))
            return false;
        if (state.keys.Add(event.key))
            state.down.Add(event.key);
        break;
    case Kind::KeyUp:
        if (state.down.Contains(event.key))
            return false;
        if (state.keys.Remove(event.key))
            state.up.Add(event.key);
        break;
    case Kind::GamepadAxis:
        if (event.number >= 0 && event.number < padAxes)
            state.axes[event.number] = event.amount;
        break;
    case Kind::FocusLost:
        if (!state.down.IsEmpty() || AnyPointerPressed())
            return false;
        for (const KeyCode key : state.keys)
            state.up.Add(key);
        state.keys.Clear();
        std::fill(std::begin(state.held), std::end(state.held), false);
        break;
    case Kind::Text:
    case Kind::Composition:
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
    return button >= 0 && button < pointerButtons && state.held[button];
}

bool Input::GetKeyDown(KeyCode key)
{
    return state.down.Contains(key);
}

bool Input::GetKey(KeyCode key)
{
    return state.keys.Contains(key);
}

bool Input::GetKeyUp(KeyCode key)
{
    return state.up.Contains(key);
}

bool Input::AnyKeyDown()
{
    return !state.down.IsEmpty() || AnyPointerPressed();
}

float Input::GetAxis(base::Symbol name)
{
    struct Axis {
        PadAxis axis;
        bool restsAtMinusOne;
    };
    static const base::Dictionary<base::Symbol, Axis> axes = [] {
        static constexpr const char* names[padAxes] = {"LeftStick_X", "LeftStick_Y", "RightStick_X", "RightStick_Y",
            "DPad_X", "DPad_Y", "LeftTrigger", "RightTrigger"};
        base::Dictionary<base::Symbol, Axis> table;
        for (int i = 0; i < padAxes; ++i) {
            const auto axis = static_cast<PadAxis>(i);
            table.Add(base::Symbol(base::Concat("J_XB360Win_", names[i])), {axis, false});
            table.Add(base::Symbol(base::Concat("J_PCDS4_", names[i])), {axis, axis >= PadAxis::LeftTrigger});
        }
        return table;
    }();
    if (name == "Mouse ScrollWheel"_sym)
        return state.wheel * 0.1f;
    const Axis* axis = axes.Find(name);
    if (!axis)
        return 0;
    const float value = state.axes[static_cast<int>(axis->axis)];
    return axis->restsAtMinusOne ? value * 2 - 1 : value;
}

std::vector<std::string> Input::JoystickNames()
{
    return state.joysticks;
}

std::span<const InputEvent> Input::Events()
{
    return state.events;
}

void Input::Post(InputEvent event)
{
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

void Input::BeginFrame()
{
    state.down.Clear();
    state.up.Clear();
    std::fill(std::begin(state.pressedNow), std::end(state.pressedNow), false);
    state.wheel = 0;
    state.events.clear();
    while (!state.waiting.empty() && Apply(state.waiting.front())) {
        state.events.push_back(std::move(state.waiting.front()));
        state.waiting.pop_front();
    }
}

void Input::Reset()
{
    state = State();
}

KeyCode KeyFromName(const char* wanted)
{
    static constexpr std::pair<const char*, KeyCode> names[] = {{"Backspace", KeyCode::Backspace},
        {"Tab", KeyCode::Tab}, {"Return", KeyCode::Return}, {"Escape", KeyCode::Escape}, {"Space", KeyCode::Space},
        {"Delete", KeyCode::Delete}, {"Up", KeyCode::Up}, {"Down", KeyCode::Down}, {"Left", KeyCode::Left},
        {"Right", KeyCode::Right}, {"Home", KeyCode::Home}, {"End", KeyCode::End}, {"PageUp", KeyCode::PageUp},
        {"PageDown", KeyCode::PageDown}, {"Shift", KeyCode::LeftShift}, {"Control", KeyCode::LeftControl},
        {"Alt", KeyCode::LeftAlt}, {"Minus", KeyCode::Minus}, {"Slash", KeyCode::Slash},
        {"Semicolon", KeyCode::Semicolon}, {"Equals", KeyCode::Equals}, {"BackQuote", KeyCode::BackQuote}};
    const std::string_view name = wanted;
    if (name.size() == 1) {
        const char c = base::ToLower(name)[0];
        if (c >= 'a' && c <= 'z')
            return KeyAt(KeyCode::A, c - 'a');
        if (c >= '0' && c <= '9')
            return KeyAt(KeyCode::Alpha0, c - '0');
    }
    for (const auto& [known, key] : names)
        if (name == known)
            return key;
    if (name.size() > 1 && name[0] == 'F')
        if (const auto number = base::ParseInteger(name.substr(1)); number && *number >= 1 && *number <= 13)
            return KeyAt(KeyCode::F1, static_cast<int>(*number) - 1);
    return KeyCode::None;
}

}
