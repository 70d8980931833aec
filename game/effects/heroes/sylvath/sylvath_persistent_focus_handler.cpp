/*
 * Adds stacks while the hero's battle focus lasts, and once more when it ends. FocusChanged
 * follows the event of the focus handler, and Wait restarts the countdown after each interval.
 * With the default values a focus of 70 seconds gives two stacks for the time and one for the end.
 */
#include "game/effects/heroes/sylvath/sylvath_persistent_focus_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/heroes/sylvath/sylvath_battle_focus_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void SylvathPersistentFocusHandler::AddEffect()
{
    focus = GetHandler<SylvathBattleFocusHandler>(OstvarsObjects::GetThisAs<Hero>(effectKey->Target()),
        "sylvath_battle_focus"_sym, ParentMode::DontIncludeParents,
        &controller->ControllerIncludeBenchedAndDeadHeroesQueryParams());
    if (!focus || !effectStacks)
        return;
    listen(focus->OnBattleFocusChanged, Bind<&SylvathPersistentFocusHandler::FocusChanged>(this));
    // A focus that is already on fires no event for its beginning, so the wait has to start here.
    if (focus->BattleFocusActive())
        Wait();
}

void SylvathPersistentFocusHandler::FocusChanged()
{
    if (focus->BattleFocusActive())
        return Wait();
    AddStacks(SafeRead::Int(Data(), "expire_stack"_sym, 1));
    // Otherwise the countdown would run on and add stacks without a focus.
    StopCountdown();
}

void SylvathPersistentFocusHandler::Wait()
{
    const float seconds = SafeRead::Float(Data(), "stack_time"_sym, 30);
    // A time of 0 or less turns the stacks for time off, as Wait would otherwise call itself again
    // without a pause.
    if (seconds > 0)
        CountDown(seconds, Bind(this, [this] {
            AddStacks(SafeRead::Int(Data(), "time_stack"_sym, 1));
            Wait();
        }));
}

void SylvathPersistentFocusHandler::AddStacks(std::int32_t more)
{
    effectStacks->AddStackCount(more);
    const auto count = static_cast<std::int32_t>(effectStacks->StackCount());
    if (StatHandler().SylvathLongTimeComing >= count)
        return;
    StatHandler().SylvathLongTimeComing = count;
    StatHandler().StatChanged("SylvathLongTimeComing"_sym);
}

}
