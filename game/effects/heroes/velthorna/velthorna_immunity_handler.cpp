/*
 * Applies the effect's buff keys when the ultimate's event arrives, and takes them off when the
 * timer runs out or the area changes, whichever comes first.
 */
#include "game/effects/heroes/velthorna/velthorna_immunity_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void VelthornaImmunityHandler::AddEffect()
{
    listen(campaignEvents->VelthornaUltImmunity, Bind<&VelthornaImmunityHandler::Protect>(this));
    listen(campaignEvents->AreaChanged, Bind<&VelthornaImmunityHandler::UnapplyBuffEffectKeys>(this));
}

void VelthornaImmunityHandler::Protect()
{
    ApplyBuffEffectKeys();
    // The key's computed amount is the duration in seconds.
    StartTimer(protection, static_cast<float>(effectKey->GetDefaultComputedAmount()),
        Bind<&VelthornaImmunityHandler::UnapplyBuffEffectKeys>(this));
}

}
