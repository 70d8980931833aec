/*
 * Gives the hero a shield when an electrified monster attacks her, by switching other keys of the
 * same effect. HeroAttacked sizes the health key and applies it with the overlay and cooldown
 * keys. TempHPChanged ends the first two once her temporary health is gone, while the cooldown key
 * runs on and holds back the next shield.
 */
#include "game/effects/heroes/ysvel/ysvel_shielding_storm_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void YsvelShieldingStormHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->HeroAttacked, Bind<&YsvelShieldingStormHandler::HeroAttacked>(this));
    listen(hero->TempHPChanged, Bind<&YsvelShieldingStormHandler::TempHPChanged>(this));
}

// An index that leads to the ability's own key gives none.
EffectKeyHandler* YsvelShieldingStormHandler::OtherKey(Symbol index) const
{
    EffectKeyHandler* const key = KeyAt(index);
    return key == parentEffectKeyHandler ? nullptr : key;
}

void YsvelShieldingStormHandler::RemoveEffect()
{
    // EndShield leaves the cooldown alone, because a used-up shield must not shorten it, so the
    // cooldown key is taken off separately here.
    EndShield();
    if (EffectKeyHandler* const cooldown = OtherKey("cooldown_index"_sym))
        cooldown->UnapplyEffect(UnapplyReason::Removed);
}

void YsvelShieldingStormHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked, Monster& monster)
{
    if (&attacked != hero)
        return;
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(hero);
    const EffectKeyHandler* const cooldown = OtherKey("cooldown_index"_sym);
    // Less than a second of cooldown doesn't block: with 0.9 left a new shield starts, with 1.0 it
    // doesn't.
    if (!tracker || tracker->GetMonsterState(monster) != PrimeState::Electrified
        || (cooldown && cooldown->TimeLeft() >= 1))
        return;
    EndShield();
    // Set before the key is applied below. With 1,000 maximum health and an amount of 20, the
    // shield is 1,000 * 20 / 100 = 200.
    if (EffectKeyHandler* const health = OtherKey("health_index"_sym))
        health->SetEffectAmount(hero->MaxHealth() * effectKey->GetDefaultComputedAmount() / 100);
    for (const Symbol index : {"health_index"_sym, "overlay_index"_sym, "cooldown_index"_sym})
        if (EffectKeyHandler* const key = OtherKey(index))
            key->ApplyEffect();
}

void YsvelShieldingStormHandler::TempHPChanged(Hero&, double now)
{
    if (now == 0)
        EndShield();
}

void YsvelShieldingStormHandler::EndShield()
{
    for (const Symbol index : {"health_index"_sym, "overlay_index"_sym})
        if (EffectKeyHandler* const key = OtherKey(index))
            key->UnapplyEffect(UnapplyReason::Removed);
}

}
