/*
 * Multiplies a formation ability's amount on heroes that carry keys of the listed upgrades. Init
 * reads the ids and the factor, AddEffect connects to the abilities, and Strengthen does the
 * arithmetic for one hero.
 */
#include "game/effects/generic/cosigners_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void CosignersHandler::Init(EffectKey& key)
{
    FormationAbilityBuffHandler::Init(key);
    upgradeID = SafeRead::Int(key.Data(), "id"_sym);
    cosigners = SafeRead::IntSet(key.Data(), "source_ids"_sym);
    factor = 1 + SafeRead::Double(key.Data(), "amount"_sym) / 100;
}

void CosignersHandler::AddEffect()
{
    FormationAbilityBuffHandler::AddEffect();
    // Serves abilities whose targets change later; the call below takes up those already there.
    listen(campaignEvents->FormationAbilityTargetsChanged, Bind<&CosignersHandler::AbilityActivated>(this));
    AddAbilitiesOfFormation();
}

Quad CosignersHandler::Strengthen(Hero& on, Quad amount) const
{
    // The factors multiply: with an `amount` of 50 and two cosigners on the hero, 100 becomes 225.
    for (const std::int32_t cosigner : cosigners)
        if (on.EffectKeys().FindEffectKeyOfUpgrade(cosigner))
            amount *= factor;
    return amount;
}

}
