/*
 * Turns the server's answer to a reset into typed fields, and resolves the adventure's id to its
 * campaign and map through the shared definition set. The constructor reads the answer once, while
 * CampaignID and Map look the adventure up again on each call and so depend on the definitions
 * present at that time. The constructor uses CampaignID too, to give favor rewards their icon, so
 * the definitions have to be loaded before it runs.
 */
#include "game/defs/progress/reset_details_data.h"

#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"

namespace game
{

ResetDetailsData::ResetDetailsData(const Json& answer)
{
    // The details may sit under their own key or be the answer itself; from here on both shapes
    // are read alike.
    const Json& record = answer.Has("reset_details"_sym) ? answer["reset_details"_sym] : answer;
    const FieldReader read(record);
    read("adventure_id"_sym, AdventureID);
    read("highest_area_unlocked"_sym, HighestAreaUnlocked);
    // Two spellings of the key feed the same field. When both are present, the second read has the
    // last word.
    read("objective_complete"_sym, ObjectiveCompleted);
    read("objective_completed"_sym, ObjectiveCompleted);
    const Json& unlocks = record["unlocks"_sym];
    CampaignsUnlocked = SafeRead::ListInt(unlocks, "campaigns_unlocked"_sym);
    LocationsUnlocked = SafeRead::ListInt(unlocks, "locations_unlocked"_sym);
    AdventuresUnlocked = SafeRead::ListInt(unlocks, "adventures_unlocked"_sym);
    PathsUnlocked = SafeRead::ListSymbol(unlocks, "paths_unlocked"_sym);
    const Json& rewards = record["rewards"_sym];
    ResetCurrencyAmount = SafeRead::Double(rewards, "reset_currency"_sym);
    if (rewards.Has("adventure_rewards"_sym))
        Rewards = AdventureRewardData::ParseRewardsData(rewards["adventure_rewards"_sym]);
    // This has to follow the read of AdventureID, from which CampaignID starts, and the parsing of
    // Rewards, which the loop below changes.
    const CampaignDef* const campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(CampaignID());
    // Without a campaign, or a favor on it, the rewards keep the graphic they were parsed with.
    if (const ResetCurrencyDef* const currency = campaign ? campaign->GetResetCurrency() : nullptr)
        for (const Ref<AdventureRewardData>& reward : Rewards)
            if (reward->Type == RewardType::ResetCurrency)
                reward->GraphicID = currency->GraphicID;
}

std::int32_t ResetDetailsData::CampaignID() const
{
    const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(AdventureID);
    return adventure ? adventure->CampaignID : 0;
}

MapDef* ResetDetailsData::Map() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const AdventureDef* const adventure = definitions.GetAdventureDefByID(AdventureID);
    // Either lookup can fail, so each step passes null on instead of following it.
    const LocationDef* const location = adventure ? definitions.GetLocationDefByID(adventure->LocationID) : nullptr;
    return location ? location->GetMapDef() : nullptr;
}

}
