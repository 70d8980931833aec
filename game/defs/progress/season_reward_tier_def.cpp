/*
 * Reads a reward tier of a season from its JSON record and flattens the list of requirements into
 * plain fields. It also makes the copies that serve as further bonus tracks.
 */
#include "game/defs/progress/season_reward_tier_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void SeasonRewardTierDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    SeasonID = SafeRead::Int(record, "season_id"_sym);
    TierID = SafeRead::Int(record, "tier_id"_sym);
    // Cleared first, because the loop sets just the fields whose condition occurs; a second read
    // would otherwise keep old requirements.
    RequiredSeasonLevel = ExcludeTierIDForBoughtAllSeasonItemsReq = RequiredNumberOfRewardsClaimed = 0;
    RequiresBoughtAllSeasonItems = false;
    for (const Json* requirement : SafeRead::ListDictStrObj(record, "requirements"_sym)) {
        const Symbol condition = SafeRead::GetSymbol(requirement, "condition"_sym);
        if (condition == "season_level"_sym)
            RequiredSeasonLevel = SafeRead::Int(requirement, "level"_sym);
        else if (condition == "bought_all_season_items"_sym) {
            // A tier_id of -1 stands for all tiers. With tier_id -1 and exclude_id 3 the flag is
            // true and tier 3 is left out; without exclude_id the exclusion becomes -1.
            RequiresBoughtAllSeasonItems = SafeRead::Int(requirement, "tier_id"_sym) == -1;
            ExcludeTierIDForBoughtAllSeasonItemsReq = SafeRead::Int(requirement, "exclude_id"_sym, -1);
        } else if (condition == "bought_season_items"_sym)
            RequiredNumberOfRewardsClaimed = SafeRead::Int(requirement, "count"_sym);
    }
    HideIfLocked = SafeRead::Bool(record["properties"_sym], "hide_if_locked"_sym);
}

// The copy drops the excluded tier but gets no new id here. The caller has to give it one above
// GreatestTableID before IsGenerated() holds for it.
Ref<SeasonRewardTierDef> SeasonRewardTierDef::Copy() const
{
    const auto copy = New<SeasonRewardTierDef>(*this);
    copy->ExcludeTierIDForBoughtAllSeasonItemsReq = 0;
    return copy;
}

}
