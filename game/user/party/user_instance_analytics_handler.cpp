/*
 * Turns what happens in one party into analytics events. While the party is active, area changes,
 * completions and failures drive a small state machine for boss fights and a counter of failures
 * in regular areas, and clicks on the store are reported too. Resets and chest purchases are
 * reported when other code calls for it. All events leave through Report, which passes them to the
 * OnReport listeners.
 */
#include "game/user/party/user_instance_analytics_handler.h"

#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"

namespace game
{

void UserInstanceAnalyticsHandler::InitActive()
{
    // Each Add here needs its Remove in ResetActive, or the dispatcher keeps calling this handler.
    // The controller must already exist, because the tutorial events are reached through it
    // without a check.
    ActiveCampaignEventDispatcher& events = GameInstance().Events();
    events.AreaChanged.Add(Bind<&UserInstanceAnalyticsHandler::AreaChanged>(this));
    events.AreaCompleted.Add(Bind<&UserInstanceAnalyticsHandler::AreaCompleted>(this));
    events.AreaFailed.Add(Bind<&UserInstanceAnalyticsHandler::AreaFailed>(this));
    GameInstance().Controller()->GetTutorialEvents().OnStoreClicked.Add(
        Bind<&UserInstanceAnalyticsHandler::ShopOpened>(this));
}

void UserInstanceAnalyticsHandler::ResetActive()
{
    ActiveCampaignEventDispatcher& events = GameInstance().Events();
    events.AreaChanged.Remove(Bind<&UserInstanceAnalyticsHandler::AreaChanged>(this));
    events.AreaCompleted.Remove(Bind<&UserInstanceAnalyticsHandler::AreaCompleted>(this));
    events.AreaFailed.Remove(Bind<&UserInstanceAnalyticsHandler::AreaFailed>(this));
    // The controller must still exist here, so this has to run before it is torn down.
    GameInstance().Controller()->GetTutorialEvents().OnStoreClicked.Remove(
        Bind<&UserInstanceAnalyticsHandler::ShopOpened>(this));
}

void UserInstanceAnalyticsHandler::AreaChanged(ActiveCampaignData& campaign, AreaLevel&, AreaLevel& to)
{
    // Just the furthest area open to the party starts a fight; going back to an older boss area
    // doesn't. With lastBossArea at 50, a move to 49 counts as a retreat, while a move to 51
    // doesn't.
    if (to.IsBossArea() && to.Level() == campaign.HighestAvailableAreaLevel())
        BossFightStarted();
    else if (to.Level() < lastBossArea)
        BossFightEnded("fail_stage", "retreat", to);
    // The counter covers failures since the last change of area.
    regularAreaAttempts = 0;
}

void UserInstanceAnalyticsHandler::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    // A boss area completed outside a tracked fight takes the other branch and merely clears the
    // counter.
    if (inBossFight && area.IsBossArea())
        BossFightEnded("defeat_boss", "win", area);
    else
        regularAreaAttempts = 0;
}

void UserInstanceAnalyticsHandler::AreaFailed(ActiveCampaignData&, AreaLevel& area)
{
    // Boss areas leave before the check below, so CanSave affects regular failures alone.
    if (area.IsBossArea())
        return BossFightEnded("fail_stage", "lose", area);
    // A party that can't save neither counts nor reports the failure.
    if (!CanSave())
        return;
    ++regularAreaAttempts;
    Json event;
    event.Set("event"_sym, "area_failed");
    event.Set("level"_sym, area.Level());
    event.Set("attempts"_sym, regularAreaAttempts);
    Report("fail_stage", event);
}

bool UserInstanceAnalyticsHandler::CanSave() const
{
    // The setting decides who answers: the account's save handler, or the party's own PreventSave
    // flag.
    return GameSettings::Instance().UseNewSaveHandler ? ParentUser().SaveHandler().CanSaveInstance(GameInstance())
                                                      : !GameInstance().PreventSave;
}

void UserInstanceAnalyticsHandler::BossFightStarted()
{
    inBossFight = true;
    const std::int32_t area = GameInstance().GetActiveCampaignData().CurrentAreaID();
    // Must run before lastBossArea is overwritten. Fights in areas 50, 50 and 55 are attempts 1, 2
    // and 1. Since lastBossArea outlives the fight, a return after a retreat still counts as
    // another attempt.
    bossAttempts = area == lastBossArea ? bossAttempts + 1 : 1;
    lastBossArea = area;
    Json event;
    event.Set("event"_sym, "start_boss");
    event.Set("mode"_sym, Mode());
    Report("start_boss", event);
}

void UserInstanceAnalyticsHandler::BossFightEnded(std::string_view action, std::string_view end, AreaLevel& area)
{
    // Clears the flag and tells whether it was set, so a fight ends once: after a loss, the move
    // to an earlier area reports no retreat as well.
    if (!std::exchange(inBossFight, false))
        return;
    Json event;
    event.Set("event"_sym, base::Concat(end, "_bossfight"));
    event.Set("mode"_sym, Mode());
    event.Set("area_level"_sym, area.Level());
    event.Set("location_attempts"_sym, bossAttempts);
    event.Set("skills_used"_sym, "");
    Report(action, event);
}

std::string_view UserInstanceAnalyticsHandler::Mode() const
{
    // A party without an adventure counts as "campaign". Both results are literals, so the
    // returned view stays valid.
    const AdventureDef* const adventure = GameInstance().GetActiveCampaignData().GetAdventureDef();
    return adventure && adventure->IsEvent() ? "event_campaign" : "campaign";
}

void UserInstanceAnalyticsHandler::ShopOpened()
{
    Json event;
    event.Set("action"_sym, "open_shop");
    // This name picks the event type, while "open_shop" above is part of the data; changing one
    // leaves the other as it is.
    Report("open_store", event);
}

void UserInstanceAnalyticsHandler::SendResetEvent(const Json& answer)
{
    // Refers into the answer without a copy. Values that are absent are reported as false or 0.
    const Json& details = answer["reset_details"_sym];
    Json event;
    event.Set("action"_sym, "reset");
    event.Set("goal_complete"_sym, details.Read("objective_completed"_sym, false));
    event.Set("adventure_id"_sym, details.Read("adventure_id"_sym, 0));
    event.Set("max_progress"_sym, details.Read("highest_area_unlocked"_sym, 0));
    event.Set("reset_currency_change"_sym, details["rewards"_sym].Read("reset_currency"_sym, std::int64_t(0)));
    Report("reset", event);
}

void UserInstanceAnalyticsHandler::SendNormalJeweledChestBought(
    std::int32_t, std::int32_t, std::string_view context, bool)
{
    Json event;
    event.Set("action"_sym, "premium_purchase");
    event.Set("context"_sym, context);
    Report("premium_purchase", event);
}

void UserInstanceAnalyticsHandler::Report(std::string_view action, const Json& event)
{
    // Without listeners the event is dropped, but the attempt counters have already moved on, so
    // they stay right for a listener that joins later.
    if (!OnReport.IsEmpty())
        OnReport(ParentUser().AnalyticsHandler().GetTypeFromAction(action), event);
}

}
