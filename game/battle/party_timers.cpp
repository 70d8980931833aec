/*
 * Starts timers for a party and remembers them weakly, so all can be stopped together.
 */
#include "game/battle/party_timers.h"

#include "game/battle/ostvars_game_controller.h"

namespace game
{

using engine::SimpleTimer;

void PartyTimers::Start(
    OstvarsGameController& party, SimpleTimer& timer, float seconds, Callback<void()> then, engine::Repeat repeat)
{
    // Also ends an earlier run of this timer.
    if (seconds <= 0 && repeat == engine::Repeat::Loop)
        return timer.Stop();
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&party);
    timer.Start(seconds, std::move(then), repeat);
    // Drops dead timers and keeps a restarted one from being listed twice.
    std::erase_if(timers, [&timer](const Weak<SimpleTimer>& other) { return !other || other == &timer; });
    timers.push_back(&timer);
}

void PartyTimers::Stop()
{
    for (const Weak<SimpleTimer>& timer : std::exchange(timers, {}))
        if (timer)
            timer->Stop();
}

}
