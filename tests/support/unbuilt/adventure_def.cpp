/*
 * Reads three fields of an adventure and serves its areas by level. GetAreaByLevel picks from the
 * areas that share AreaSetID and keeps what it builds in the campaign's AreaLevels; ResetAreas
 * empties that store, so the next request builds afresh.
 */
#include "game/defs/campaigns/adventure_def.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/game_rules.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void AdventureDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    AreaSetID = SafeRead::Int(record, "area_set_id"_sym);
}
UNBUILT bool AdventureDef::IsRepeatable() const
{
    return false;
}
UNBUILT bool AdventureDef::LocalComplete(QuellaneGameInstance&)
{
    return false;
}
UNBUILT Ref<GameRules> AdventureDef::GetGameRules(QuellaneGameInstance*) const
{
    return New<GameRules>();
}
UNBUILT void AdventureDef::ResetAreas(ActiveCampaignData& campaign)
{
    campaign.AreaLevels().Clear();
}
UNBUILT Ref<AreaLevel> AdventureDef::GetAreaByLevel(ActiveCampaignData& campaign, std::int32_t level) const
{
    std::vector<AreaDef*> areas;
    for (AreaDef* area : OstvarsGameDataSet::Instance().AreaDefines())
        if (area->AreaSetID == AreaSetID)
            areas.push_back(area);
    // Must come before the modulo and the lookup: no areas would mean dividing by zero, and level
    // 0 would give index -1.
    if (level < 1 || areas.empty())
        return nullptr;
    Ref<AreaLevel>& known = campaign.AreaLevels()[level];
    if (!known) {
        // Areas repeat in data set order: with three of them, level 5 gives (5 - 1) % 3 = 1, the
        // second area. The store is keyed by level, so levels 2 and 5 get separate AreaLevel
        // objects from one AreaDef.
        const std::int32_t index = (level - 1) % std::int32_t(areas.size());
        known = New<AreaLevel>(campaign, *areas[std::size_t(index)], index, level);
    }
    return known;
}

}
