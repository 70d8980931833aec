/*
 * Adds a stack for a rage that has ended and clears the stacks when the adventure is reset.
 * StacksUpdated does the rest: it refreshes the effect's other keys, stores the count in the
 * account and raises a best value among the user's stats.
 */
#include "game/effects/heroes/sylvath/sylvath_lingering_anger_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void SylvathLingeringAngerHandler::AddEffect()
{
    using H = SylvathLingeringAngerHandler;
    if (!effectStacks)
        return;
    listen(campaignEvents->SylvathBattleRageEnded, Bind<&H::RageEnded>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    // Attached before the stored count is put back below, so that the restored stacks reach the
    // other keys as well.
    listen(effectStacks->OnStacksUpdated, Bind<&H::StacksUpdated>(this));
    // Other keys may count them.
    effectStacks->SetStackCount(
        double(StacksDataBinderHandler::GetAccountStat(*gameInstance, "SylvathLingeringAnger"_sym)));
}

std::int64_t SylvathLingeringAngerHandler::Stacks() const
{
    return effectStacks ? effectStacks->StackCount() : 0;
}

void SylvathLingeringAngerHandler::RageEnded()
{
    effectStacks->AddStackCount(1);
}

void SylvathLingeringAngerHandler::AdventureReset()
{
    effectStacks->SetStackCount(0);
}

void SylvathLingeringAngerHandler::StacksUpdated()
{
    // Storing this zero would wipe the count the account is meant to keep.
    if (!effectStacks->Active())
        return; // cleared with the effect
    // Goes through a copy, so the loop stays valid if an update adds or removes keys.
    for (EffectKey* const key : std::vector(effect->AllOwnedEffectKeys().begin(), effect->AllOwnedEffectKeys().end()))
        if (key != effectKey)
            key->AmountUpdated();
    const auto count = static_cast<std::int32_t>(Stacks());
    StacksDataBinderHandler::SetAccountStat(*gameInstance, "SylvathLingeringAnger"_sym, count);
    UserStatHandler& stats = StatHandler();
    // Only a higher count is written. After 13 stacks and a reset the best value stays 13.
    if (stats.SylvathLongTimeComing >= count)
        return;
    stats.SylvathLongTimeComing = count;
    stats.StatChanged("SylvathLongTimeComing"_sym);
}

}
