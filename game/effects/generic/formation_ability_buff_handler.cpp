/*
 * Lets a subclass change, hero by hero, the amounts of active effects that come from one upgrade.
 * Activation events bring each effect to AbilityActivated, which adds Calculate to those whose
 * source is the upgrade with upgradeID; deactivation or RemoveEffect takes it off again. The set
 * strengthened records which effects carry the calculation, so that each gets it once and loses it
 * once.
 */
#include "game/effects/generic/formation_ability_buff_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"

namespace game
{

void FormationAbilityBuffHandler::AddEffect()
{
    using H = FormationAbilityBuffHandler;
    listen(campaignEvents->FormationAbilityActivated, Bind<&H::AbilityActivated>(this));
    listen(campaignEvents->FormationAbilityDeactivated, Bind<&H::AbilityDeactivated>(this));
}

void FormationAbilityBuffHandler::RemoveEffect()
{
    // The set is emptied first, so a deactivation that arrives during the loop finds nothing to
    // remove a second time.
    for (const Weak<Effect>& ability : std::exchange(strengthened, {}))
        if (ability)
            ability->RemoveAdditionalCalculation(Bind<&FormationAbilityBuffHandler::Calculate>(this));
}

void FormationAbilityBuffHandler::AbilityActivated(ActiveCampaignData&, Effect& ability)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(ability.Source());
    if (upgrade && upgrade->ID == upgradeID && strengthened.Add(&ability))
        ability.AddAdditionalCalculation(Bind<&FormationAbilityBuffHandler::Calculate>(this));
}

void FormationAbilityBuffHandler::AbilityDeactivated(ActiveCampaignData&, Effect& ability)
{
    if (strengthened.Remove(Weak<Effect>(&ability)))
        ability.RemoveAdditionalCalculation(Bind<&FormationAbilityBuffHandler::Calculate>(this));
}

void FormationAbilityBuffHandler::AddAbilitiesOfFormation()
{
    // One ability may reach several heroes and so be passed several times; the set ignores
    // repeats.
    for (Hero* const one : formation->GetHeroes())
        for (Effect* const ability : one->IncomingFormationAbilities().Sources())
            AbilityActivated(*activeCampaign, *ability);
}

void FormationAbilityBuffHandler::StrengthChanged()
{
    // Goes through a copy, because a refresh may activate or end abilities and so change the set.
    for (const Weak<Effect>& ability : Set(strengthened))
        if (ability)
            ability->RefreshKeyValues();
}

Quad FormationAbilityBuffHandler::Calculate(
    EffectKey* key, const EffectKeyQueryParams&, IEffectOwner*, Quad amount) const
{
    // An amount asked for without a key, or for a target that leads to no hero, stays as it is.
    Hero* const on = key ? OstvarsObjects::GetThisAs<Hero>(key->Target()) : nullptr;
    return on ? Strengthen(*on, amount) : amount;
}

}
