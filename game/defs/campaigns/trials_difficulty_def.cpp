/*
 * Reads a trials difficulty and its costs from JSON, keeping the cost objects in place on later
 * reads.
 */
#include "game/defs/campaigns/trials_difficulty_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void TrialsDifficultyDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    ShortName = SafeRead::GetString(record, "short_name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    Points = SafeRead::Int(record, "points"_sym);
    ZhavarrHealth = SafeRead::Long(record, "zhavarr_health"_sym);
    const std::vector<const Json*> costs = SafeRead::ListDictStrObj(record, "cost"_sym);
    if (CostOptions.empty())
        CostOptions.resize(costs.size()); // only once: the trials handler points at the chosen one
    // Stops at the shorter list: with three options and two costs sent, the first two are read
    // again and the third stays as it was.
    for (std::size_t i = 0; i < std::min(costs.size(), CostOptions.size()); ++i)
        CostOptions[i].ReadData(*costs[i]);
}

}
