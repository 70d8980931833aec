/*
 * Ends Quenira's ultimate by taking her sword for a while: the listed effect keys are applied, the
 * NoSword flag is requested and a timer is started. GetSwordBack undoes the keys and the flag,
 * either when the time is up or when the effect is removed.
 */
#include "game/effects/heroes/quenira/quenira_ult_state_hander.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Applying and unapplying read the same list, so every key that was given is also taken back.
const Symbol& givenKeys = "ult_effect_key_indices"_sym;

}

void QueniraUltStateHander::AddEffect()
{
    listen(campaignEvents->HeroAttackEnded, Bind<&QueniraUltStateHander::AttackEnded>(this));
}

void QueniraUltStateHander::RemoveEffect()
{
    GetSwordBack();
}

void QueniraUltStateHander::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !attack.IsUltimate())
        return;
    // The numbers are positions among the effect's keys; one that has no key is skipped.
    for (const std::int32_t index : SafeRead::ListInt(Data(), givenKeys))
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            buff->ApplyEffect();
    // Asks by event and names only the sword, so a missing arm stays as it is.
    campaignEvents->FireSetQueniraGraphicState(QueniraGraphicState::NoSword, true);
    // Lasts 15 seconds unless the data gives another duration.
    StartTimer(timer, SafeRead::Float(Data(), "duration"_sym, 15), Bind<&QueniraUltStateHander::GetSwordBack>(this));
    StatHandler().IncrementStatValue("quenira_ive_never_seen_someone_kill_a_man_with_another_man"_sym, gameInstance);
}

void QueniraUltStateHander::GetSwordBack()
{
    for (const std::int32_t index : SafeRead::ListInt(Data(), givenKeys))
        if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(index))
            buff->UnapplyEffect(UnapplyReason::MayReturn);
    // Does no harm if the sword was never gone, since clearing an unset flag changes no state.
    campaignEvents->FireSetQueniraGraphicState(QueniraGraphicState::NoSword, false);
}

}
