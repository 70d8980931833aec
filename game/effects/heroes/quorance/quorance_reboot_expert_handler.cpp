/*
 * Raises one stat of the party's instance from three sources: single completed areas, skips of
 * several areas and offline progress. All of them first ask AreasToCount how much room is left, so
 * none adds more than that. The stacks on display come from another stat, which this code reads in
 * Init and AddEffect but doesn't write.
 */
#include "game/effects/heroes/quorance/quorance_reboot_expert_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

const Symbol& areas = "quorance_reboot_expert_cur_num_areas"_sym; // of the party

}

void QuoranceRebootExpertHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    ShowStacks();
}

void QuoranceRebootExpertHandler::AddEffect()
{
    using H = QuoranceRebootExpertHandler;
    ShowStacks();
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->AreasSkipped, Bind<&H::AreasSkipped>(this));
}

void QuoranceRebootExpertHandler::ShowStacks()
{
    if (EffectStacks* const stacks = StacksAt("buff_index"_sym))
        stacks->SetStackCount(
            static_cast<std::int32_t>(StatHandler().GetStatValue("quorance_reboot_expert_stacks"_sym)));
}

std::int64_t QuoranceRebootExpertHandler::AreasToCount() const
{
    // Without num_areas in the data the limit is the largest 32-bit number, in practice none. A
    // stat that is already above the limit gives 0, not a negative rest.
    const std::int64_t most = SafeRead::Int(Data(), "num_areas"_sym, std::numeric_limits<std::int32_t>::max());
    const auto counted = static_cast<std::int64_t>(gameInstance->StatHandler().GetStatValue(areas));
    return hero && hero->Slot() ? std::max<std::int64_t>(0, most - counted) : 0;
}

void QuoranceRebootExpertHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode() && AreasToCount() > 0) // CatchUp counts those areas
        StatHandlerInstanced().IncrementStatValue(areas);
}

// A skip that would pass the limit doesn't count at all.
void QuoranceRebootExpertHandler::AreasSkipped(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total)
{
    // With a limit of 50 and 48 areas counted, a skip of 3 adds nothing and a skip of 2 adds both.
    // CatchUp cuts instead: 3 offline areas would add 2.
    if (total > 0 && total <= AreasToCount())
        StatHandlerInstanced().AddToStatValue(areas, total);
}

void QuoranceRebootExpertHandler::CatchUp(const OfflineSpan& span)
{
    const std::int64_t counted = std::min<std::int64_t>(span.EndArea - span.StartArea, AreasToCount());
    if (counted > 0)
        StatHandlerInstanced().AddToStatValue(areas, static_cast<double>(counted));
}

}
