/*
 * Calls OnApplyEffects again and again, asking the info for a new interval each round. Stop and Go
 * pause and resume the round that runs, while Clear drops it, so that the next Go starts afresh.
 */
#include "game/effects/keys/effect_apply_timer.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_apply_timer_info.h"

namespace game
{

EffectApplyTimer::EffectApplyTimer(Effect& effect, EffectApplyTimerInfo& info) : effect(effect), info(&info) { }

void EffectApplyTimer::Go()
{
    running = true;
    if (std::exchange(started, true)) {
        timer.Resume();
        return;
    }
    const float seconds = info->GetNextReapplyDuration(effect);
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(effect.Controller());
    // With 60 seconds and a random 0.25, the first round lasts 15.
    Start(info->RandomTimerStart ? engine::Utils::RandomFloat() * seconds : seconds);
}

void EffectApplyTimer::Start(float seconds)
{
    timer.Start(seconds, Bind<&EffectApplyTimer::TimerTicked>(this));
}

void EffectApplyTimer::Stop()
{
    running = false;
    if (started)
        timer.Pause();
}

void EffectApplyTimer::Clear()
{
    timer.Stop();
    started = false;
}

void EffectApplyTimer::TimerTicked()
{
    OnApplyEffects(); // a listener may stop or clear this timer
    if (!started)
        return;
    Start(info->GetNextReapplyDuration(effect));
    // If the listener called Stop, the new round waits here for Go to resume it.
    if (!running)
        timer.Pause();
}

}
