/*
 * Raises the stacks of a buff to the highest count of marked monsters announced so far, and sets
 * them back to zero when the area changes.
 */
#include "game/effects/heroes/gharvo/gharvo_group_tactics_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void GharvoGroupTacticsHandler::AddEffect()
{
    using H = GharvoGroupTacticsHandler;
    listen(campaignEvents->GharvoMarkedEnemiesCountChanged, Bind<&H::MarkedCountChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
}

void GharvoGroupTacticsHandler::MarkedCountChanged(ActiveCampaignData&, std::int32_t count)
{
    EffectStacks* const stacks = BuffStacks();
    // Only a higher count is written: after counts of 2, 5 and 3 the buff still has 5 stacks, so
    // losing marks doesn't weaken it.
    if (stacks && stacks->StackCount() < count)
        stacks->SetStackCount(count);
}

void GharvoGroupTacticsHandler::AreaChanged()
{
    if (EffectStacks* const stacks = BuffStacks())
        stacks->SetStackCount(0);
}

EffectStacks* GharvoGroupTacticsHandler::BuffStacks() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    return buff ? buff->Stacks() : nullptr;
}

}
