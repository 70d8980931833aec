/*
 * Turns the hits of a trigger into a named broadcast. AddEffect builds the trigger handler from
 * the key's data, and Triggered passes each count through Number, which a subclass may override,
 * before it fires. RemoveEffect deactivates the handler.
 */
#include "game/effects/generic/broadcast_on_trigger_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_trigger_handler.h"

namespace game
{

void BroadcastOnTriggerHandler::AddEffect()
{
    trigger = New<EffectTriggerHandler>(controller, *effect, parentEffectKeyHandler, TriggerBonuses());
    // The callback is added before Activate, so that a hit during activation isn't lost.
    trigger->OnTrigger.Add(Bind<&BroadcastOnTriggerHandler::Triggered>(this));
    trigger->Activate(
        SafeRead::GetSymbol(Data(), "trigger_name"_sym), SafeRead::ListString(Data(), "trigger_params"_sym), Data());
}

void BroadcastOnTriggerHandler::RemoveEffect()
{
    // The member is emptied first, so a second call finds nothing to deactivate.
    if (const Ref<EffectTriggerHandler> ended = std::exchange(trigger, nullptr))
        ended->Deactivate();
}

IEffectOwner* BroadcastOnTriggerHandler::TriggerBonuses() const
{
    const EffectKeyCollection* const bonuses = effect->EffectBonuses();
    return bonuses ? bonuses->Owner() : nullptr;
}

void BroadcastOnTriggerHandler::Triggered(std::int32_t count)
{
    if (const std::optional<std::int32_t> number = Number(count))
        campaignEvents->FireBroadcastStacks(SafeRead::GetSymbol(Data(), "broadcast_name"_sym), *number);
}

}
