/*
 * Waits for the transition into an area to complete, then gives every hero of the formation the
 * same temporary health, computed once from this key. The state kept by DFA3 decides whether this
 * is skipped.
 */
#include "game/effects/generic/dfa2.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/generic/dfa3.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void DFA2::AddEffect()
{
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&DFA2::Protect>(this));
}

void DFA2::Protect()
{
    if (DFA3::IsSwapped(hero))
        return;
    const auto health = static_cast<double>(effectKey->GetDefaultComputedAmount());
    for (Hero* const one : formation->GetHeroes())
        one->ActivateTemporaryHP(health, nullptr, {}, false);
}

}
