#include "game/user/features/time_gate_data.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

TimeGateData::TimeGateData(const Json& record)
    : ValdrunID(SafeRead::Int(record, "valdrun_id"_sym)),
      AdventureID(SafeRead::Int(record, "adventure_id"_sym)),
      EventTitleGraphicID(SafeRead::Int(record, "event_title_graphic_id"_sym)),
      Cost(SafeRead::Int(record, "cost"_sym)),
      Blackout(SafeRead::Bool(record, "blackout"_sym)),
      ObjectiveLevels(SafeRead::ListInt(record, "objective_levels"_sym)),
      RewardsClaimed(SafeRead::ListBool(record, "rewards_claimed"_sym))
{
    const Json& sorting = record["sort_stats"_sym];
    Popularity = SafeRead::Int(sorting, "popularity"_sym);
    EventTime = SafeRead::Int(sorting, "event_time"_sym);
    ItemLevel = SafeRead::Int(sorting, "ilvl"_sym);
    for (const Json& objective : record["rewards"_sym].Items()) {
        std::vector<Ref<AdventureRewardData>>& rewards = Rewards.emplace_back();
        for (const Json& reward : objective.Items())
            rewards.emplace_back(New<AdventureRewardData>())->ReadData(reward);
    }
}

std::string TimeGateData::ValdrunName() const
{
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(ValdrunID);
    return hero ? hero->Name() : std::string();
}

AdventureDef* TimeGateData::GetAdventureDef() const
{
    return OstvarsGameDataSet::Instance().GetAdventureDefByID(AdventureID);
}

}
