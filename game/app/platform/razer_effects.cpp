/*
 * Builds effects as closures that carry their own remaining time and colours, so each one returned
 * runs independently. They don't remove themselves: after the end they still give a value, and
 * `done` is where the owner can drop them.
 */
#include "game/app/platform/razer_effects.h"

namespace game
{

Color32 RazerEffects::Blend(Color32 from, Color32 to, float progress)
{
    const auto blend = [t = std::clamp(progress, 0.f, 1.f)](std::uint8_t a, std::uint8_t b) {
        // The difference is taken as int and may be negative: 200 to 100 at 0.25 gives 175.
        return static_cast<std::uint8_t>(float(a) + float(b - a) * t);
    };
    return {blend(from.r, to.r), blend(from.g, to.g), blend(from.b, to.b)};
}

RazerEffects::ColorEffect RazerEffects::Breathe(
    Color32 from, Color32 to, float secondsPerBreath, float seconds, Callback<void()> done)
{
    return [=, breath = 0.f](float elapsed) mutable {
        seconds -= elapsed;
        breath += elapsed;
        if (breath > secondsPerBreath) {
            // After the swap progress 0 is the colour just reached, so the way back starts without
            // a jump.
            breath = 0;
            std::swap(from, to);
        }
        if (seconds < 0)
            done.CallOnce();
        return Blend(from, to, breath / secondsPerBreath);
    };
}

RazerEffects::ColorEffect RazerEffects::Fade(Color32 from, Color32 to, float seconds, Callback<void()> done)
{
    return [=, passed = 0.f](float elapsed) mutable {
        // The cap makes `passed` exactly equal to `seconds` at the end, which the test below
        // relies on.
        passed = std::min(passed + elapsed, seconds);
        if (passed == seconds)
            done.CallOnce();
        return Blend(from, to, seconds > 0 ? passed / seconds : 1);
    };
}

RazerEffects::KeyboardEffect RazerEffects::KeyboardSlide(
    Color32 color, std::int32_t width, float seconds, Callback<void()> done)
{
    return [=, left = seconds](float elapsed) mutable {
        KeyboardFrame frame;
        left -= elapsed;
        if (left < 0) {
            done.CallOnce();
            return frame;
        }
        constexpr std::int32_t columns = KeyboardFrame::Columns;
        // The head runs on past the last column until the tail has left too. With width 20 it goes
        // from 0 to 42; at half time it is 21 and columns 1 to 20 are lit.
        const auto head = std::int32_t(std::nearbyint((1 - left / seconds) * float(width + columns)));
        for (std::int32_t row = 0; row < KeyboardFrame::Rows; ++row)
            for (std::int32_t column = std::max(head - width, 0); column < std::min(head, columns); ++column)
                frame.Keys[std::size_t(row * columns + column)] = color;
        return frame;
    };
}

RazerEffects::KeyboardEffect RazerEffects::GetKeyboardEffectFromColorEffect(ColorEffect effect)
{
    return [effect = std::move(effect)](float elapsed) { return KeyboardFrame(effect(elapsed)); };
}

}
