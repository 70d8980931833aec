#include "game/effects/generic/per_hero_fa_buff_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void PerHeroFABuffHandler::Init(EffectKey& key)
{
    upgradeID = SafeRead::Int(key.Data(), "upgrade_id"_sym);
    factor = key.GetDefaultComputedAmount() / 100 + 1;
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void PerHeroFABuffHandler::AddEffect()
{
    for (Effect* const ability : gameInstance->HeroHandler().GetActiveUpgradeEffects(upgradeID))
        AbilityActivated(*activeCampaign, *ability);
    listen(campaignEvents->FormationAbilityActivated, Bind<&PerHeroFABuffHandler::AbilityActivated>(this));
    listen(campaignEvents->FormationAbilityDeactivated, Bind<&PerHeroFABuffHandler::AbilityDeactivated>(this));
}

void PerHeroFABuffHandler::RemoveEffect()
{
    for (const Weak<Effect>& ability : std::exchange(abilities, {}))
        if (ability)
            ability->RemoveAdditionalCalculation(Bind<&PerHeroFABuffHandler::Strengthen>(this));
}

void PerHeroFABuffHandler::AbilityActivated(ActiveCampaignData&, Effect& ability)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(ability.Source());
    if (upgrade && upgrade->ID == upgradeID && abilities.Add(&ability))
        ability.AddAdditionalCalculation(Bind<&PerHeroFABuffHandler::Strengthen>(this));
}

void PerHeroFABuffHandler::AbilityDeactivated(ActiveCampaignData&, Effect& ability)
{
    if (abilities.Remove(Weak<Effect>(&ability)))
        ability.RemoveAdditionalCalculation(Bind<&PerHeroFABuffHandler::Strengthen>(this));
}

Quad PerHeroFABuffHandler::Strengthen(EffectKey* key, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    return key && OstvarsObjects::GetThisAs<Hero>(key->Target()) == hero ? amount * factor : amount;
}

}
