/*
 * Catches up in another way on top of OfflineProgressHandlerV2 and keeps an account of it in
 * `details`. MakeChosen picks the handler by IsChosen. Start opens or continues the account,
 * SkipGoal notes each jump in it, and Credited, which the base calls while it stops a run, adds
 * the results.
 */
#include "game/battle/offline/offline_progress_handler_old.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_types.h"
#include "game/defs/game_rule_def.h"

namespace game
{

Ref<OfflineProgressHandlerV2> OfflineProgressHandlerOLD::MakeChosen(QuellaneGameInstance& party)
{
    if (IsChosen)
        return New<OfflineProgressHandlerOLD>(party);
    return New<OfflineProgressHandlerV2>(party);
}

bool OfflineProgressHandlerOLD::Start()
{
    if (!OfflineProgressHandlerV2::Start())
        return false;
    // Has to follow the base's Start, which sets both values itself.
    run.BossSkips = 1;
    run.TargetBossSkips.reset();

    const ActiveCampaignData& campaign = Campaign();
    const std::int32_t area = campaign.CurrentAreaID();
    goldAtStart = campaign.GoldGainedThisSession();
    // An account the player hasn't seen is continued. Otherwise a new one begins and remembers the
    // ID of the old one.
    if (details.OfflineSeconds > 0 && !details.Seen)
        details.Continue(campaign.Gold(), area, timeRequested);
    else {
        std::string previous = details.OfflineSeconds > 0 ? base::Concat(details.ID) : "";
        details = {};
        details.PrevID = std::move(previous);
        details.GoldBeforeProgress = campaign.Gold();
        details.StartArea = area;
        details.OfflineSeconds = timeRequested;
    }
    return true;
}

std::int32_t OfflineProgressHandlerOLD::SkipGoal()
{
    // Goes to the next multiple of `areas`, or a full step if already on one: with 5, area 12
    // leads to 15 and 15 to 20. The max keeps the remainder from being taken by 0.
    const std::int32_t areas
        = std::max(1, rules.Rule ? SafeRead::Int(rules.Rule->Rule, "max_areas_per_step"_sym, 5) : 5);
    const std::int32_t step = areas - highestCompletedArea % areas;
    details.DebugNotes.push_back(
        base::Concat("goto ", highestCompletedArea, "+", step, "=", highestCompletedArea + step));
    return highestCompletedArea + step;
}

void OfflineProgressHandlerOLD::Credited(StopReason reason)
{
    ActiveCampaignData& campaign = Campaign();
    // Gold from before this run is taken off. The sums grow over continued runs, while rate and
    // end area are replaced.
    details.GoldEarnedOffline += campaign.GoldGainedThisSession() - goldAtStart;
    details.GoldRate = campaign.CalculateIdleGoldRateModified(false);
    details.EndArea = campaign.CurrentAreaID();
    details.AreasCompleted += std::max(0, highestCompletedArea - run.InitialCompletedArea);
    details.IdledSeconds = run.Idle;
    details.ResetsDoneOffline += run.Resets;
    if (reason == StopReason::Reset)
        details.TikkorResetArea = details.EndArea;
    details.LastOfflineHistory = Json::Dictionary();
    details.LastOfflineHistory.Set("stop_reason"_sym, TextOf(reason));
    details.LastOfflineHistory.Set("end_area"_sym, details.EndArea);
    // An account made in the background stays unseen, so the next Start continues it.
    details.Seen = party.IsActiveInstance();
    Log(details.GetDataForSave().Write());
}

}
