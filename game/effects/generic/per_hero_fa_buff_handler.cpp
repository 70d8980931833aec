/*
 * Multiplies what a formation ability does to the key's target and leaves other heroes' amounts
 * alone. The base class finds and follows the abilities; this one supplies the upgrade, the factor
 * and the target through Init.
 */
#include "game/effects/generic/per_hero_fa_buff_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void PerHeroFABuffHandler::Init(EffectKey& key)
{
    FormationAbilityBuffHandler::Init(key);
    upgradeID = SafeRead::Int(key.Data(), "upgrade_id"_sym);
    // A percentage becomes a factor: 50 gives 1.5.
    factor = key.GetDefaultComputedAmount() / 100 + 1;
    target = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void PerHeroFABuffHandler::AddEffect()
{
    FormationAbilityBuffHandler::AddEffect();
    // Abilities that are active already are handed over here.
    for (Effect* const ability : gameInstance->HeroHandler().GetActiveUpgradeEffects(upgradeID))
        AbilityActivated(*activeCampaign, *ability);
}

Quad PerHeroFABuffHandler::Strengthen(Hero& on, Quad amount) const
{
    return &on == target ? amount * factor : amount;
}

}
