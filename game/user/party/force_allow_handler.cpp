#include "game/user/party/force_allow_handler.h"

#include "base/scoped.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void ForceAllowHandler::AddForceAllowHero(base::Object& source, std::int32_t heroID)
{
    if (heldHeroes.AddKey(heroID, &source))
        HeroChanged(heroID);
}

void ForceAllowHandler::RemoveForceAllowHero(base::Object& source, std::int32_t heroID)
{
    if (heldHeroes.RemoveKey(heroID, &source))
        HeroChanged(heroID);
}

void ForceAllowHandler::HeroChanged(std::int32_t heroID)
{
    if (Hero* const hero = heroes.ParentUser().HeroHandler().GetHeroByID(heroID)) {
        heroes.UpdateFromGameRules(hero);
        heroes.UpdateHeroBlocked(*hero);
    }
}

bool ForceAllowHandler::HasForceAllowHero(std::int32_t heroID) const
{
    const HeroDef* const definition = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
    return definition && HasForceAllowHero(*definition);
}

bool ForceAllowHandler::HasForceAllowHero(const HeroDef& hero) const
{
    if (heldHeroes.HasKey(hero.ID))
        return true;
    const GameRules* const rules = heroes.GameInstance().GetActiveCampaignData().CurrentRules();
    if (rules && rules->ForceAllowedHeroes.Contains(hero.ID))
        return true;
    const auto mayPlay = [this](std::int32_t other) { return CanPutInFormation(other); };
    return (hero.ForceAllowIfOtherAllowed && mayPlay(*hero.ForceAllowIfOtherAllowed))
        || std::ranges::any_of(hero.ForceAllowIfAnyOthersAllowed, mayPlay);
}

// Two heroes can't allow only each other: a hero in question counts as not allowed.
bool ForceAllowHandler::CanPutInFormation(std::int32_t heroID) const
{
    const Hero* const hero = heroes.ParentUser().HeroHandler().GetHeroByID(heroID);
    if (!hero || inQuestion.Contains(hero))
        return false;
    Set<const Hero*> withIt = inQuestion;
    withIt.Add(hero);
    const base::Scoped asking(inQuestion, std::move(withIt));
    return heroes.HeroCanPutInFormation(hero, false);
}

}
