#include "game/effects/heroes/quinnavel/quinnavel_ult_effects_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void QuinnavelUltEffectsHandler::AddEffect()
{
    using H = QuinnavelUltEffectsHandler;
    if (!hero)
        return;
    listen(campaignEvents->QuinnavelUltPowerup, Bind<&H::PowerUp>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::HeroBenched>(this));
}

void QuinnavelUltEffectsHandler::RemoveEffect()
{
    EndEffects();
}

void QuinnavelUltEffectsHandler::PowerUp()
{
    if (hero->Benched())
        return;
    for (const std::int32_t index : SafeRead::ListInt(Data(), "ult_effect_key_indices"_sym))
        if (EffectKeyHandler* const key = effect->GetEffectKeyAtIndex(index)) {
            applied.push_back(key);
            key->ApplyEffect();
        }
    StartTimer(duration, static_cast<float>(effectKey->GetDefaultComputedAmount()),
        Bind<&QuinnavelUltEffectsHandler::EndEffects>(this));
}

void QuinnavelUltEffectsHandler::HeroBenched(ActiveCampaignData&, Hero& benched)
{
    if (&benched == hero)
        EndEffects();
}

void QuinnavelUltEffectsHandler::EndEffects()
{
    duration.Stop();
    for (EffectKeyHandler* const key : std::exchange(applied, {}))
        key->UnapplyEffect(UnapplyReason::MayReturn);
}

}
