/*
 * Waits for area changes, asks the current rules which slot change is due for the new area, and
 * sets the lock on the slots it names.
 */
#include "game/rules/active/locked_slot_active_game_change.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/rules/game_rules.h"

namespace game
{

void LockedSlotActiveGameChange::ApplyEffects(OstvarsGameController& controller)
{
    listen(controller.ActiveCampaign().EventDispatcher().AreaChanged,
        Bind<&LockedSlotActiveGameChange::AreaChanged>(this));
}

void LockedSlotActiveGameChange::RemoveEffects()
{
    listen.Clear();
}

void LockedSlotActiveGameChange::AreaChanged(ActiveCampaignData& campaign)
{
    const GameRules* const rules = campaign.CurrentRules();
    const LockedSlotInfo* const now
        = rules ? rules->LockedSlots->UpdateAndGetCurrentChange(campaign.CurrentAreaID()) : nullptr;
    // Without rules or a change for this area, the slots keep the locks they have.
    if (!now)
        return;
    const std::vector<FormationSlot*>& slots = campaign.GameController()->GetFormation().Slots();
    // Ids are indexes into the formation's slots. In a formation of 10, ids 0 to 9 are used and
    // others are skipped.
    for (const std::int32_t id : now->LockedSlots)
        if (id >= 0 && id < std::ssize(slots))
            slots[std::size_t(id)]->SetLocked(now->Locked);
}

}
