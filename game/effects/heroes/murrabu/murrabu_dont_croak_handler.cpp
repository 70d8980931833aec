/*
 * Grants a bonus that is a percentage of the hero's health, measured as if his spirit health
 * applied. Changes of his effect amounts or of his maximum health start a short timer, and the
 * timer's end does the measuring.
 */
#include "game/effects/heroes/murrabu/murrabu_dont_croak_handler.h"

#include "base/scoped.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void MurrabuDontCroakHandler::AddEffect()
{
    if (!hero)
        return;
    UpdateSoon();
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&MurrabuDontCroakHandler::AmountChanged>(this));
    listen(campaignEvents->HeroMaxHealthChanged, Bind<&MurrabuDontCroakHandler::MaxHealthChanged>(this));
}

void MurrabuDontCroakHandler::AmountChanged(EffectKeyCollection& holder)
{
    if (&holder == &hero->EffectKeys())
        UpdateSoon();
}

void MurrabuDontCroakHandler::MaxHealthChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        UpdateSoon();
}

void MurrabuDontCroakHandler::UpdateSoon()
{
    // Update changes amounts and health itself. Without this check its own events would start the
    // timer again and again.
    if (!updating)
        StartTimer(soon, 0.1f, Bind<&MurrabuDontCroakHandler::Update>(this));
}

void MurrabuDontCroakHandler::Update()
{
    // Held to the end of the method, so that it covers the events of the final SetEffectAmount
    // too.
    const base::Scoped own(updating, true);
    // A spirit has this key applied already, so it is null for him and nothing is applied or taken
    // back below.
    EffectKeyHandler* const spiritHealth
        = MurrabuSpiritCarriesOnHandler::IsInSpiritForm(hero) ? nullptr : effect->GetEffectKeyByKey("health_add"_sym);
    if (spiritHealth)
        spiritHealth->ApplyEffect();
    // Must be read between applying and unapplying the key. With 1000 health and 25 percent the
    // bonus is 250.
    const Quad bonus = hero->HPAtCurrentLevel({.RecursiveBonuses = false})
        * effectKey->GetDefaultComputedAmount("percent"_sym) / 100;
    if (spiritHealth)
        spiritHealth->UnapplyEffect(UnapplyReason::MayReturn);
    effect->CustomDescriptionData().Set("amount"_sym, bonus.ToString());
    parentEffectKeyHandler->SetEffectAmount(bonus);
}

}
