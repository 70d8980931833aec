/*
 * Reads a time gate from its JSON record and answers questions about it. The ids are stored as
 * they come and looked up in the game data when asked, so a gate may name a hero that the data
 * lacks; its name is then empty. Goals combines the gate's lists with the player's own heroes.
 */
#include "game/user/features/time_gate_data.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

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
    // An objective without rewards still gets its empty list, so that an index means the same
    // adventure in Rewards and ObjectiveLevels.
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

std::string TimeGateData::Goals() const
{
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(ValdrunID);
    std::string lines;
    // Bounded by the shorter list, since the two are read independently and may differ in length.
    for (std::size_t i = 0; i < std::min({ObjectiveLevels.size(), Rewards.size(), std::size_t(2)}); ++i) {
        if (Rewards[i].empty())
            continue;
        // The first reward decides. A hero reward reads as an unlock while the player doesn't own
        // the hero, and as a chest once he is owned.
        const bool isHero = Rewards[i].front()->Type == RewardType::Ostvar && !(hero && hero->Owned);
        lines += base::Concat(lines.empty() ? "" : "\n",
            Text(isHero ? "reach_area_to_unlock_highlighted"_sym : "reach_area_to_get_chest_highlighted"_sym,
                isHero ? "Reach {Area $area} to unlock {$hero}" : "Reach {Area $area} to get a {Gold $hero Chest}",
                {{"$area", ObjectiveLevels[i]}, {"$hero", ValdrunName()}}));
    }
    return lines;
}

}
