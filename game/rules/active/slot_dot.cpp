/*
 * Wears down the heroes on chosen slots through timed actions of the formation. ApplyEffects adds
 * one action for each valid slot and keeps a reference to it, by which RemoveEffects later
 * switches it off.
 */
#include "game/rules/active/slot_dot.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_timed_action_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/effects/generic/slot_dot_handler.h"

namespace game
{

// The details give a percentage, the handler gets a fraction: 5 becomes 0.05.
SlotDOT::SlotDOT(const Json& details)
    : partPerSecond(SafeRead::Double(details, "percent_damage_per_second"_sym) / 100),
      canKill(SafeRead::Bool(details, "can_kill"_sym))
{
    if (details.Has("slot_ids"_sym))
        slotIDs = SafeRead::ListInt(details, "slot_ids"_sym);
}

void SlotDOT::ApplyEffects(OstvarsGameController& controller)
{
    // Without a list in the details, all slots of the formation definition are taken. The list is
    // then kept, so a later ApplyEffects does not read the definition again.
    if (!slotIDs) {
        slotIDs.emplace();
        if (const FormationDef* const formation = controller.ActiveCampaign().GetFormationDef())
            for (const FormationSlotDef* const slot : formation->Slots)
                slotIDs->push_back(slot->SlotID());
    }
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    for (const std::int32_t id : *slotIDs) {
        // The ID serves as an index into the slots, so one outside the formation is skipped.
        if (id < 0 || id >= std::ssize(slots))
            continue;
        actions.push_back(New<SlotDOTHandler>(canKill, partPerSecond, slots[std::size_t(id)]));
        controller.GetFormation().TimedActions().AddAction(1, actions.back());
    }
}

void SlotDOT::RemoveEffects()
{
    for (EffectKeyTimedAction* const action : std::exchange(actions, {}))
        action->Active = false;
}

}
