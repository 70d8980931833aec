/*
 * Looks up names for requirement texts by ID, with an empty optional for an ID that isn't found.
 * Adventures and heroes come from the shared game data, campaigns from the list given to the
 * constructor.
 */
#include "game/defs/campaigns/account_requirement_names.h"

#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

std::optional<std::string> AccountRequirementNames::FindAdventure(std::int32_t id) const
{
    const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id);
    return adventure ? std::optional(adventure->Name) : std::nullopt;
}

std::optional<std::string> AccountRequirementNames::FindHero(std::int32_t id) const
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
    return hero ? std::optional(hero->Name()) : std::nullopt;
}

std::optional<RequirementNames::Campaign> AccountRequirementNames::FindCampaign(std::int32_t id) const
{
    // Searches the party's own campaigns, so a campaign that the party lacks isn't found even if
    // it is defined.
    const auto found = std::ranges::find(campaigns, id, &CampaignDef::ID);
    if (found == campaigns.end())
        return {};
    return Campaign{(*found)->ShortName, static_cast<std::int32_t>((*found)->GetCompletedAdventureIDs(0, 0).size())};
}

}
