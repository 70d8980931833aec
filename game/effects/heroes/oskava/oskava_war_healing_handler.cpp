/*
 * Heals heroes whenever an attack with the ID from the data hits a monster, whichever hero made
 * it. The healed slots are found in two steps: "hero_target" gives a centre, and "slot_targets"
 * picks the slots relative to it.
 */
#include "game/effects/heroes/oskava/oskava_war_healing_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_target_params.h"

namespace game
{

void OskavaWarHealingHandler::AddEffect()
{
    listen(campaignEvents->AttemptedMonsterHit, Bind<&OskavaWarHealingHandler::MonsterHit>(this));
}

void OskavaWarHealingHandler::MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance& attack)
{
    if (!attack.GetAttackDef() || attack.GetAttackDef()->ID != SafeRead::Int(Data(), "trigger_attack_id"_sym))
        return;
    // If several targets are found, the first is the centre. Without one, or if it isn't a slot,
    // the hit heals nobody.
    const std::vector<IEffectOwner*> middle = EffectTargetParams::GetTargets(
        SafeRead::GetSymbol(Data(), "hero_target"_sym), false, Data(), effect, controller);
    FormationSlot* const base = middle.empty() ? nullptr : OstvarsObjects::GetThisAs<FormationSlot>(middle.front());
    if (!base)
        return;
    // Computed anew at each hit, and every slot gets the full amount; it isn't divided among them.
    const auto amount = static_cast<double>(effectKey->GetDefaultComputedAmount());
    for (FormationSlot* const slot : formation->ProcessTargetsFromKey(
             effect, SafeRead::GetSymbol(Data(), "slot_targets"_sym), base, {}, false, true))
        slot->HealHero(amount, effect);
}

}
