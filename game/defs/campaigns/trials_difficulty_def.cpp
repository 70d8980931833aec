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
    if (!CostOptions.empty())
        return; // the trials handler points at the chosen one
    for (const Json* cost : SafeRead::ListDictStrObj(record, "cost"_sym))
        CostOptions.emplace_back(*cost);
}

}
