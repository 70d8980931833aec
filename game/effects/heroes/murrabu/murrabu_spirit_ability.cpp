/*
 * Applies one chosen key of the effect while the hero is in spirit form, and unapplies it when he
 * leaves that form.
 */
#include "game/effects/heroes/murrabu/murrabu_spirit_ability.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void MurrabuSpiritAbility::AddEffect()
{
    listen(campaignEvents->HeroAppearsDeadChanged, Bind<&MurrabuSpiritAbility::AppearsDeadChanged>(this));
    // Called once by hand, because a hero who is a spirit already may raise no further event.
    if (hero)
        AppearsDeadChanged(*activeCampaign, *hero);
}

void MurrabuSpiritAbility::RemoveEffect()
{
    if (EffectKeyHandler* const key = SpiritKey())
        key->UnapplyEffect(UnapplyReason::Removed);
}

EffectKeyHandler* MurrabuSpiritAbility::SpiritKey() const
{
    return effect->GetEffectKeyByKey(spiritKey);
}

void MurrabuSpiritAbility::AppearsDeadChanged(ActiveCampaignData&, Hero& changed)
{
    EffectKeyHandler* const key = SpiritKey();
    if (&changed != hero || !key)
        return;
    // The event tells only that his dead look changed, so the form is read afresh. Unlike in
    // RemoveEffect, the key is unapplied in a way that lets it return.
    if (MurrabuSpiritCarriesOnHandler::IsInSpiritForm(hero))
        key->ApplyEffect();
    else
        key->UnapplyEffect(UnapplyReason::MayReturn);
}

}
