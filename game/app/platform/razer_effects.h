#pragma once

#include "game/app/platform/lighting_device.h"

namespace game
{

// Lights that change with time. Each call takes the seconds since the last one. `done` is called once, out of such a
// call, when the effect's time is over.
namespace RazerEffects
{

using ColorEffect = std::function<Color32(float elapsed)>;
using KeyboardEffect = std::function<KeyboardFrame(float elapsed)>;

constexpr float Endless = std::numeric_limits<float>::max();

// There and back again; each way takes a breath. Goes on when its time is over.
ColorEffect Breathe(Color32 from, Color32 to, float secondsPerBreath, float seconds, Callback<void()> done);
ColorEffect Fade(Color32 from, Color32 to, float seconds, Callback<void()> done);
// A band that crosses the keyboard from left to right.
KeyboardEffect KeyboardSlide(Color32 color, std::int32_t width, float seconds, Callback<void()> done);
KeyboardEffect GetKeyboardEffectFromColorEffect(ColorEffect effect); // on all keys

Color32 Blend(Color32 from, Color32 to, float progress); // progress from 0 to 1

}

}
