#include "game/battle/area_skip_handler.h"

#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/rules/active/perma_unavailable.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"

namespace game
{

bool AreaSkipSourceFlags::IsSet(AreaSkipSourceFlag value, AreaSkipSourceFlag flags)
{
    return (int(value) & int(flags)) == int(flags);
}

std::vector<AreaSkipSourceFlag> AreaSkipSourceFlags::SplitCompoundFlag(AreaSkipSourceFlag value)
{
    std::vector<AreaSkipSourceFlag> single{
        AreaSkipSourceFlag::Tarvu_UnnaturalHaste, AreaSkipSourceFlag::Quinnavel_PlateausOfPellowbrim};
    std::erase_if(single, [value](AreaSkipSourceFlag flag) { return !IsSet(value, flag); });
    return single;
}

AreaSkipHandler::AreaSkipHandler(OstvarsGameController& controller) : controller(controller) { }

void AreaSkipHandler::AddSkipStacks(AreaSkipSourceFlag source, std::int32_t stacks, SkipStackConsumeAction action)
{
    for (std::int32_t i = 0; i < stacks; ++i)
        pending.back().push_back({source, action});
}

bool AreaSkipHandler::HasPendingSkipsBySource(AreaSkipSourceFlag source) const
{
    return std::ranges::any_of(
        pending.back(), [source](const Stack& stack) { return AreaSkipSourceFlags::IsSet(stack.Source, source); });
}

bool AreaSkipHandler::CanSkipBossLevels() const
{
    if (pending.size() > 1 || !GameSettings::Instance().UseNewAreaSkip)
        return true;
    const AdventureDef* const adventure = controller.ActiveCampaign().GetAdventureDef();
    return adventure && adventure->IsRepeatable();
}

std::optional<SkipResult> AreaSkipHandler::ConsumeSkipStacks(AreaLevel& initial)
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    const std::int32_t from = initial.Level();
    const auto takeFirst = [this] {
        const Stack first = std::move(pending.back().front());
        pending.back().pop_front();
        return first;
    };
    if (std::exchange(stoppedAtBoss, false) && !pending.back().empty())
        Use(takeFirst(), from - 1); // for the boss that had to be fought
    if (pending.back().empty())
        return {};

    const std::int32_t count = std::int32_t(pending.back().size());
    const std::int32_t boss = (from + 4) / 5 * 5;
    const bool mayPassBoss = CanSkipBossLevels();
    const std::int32_t to = from + count < boss || mayPassBoss ? from + count : boss;
    SkipResult result{.HasBossLoot = mayPassBoss && from + count >= boss};
    if (to > from) {
        Stacks used;
        int sources = 0;
        while (std::int32_t(used.size()) < to - from) {
            used.push_back(takeFirst());
            sources |= int(used.back().Source);
        }
        campaign.SetHighestAvailableAreaLevel(to);
        const bool isCountedLater = controller.GameInstance().InOfflineProgress(); // with all areas of the catch-up
        if (!isCountedLater)
            events.FireBonusHighestAreaLevels(from, to, AreaSkipSourceFlag(sources));
        if (result.HasBossLoot)
            events.FireBossAreaSkipped(boss);
        if (const GameRules* rules = isCountedLater ? nullptr : campaign.CurrentRules())
            for (PermaUnavailable* change : rules->GetActiveGameChanges<PermaUnavailable>())
                change->CatchUpOfflineProgress(campaign, from, to - 1);
        for (std::int32_t area = from; area < to; ++area)
            Use(used[std::size_t(area - from)], area);
        result.FinishArea = campaign.GetAdventureDef()->GetAreaByLevel(campaign, to);
    }
    stoppedAtBoss = to == boss && !mayPassBoss && !pending.back().empty();
    return to > from ? std::optional(result) : std::nullopt;
}

void AreaSkipHandler::Use(const Stack& stack, std::int32_t area)
{
    stack.Action(true, area);
    controller.ActiveCampaign().EventDispatcher().FireAreaSkippedWithSource(stack.Source, area);
}

void AreaSkipHandler::DoImmediateSkip(AreaSkipSourceFlag source, std::int32_t stacks, SkipStackConsumeAction action)
{
    struct Immediate { // whatever happens, the other stacks come back
        explicit Immediate(std::vector<Stacks>& pending) : pending(pending) { pending.emplace_back(); }
        ~Immediate()
        {
            if (pending.size() > 1)
                pending.pop_back();
        }
        std::vector<Stacks>& pending;
    };
    const Immediate immediate(pending);
    AddSkipStacks(source, stacks, std::move(action));
    Area& area = controller.GetArea();
    area.GetAreaLevel()->ForceCompleteQuest();
    if (!UserOptions::Instance().ShouldAutoProgress(&controller.GameInstance()))
        area.GotoNextArea(false);
}

void AreaSkipHandler::ClearSkipStacks()
{
    for (const Stacks& stacks : std::exchange(pending, std::vector<Stacks>(1)))
        for (const Stack& stack : stacks)
            stack.Action(false, -1);
}

}
