/*
 * Turns the first heal that each target of her attack gets from her into temporary hit points as
 * well. The start of the attack lists the heroes in the targeted slots, and a heal by her strikes
 * its hero off the list.
 */
#include "game/effects/heroes/gelvanna/gelvanna_healing_word_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void GelvannaHealingWordHandler::AddEffect()
{
    unshielded.Clear();
    listen(campaignEvents->HeroAttackStarted, Bind<&GelvannaHealingWordHandler::HeroAttackStarted>(this));
    listen(campaignEvents->HealApplied, Bind<&GelvannaHealingWordHandler::HealApplied>(this));
}

void GelvannaHealingWordHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker)
{
    const EffectKeyHandler* const healing = KeyAt("heal_effect_key_index"_sym);
    if (&attacker != hero || !healing)
        return;
    unshielded.Clear();
    for (IEffectOwner* const target : healing->GetTargets())
        if (const auto* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target); slot && slot->HasHero())
            unshielded.Add(slot->GetHero());
}

void GelvannaHealingWordHandler::HealApplied(ActiveCampaignData&, Hero& healer, double, double counted, Hero& healed)
{
    // Remove both tests for the hero and uses up his entry, so the healer is compared first:
    // another hero's heal must not use it up.
    if (&healer == hero && unshielded.Remove(&healed))
        healed.ActivateTemporaryHP(counted, EffectSource());
}

}
