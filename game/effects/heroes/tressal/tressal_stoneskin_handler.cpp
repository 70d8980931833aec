/*
 * Gives temporary health to the heroes in the front column, with the amount computed by the effect
 * key. Cast has two callers: the counted attacks and the change of area.
 */
#include "game/effects/heroes/tressal/tressal_stoneskin_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void TressalStoneskinHandler::AddEffect()
{
    // Sets the count of attacks to zero. A cast on a change of area leaves that count as it is.
    TressalSpellHandler::AddEffect();
    listen(campaignEvents->AreaChanged, Bind<&TressalStoneskinHandler::Cast>(this));
}

void TressalStoneskinHandler::Cast()
{
    // The column is found from the hero's slot, so a benched hero casts nothing.
    if (!hero || !hero->Slot())
        return;
    const auto amount = static_cast<double>(effectKey->GetDefaultComputedAmount());
    for (const FormationSlot* const slot : formation->ProcessTargetsFromKey(effect, "front_column"_sym, hero->Slot()))
        slot->GetHero()->ActivateTemporaryHP(amount, EffectSource());
}

}
