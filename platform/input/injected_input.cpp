/*
 * Turns scripted actions into input events and appends them to the queue of Input through
 * Input::Post. The calls return at once and keep no state of their own; the events act only when
 * Input::BeginFrame takes them out, in the order of the calls. Compound actions are sequences of
 * the single ones.
 */
#include "platform/input/injected_input.h"

#include "base/text.h"
#include "platform/input/input.h"

namespace platform
{

using Kind = InputEvent::Kind;

void InjectedInput::MoveTo(base::Vector2 position)
{
    Input::Post({.kind = Kind::PointerMove, .position = position});
}

void InjectedInput::Press(int button)
{
    Input::Post({.kind = Kind::PointerDown, .number = button});
}

void InjectedInput::Release(int button)
{
    Input::Post({.kind = Kind::PointerUp, .number = button});
}

void InjectedInput::Click(base::Vector2 position, int button)
{
    MoveTo(position);
    Press(button);
    Release(button);
}

void InjectedInput::Drag(base::Vector2 from, base::Vector2 to, int frames)
{
    MoveTo(from);
    Press();
    // The frame end before each move keeps Post from merging it with the move before. With 4
    // frames the pointer goes a quarter of the way in each and reaches `to` before the release.
    for (int i = 1; i <= frames; ++i) {
        Wait(1);
        MoveTo(from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
    }
    Release();
}

void InjectedInput::Wheel(float notches)
{
    Input::Post({.kind = Kind::Wheel, .amount = notches});
}

void InjectedInput::Press(KeyCode key)
{
    Input::Post({.kind = Kind::KeyDown, .key = key});
}

void InjectedInput::Release(KeyCode key)
{
    Input::Post({.kind = Kind::KeyUp, .key = key});
}

void InjectedInput::Tap(KeyCode key)
{
    Press(key);
    Release(key);
}

void InjectedInput::Type(std::string_view text)
{
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        base::NextCharacter(text, at);
        // May be several bytes long. A character without a key of its own sends only its text.
        const std::string letter(text.substr(start, at - start));
        const KeyCode key = letter == " " ? KeyCode::Space : KeyFromName(letter.c_str());
        if (key != KeyCode::None)
            Press(key);
        Input::Post({.kind = Kind::Text, .text = letter});
        if (key != KeyCode::None)
            Release(key);
    }
}

void InjectedInput::Axis(PadAxis axis, float amount)
{
    Input::Post({.kind = Kind::GamepadAxis, .number = static_cast<int>(axis), .amount = amount});
}

void InjectedInput::Wait(int frames)
{
    for (int i = 0; i < frames; ++i)
        Input::Post({.kind = Kind::FrameEnd});
}

}
