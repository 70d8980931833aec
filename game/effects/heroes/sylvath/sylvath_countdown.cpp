/*
 * Runs a timer and copies its remaining seconds into the effect's time display whenever they
 * change. Derived classes start it with CountDown, and StopCountdown also clears the display.
 */
#include "game/effects/heroes/sylvath/sylvath_countdown.h"

#include "game/effects/core/effect.h"

namespace game
{

SylvathCountdown::SylvathCountdown()
{
    countdown.OnSecondsChanged = Bind<&SylvathCountdown::ShowSeconds>(this);
}

void SylvathCountdown::RemoveEffect()
{
    StopCountdown();
}

void SylvathCountdown::CountDown(float seconds, Callback<void()> then)
{
    StartTimer(countdown, seconds, std::move(then));
    // Shows the full time at once instead of waiting for the first change of the seconds.
    ShowSeconds(countdown.TimeSecondsLeft());
}

void SylvathCountdown::StopCountdown()
{
    countdown.Stop();
    effect->SetTimeRemainingOverride({});
    effect->FireDescriptionUpdated();
}

void SylvathCountdown::ShowSeconds(std::int32_t left)
{
    effect->SetTimeRemainingOverride(left);
    effect->FireDescriptionUpdated();
}

}
