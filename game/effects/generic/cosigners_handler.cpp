#include "game/effects/generic/cosigners_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"

namespace game
{

void CosignersHandler::Init(EffectKey& key)
{
    upgradeID = SafeRead::Int(key.Data(), "id"_sym);
    cosigners = SafeRead::IntSet(key.Data(), "source_ids"_sym);
    factor = 1 + SafeRead::Double(key.Data(), "amount"_sym) / 100;
}

void CosignersHandler::AddEffect()
{
    using H = CosignersHandler;
    listen(campaignEvents->FormationAbilityActivated, Bind<&H::AbilityActivated>(this));
    listen(campaignEvents->FormationAbilityDeactivated, Bind<&H::AbilityDeactivated>(this));
    listen(campaignEvents->FormationAbilityTargetsChanged, Bind<&H::AbilityActivated>(this));
    for (Hero* const hero : formation->GetHeroes())
        for (Effect* const ability : hero->IncomingFormationAbilities().Sources())
            AbilityActivated(*activeCampaign, *ability);
}

void CosignersHandler::RemoveEffect()
{
    for (const Weak<Effect>& ability : std::exchange(strengthened, {}))
        if (ability)
            ability->RemoveAdditionalCalculation(Bind<&CosignersHandler::Strengthen>(this));
}

void CosignersHandler::AbilityActivated(ActiveCampaignData&, Effect& ability)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(ability.Source());
    if (upgrade && upgrade->ID == upgradeID && strengthened.Add(&ability))
        ability.AddAdditionalCalculation(Bind<&CosignersHandler::Strengthen>(this));
}

void CosignersHandler::AbilityDeactivated(ActiveCampaignData&, Effect& ability)
{
    if (strengthened.Remove(Weak<Effect>(&ability)))
        ability.RemoveAdditionalCalculation(Bind<&CosignersHandler::Strengthen>(this));
}

Quad CosignersHandler::Strengthen(EffectKey* key, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    Hero* const hero = key ? OstvarsObjects::GetThisAs<Hero>(key->Target()) : nullptr;
    if (hero)
        for (const std::int32_t cosigner : cosigners)
            if (hero->EffectKeys().FindEffectKeyOfUpgrade(cosigner))
                amount *= factor;
    return amount;
}

}
