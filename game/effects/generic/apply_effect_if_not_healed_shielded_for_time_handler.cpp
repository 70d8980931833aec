/*
 * Keeps a second effect on the hero and interrupts it when he is healed or shielded. AddEffect
 * begins it and passes on the parent key's amount, which UpdateAmount repeats at each later
 * change. HeroHealed unapplies the effect and starts the timer that applies it again; HeroShielded
 * takes the same path.
 */
#include "game/effects/generic/apply_effect_if_not_healed_shielded_for_time_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

using ThisHandler = ApplyEffectIfNotHealedShieldedForTimeHandler;

void ApplyEffectIfNotHealedShieldedForTimeHandler::AddEffect()
{
    if (!hero)
        return;
    listen(parentEffectKeyHandler->OnAbilityEffectAmountUpdated, Bind<&ThisHandler::UpdateAmount>(this));
    listen(campaignEvents->HeroHealed, Bind<&ThisHandler::HeroHealed>(this));
    listen(campaignEvents->HeroGaveTemporaryHP, Bind<&ThisHandler::HeroShielded>(this));
    applied = Begin(EffectDef::GetEffectDefFromString(
                        SafeRead::GetString(Data(), "applied_effect_string"_sym), Data()["applied_effect_data"_sym]),
        *hero);
    // The listener hears just later changes, so the first amount is set by hand.
    UpdateAmount();
}

void ApplyEffectIfNotHealedShieldedForTimeHandler::HeroHealed(ActiveCampaignData&, Hero& healed)
{
    if (&healed != hero || !applied)
        return;
    applied->UnApply(); // keeps its stacks
    // The timer applies the same Effect object again, which is why it is unapplied above but stays
    // in applied.
    StartTimer(timer, SafeRead::Float(Data(), "time"_sym), Bind<&Effect::CheckRequirementsAndApply>(applied.Get()));
}

void ApplyEffectIfNotHealedShieldedForTimeHandler::HeroShielded(
    ActiveCampaignData& campaign, IEffectSource*, Hero& shielded)
{
    HeroHealed(campaign, shielded);
}

void ApplyEffectIfNotHealedShieldedForTimeHandler::UpdateAmount()
{
    // Every key gets the parent's full amount; it isn't divided among them.
    if (applied)
        for (const Ref<EffectKeyHandler>& key : applied->EffectKeyHandlers())
            key->SetEffectAmount(parentEffectKeyHandler->Amount());
}

}
