/*
 * Groups timed actions by period, so that actions with the same period run off one looping timer
 * in priority order. AddAction() creates or joins the timer of a period, and the timer then calls
 * Tick(), which runs the active actions, lets their effects react and drops the inactive ones. A
 * timer whose list is empty ends itself on its next tick.
 */
#include "game/battle/formation/formation_timed_action_handler.h"

#include "base/small_list.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_timed_action.h"

namespace game
{

FormationTimedActionHandler::FormationTimedActionHandler(OstvarsGameController& controller) : controller(controller) { }

void FormationTimedActionHandler::AddAction(float period, Ref<EffectKeyTimedAction> action)
{
    Ref<SlotTimer>& timer = timers[period];
    if (!timer) {
        timer = New<SlotTimer>();
        timer->timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
        timer->timer.Start(period, Bind(this, [this, period] { Tick(period); }), engine::Repeat::Loop);
    }
    // Start() runs code of the action, which may change the dictionary and leave the reference
    // above dangling; this copy stays valid.
    const Ref<SlotTimer> joined = timer;
    action->Start();
    // An action goes behind those of equal priority: a 2 added to 1, 2, 3 lands before the 3.
    const auto place = std::ranges::upper_bound(
        joined->actions, action->Priority, {}, [](const Ref<EffectKeyTimedAction>& known) { return known->Priority; });
    joined->actions.insert(place, std::move(action));
}

void FormationTimedActionHandler::Tick(float period)
{
    const Ref<SlotTimer> timer = timers.Get(period);
    if (timer->actions.empty()) {
        timer->timer.Stop();
        timers.Remove(period);
        return;
    }
    // Actions may add others, also in front.
    base::SmallList<EffectKeyTimedAction*, 32> done;
    for (std::size_t i = 0; i < timer->actions.size(); ++i) {
        EffectKeyTimedAction* const action = timer->actions[i];
        if (!action->Active || done.Contains(action))
            continue;
        done.Add(action);
        action->Execute(controller, false);
        // The list has shifted, so the scan begins again at index 0 after the increment; done
        // keeps actions that already ran from running twice.
        if (i >= timer->actions.size() || timer->actions[i] != action)
            i = static_cast<std::size_t>(-1);
    }

    base::SmallList<EffectKeyTimedAction*, 32> all;
    for (const Ref<EffectKeyTimedAction>& action : timer->actions)
        all.Add(action);
    base::SmallList<Effect*, 32> effects; // each is told once
    for (EffectKeyTimedAction* const action : all) {
        Effect* const effect = action->FromEffect();
        // Actions without an effect aren't merged; the handler runs for each of them.
        if (effect && effects.Contains(effect))
            continue;
        effects.Add(effect);
        action->PerFromEffectPostTimerHandler(controller);
    }

    all.Clear();
    for (const Ref<EffectKeyTimedAction>& action : timer->actions)
        if (!action->Active)
            all.Add(action);
    for (EffectKeyTimedAction* const action : all) {
        std::erase(timer->actions, action);
        action->Stop();
    }
}

void FormationTimedActionHandler::Clear()
{
    // Emptying the member first means that an action added while these stop gets a new timer.
    for (const auto& [period, timer] : std::exchange(timers, {})) {
        timer->timer.Stop();
        // A tick may be running through this list.
        for (const Ref<EffectKeyTimedAction>& action : std::exchange(timer->actions, {}))
            action->Stop();
    }
}

}
