/*
 * Lets a mark swell and shrink until it is stopped, with its phase taken from the clock, so marks
 * of the same period move together whenever they were started. Pulse sets the range and the
 * period, Begin runs the rest of the current beat, and the end of the beat calls Begin again.
 */
#include "game/dialogs/stream/stream_notification.h"

#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"

#include <numbers>

namespace game
{

StreamNotification::StreamNotification() : mark(engine::AddGraphic(*this, "Shop2Exclamation"))
{
    mark->SetMouseEnabled(false);
}

void StreamNotification::Pulse(float minScale, float maxScale, float seconds)
{
    smallest = minScale;
    largest = maxScale;
    period = std::max(seconds, 0.1f);
    Begin();
}

void StreamNotification::Begin()
{
    constexpr float halfTurn = std::numbers::pi_v<float>;
    // At 12.25 s with a period of 1 a quarter has passed, so the tween starts at a quarter of the
    // half turn and lasts 0.75 s.
    const float passed = float(std::fmod(double(engine::Utils::GetTimer()) / 1000, double(period)));
    const float start = passed / period * halfTurn;
    Show(start);
    tween.UseRealTime = true; // like the clock, or it would stutter in a fast game
    tween.Init(
        Bind<&StreamNotification::Show>(this), engine::SimpleTween::EaseLinear, start, halfTurn, period - passed);
    tween.OnFinish = Bind<&StreamNotification::Begin>(this);
}

void StreamNotification::Show(float angle)
{
    // The sine rises from 0 to 1 and falls back; rounding can take it just below 0 at the end,
    // hence the clamp.
    const float scale = smallest + std::clamp(std::sin(angle), 0.f, 1.f) * (largest - smallest);
    mark->SetScale(scale);
    mark->SetXYUnrounded(-scale * mark->OriginalWidth() / 2, -scale * mark->OriginalHeight() / 2);
}

}
