/*
 * Takes a party's catch-up from the choice of its mode to its result. ReadData picks mode and
 * seconds, Start goes from Inactive to Active with a fresh `run`, PostStart may end it at once for
 * a reset, and Update drives it from then on. Wishes to stop or to change the area wait in
 * requestedStop and requestedArea until Update carries them out. Stop goes through Stopping, where
 * neither Start nor another Stop gets in, credits the result and tells the party.
 */
#include "game/battle/offline/offline_progress_handler_v2.h"

#include "base/codec.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/offline_progress_dialog.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/party/user_instance_data.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

OfflineProgressHandlerV2::OfflineProgressHandlerV2(QuellaneGameInstance& party)
    : party(party),
      mode(OfflineProgressMode::None)
{
}

ActiveCampaignData& OfflineProgressHandlerV2::Campaign() const
{
    return party.GetActiveCampaignData();
}

OstvarsGameController& OfflineProgressHandlerV2::Controller() const
{
    return *party.Controller();
}

// Tells that a catch-up is due, which is settled before a run begins. Whether one is going on is
// kept in `state`.
bool OfflineProgressHandlerV2::InOfflineProgress() const
{
    return mode != OfflineProgressMode::None;
}

bool OfflineProgressHandlerV2::AnyAutoProgressEnabled() const
{
    const UserOptions& options = UserOptions::Instance();
    return options.ForceAutoProgressWhileOffline || options.ShouldAutoProgress(&party);
}

// A skip by the player is treated like a party that got stuck.
bool OfflineProgressHandlerV2::ReasonIsStall(StopReason reason)
{
    return reason == StopReason::WentBackwards || reason == StopReason::TooSlow || reason == StopReason::Skip;
}

// For these reasons Stop credits what was reached. Exception is one of them, so a run that broke
// off still counts.
bool OfflineProgressHandlerV2::ReasonCompletesProgressFlow(StopReason reason)
{
    return reason != StopReason::Cancel && reason != StopReason::CancelNoReload && reason != StopReason::ManualReset;
}

// --- Setup

void OfflineProgressHandlerV2::Setup()
{
    rules.Read();
}

// The Json isn't used; the choice rests on the party, its record and the settings. If no branch
// chooses, the mode stays None and timeRequested keeps its old value, so it means something only
// together with a mode.
void OfflineProgressHandlerV2::ReadData(const Json&)
{
    isSkippedByUser = false;
    mode = OfflineProgressMode::None;
    GameSettings& settings = GameSettings::Instance();
    const UserInstanceData* const record = party.InstanceUserData();
    const bool active = party.IsActiveInstance();
    const bool required = record && record->ServerRequiredOffline;
    const auto choose = [this](OfflineProgressMode chosen, std::int64_t seconds) {
        mode = chosen;
        timeRequested = static_cast<std::int32_t>(seconds);
    };
    if (settings.UseMovedBGProgress) {
        if (party.AtReadTimeWillBeOnAdventure && (!active || required))
            choose(OfflineProgressMode::OfflineProgress, party.InstanceLoadTimeSinceLastSave);
    } else if (required) // also again: an automation core's restart may leave a part of the time away
        choose(OfflineProgressMode::OfflineProgress, party.InstanceLoadTimeSinceLastSave);
    else if (settings.UseNewOfflineModeSelection && !active) {
        // Without a current window the mode is still BGProgress, with 0 seconds.
        const BackgroundProgressWindow* const window = record ? record->CurrentBGWindow() : nullptr;
        choose(OfflineProgressMode::BGProgress, window ? window->Length() : 0);
    }
    // Start sets this mark and saves it. It is taken back once the party on the screen has nothing
    // to catch up, and the settings are written only if it was set.
    if (!InOfflineProgress() && active && settings.HadStartedOfflineProgress) {
        settings.HadStartedOfflineProgress = false;
        settings.SaveLocalSettings();
    }
}

// Sets the mode without the conditions of ReadData. The run still has to be started.
void OfflineProgressHandlerV2::OLD_SetupBGProgress(std::int32_t seconds)
{
    mode = OfflineProgressMode::BGProgress;
    timeRequested = seconds;
}

// With the mode at None, Log writes nothing and GetOfflineDetails gives an empty report.
// isSkippedByUser holds until the next ReadData or GameInstanceCleared.
void OfflineProgressHandlerV2::SkipUpcomingProgress()
{
    isSkippedByUser = true;
    mode = OfflineProgressMode::None;
    ServerRequests::Instance().ReportOfflineSkipAfterClose({});
}

void OfflineProgressHandlerV2::GameInstanceCleared()
{
    isSkippedByUser = false;
    log.clear();
}

// --- A run

bool OfflineProgressHandlerV2::Start()
{
    // Refuses during a run and also while Stop is still crediting one, whose `run` would be
    // overwritten.
    if (state != State::Inactive)
        return false;
    HideSkipConfirm(); // before the state: its answer may end a run
    state = State::Active;
    log.clear();
    const bool active = party.IsActiveInstance();
    GameSettings& settings = GameSettings::Instance();
    if (!settings.UseNewSaveHandler) {
        party.PreventSave = true;
        if (active)
            UserData::Instance().PreventSave = true;
    }

    // Stop clears these first, so what happens while it credits the run no longer reaches the
    // three methods.
    ActiveCampaignEventDispatcher& events = party.Events();
    listen(events.MonsterSpawned, Bind<&OfflineProgressHandlerV2::MonsterSpawned>(this));
    listen(events.MonsterKilledPreDeactivate, Bind<&OfflineProgressHandlerV2::MonsterKilled>(this));
    listen(events.HeroKilled, Bind<&OfflineProgressHandlerV2::HeroKilled>(this));

    run = {};
    visit = {};
    lastPassMS.reset();
    requestedArea.reset();
    requestedStop.reset();
    run.Number = base::RandomNumber();
    run.StartMS = engine::Utils::GetTimer();
    run.InitialTimeScale = party.CurrentTimeScaleMultiplier();
    run.CouldAutoProgress = AnyAutoProgressEnabled();
    run.InitialCompletedArea = highestCompletedArea = Campaign().HighestAvailableAreaLevel() - 1;
    run.MaxMSOnArea = MaxMSOnArea();
    UpdateAreaFloor();
    run.BossSkips = rules.BossSkipsFor(timeRequested);
    // A party early in the adventure begins with a skip of 1 and keeps the full value as its
    // target: if the rules give 4, TargetBossSkips becomes 4 and BossSkips 1.
    if (run.InitialCompletedArea <= 20 && rules.BossMultiskipRampupEnabled)
        run.TargetBossSkips = std::exchange(run.BossSkips, 1);

    const UserInstanceData* const record = party.InstanceUserData();
    if (active && record && !record->HasRunOfflineMode && InOfflineProgress() && !settings.HadStartedOfflineProgress) {
        settings.HadStartedOfflineProgress = true;
        settings.SaveLocalSettings();
    }
    if (active)
        ShowProgressDialog();

    const AdventureDef* const adventure = Campaign().CurrentObjective();
    const TikkorCoreData* const core = FindCore();
    Log(base::Concat("Start()\n  LastPickInstanceInfo=", party.LastPickInstanceInfo, "\n  OfflineMode=",
        std::int32_t(mode), "\n  OfflineTimeRequested=", timeRequested, "\n  GameInstanceId=", party.GameInstanceId(),
        "\n  AdventureId=", adventure ? adventure->ID : 0, "\n  PotentialFormationSaveId=",
        core && adventure ? base::Concat(core->FormationSaves.Get(adventure->GetFormationSavesCampaignId())) : "NA",
        "\n  IsActiveInstance=", active, "\n  FirstLoadOnAdventure=", party.FirstLoadOnAdventure,
        "\n  initialHighestCompletedArea=", run.InitialCompletedArea,
        "\n  ForceAutoProgressWhileOffline=", bool(UserOptions::Instance().ForceAutoProgressWhileOffline),
        "\n  ShouldAutoProgress=", UserOptions::Instance().ShouldAutoProgress(&party)));
    // Left as a wish instead of calling Stop, so Start can finish and return true; the next Update
    // ends the run.
    if (!run.CouldAutoProgress && !rules.RunFirstAreaEvenIfNoAutoProgress)
        requestedStop = StopReason::NoAutoProgress;
    return true;
}

// Parties in the background may take their time.
std::int64_t OfflineProgressHandlerV2::MaxMSOnArea() const
{
    // With 2000 ms in the rules, the party on the screen gets 2000 and one in the background
    // 10000. Start stores the result, so a change of the active party during a run doesn't move
    // the limit.
    return std::int64_t(rules.MillisecondsPerArea) * (party.IsActiveInstance() ? 1 : 5);
}

void OfflineProgressHandlerV2::PostStart()
{
    const TikkorCoreData* const core = FindCore();
    const std::int32_t area = Campaign().CurrentAreaID();
    Log(base::Concat("PostStart()\n  CurrentAreaLevel=", area, "\n  formation=[", GetFormationDebug(),
        "]\n  TargetArea=", core ? base::Concat(core->TargetArea()) : "N/A"));
    LogCanReset();
    // The party may already stand beyond the target when the run begins; then there is nothing to
    // play before the reset. On the target itself the run goes on.
    if (core && core->TargetArea() < area && CanReset()) {
        Log("  Calling HandleTikkorReset()");
        Stop(StopReason::Reset);
    }
    FamiliarSlot::ReportFamiliarsDebug();
}

void OfflineProgressHandlerV2::Update(float elapsed)
{
    if (state != State::Active)
        return;
    CountRealTime();
    visit.Seconds += elapsed;
    CheckForStall();
    if (visit.RealMS >= run.MaxMSOnArea)
        AreaTimedOut();

    // Both wishes are taken out before either is acted on, so none is left for a later pass. The
    // state is tested again because the checks above may have ended the run. A stop goes before a
    // change of area, which is then dropped.
    const std::optional<StopReason> stop = std::exchange(requestedStop, {});
    const std::optional<std::int32_t> area = std::exchange(requestedArea, {});
    if (state != State::Active)
        return;
    if (stop)
        Stop(*stop);
    else if (area)
        Controller().SetActiveAreaByID(*area, false);
}

bool OfflineProgressHandlerV2::Stop(StopReason reason)
{
    listen.Clear();
    if (state != State::Active)
        return false;
    // Set before HideSkipConfirm, whose answer may call Stop again; that call then finds no active
    // run and returns.
    state = State::Stopping;
    HideSkipConfirm();
    // Forgets the fast pace, so a late answer can't bring it back after the run.
    speedBefore.reset();
    // A reset fills 0.95 of this run's share and leaves room for the next run, while any other end
    // shows the whole bar as nearly full.
    if (reason == StopReason::Reset)
        ShowProgress(PercentComplete(0.95f), "OFFLINEPROGRESSDIALOG_RESETTING"_sym, "Resetting...");
    else
        ShowProgress(0.98f, "OFFLINEPROGRESSDIALOG_COMPLETING"_sym, "Completing...");
    requestedArea.reset();
    requestedStop.reset();
    run.Stopped = reason;
    run.Details = Json::Dictionary();
    Log(base::Concat("Stop(", TextOf(reason), ")"));

    const bool completes = ReasonCompletesProgressFlow(reason);
    if (completes) {
        const std::int32_t area = Campaign().CurrentAreaID();
        if (UserInstanceData* const record = party.InstanceUserData())
            record->LastOfflineDialogBarUsed = PercentComplete();
        Controller().Pause(false);
        // An ability that fails must not keep the player in the catch-up.
        engine::EnterFrameManager& callbacks = engine::EnterFrameManager::Instance();
        // The order counts: HandleReset needs the stats of the played run, and Credited reads the
        // number of resets it made. Each step is guarded by itself, so one that fails doesn't take
        // the next with it.
        callbacks.Guarded([&] { CatchUp(reason, area - 1); });
        if (reason == StopReason::Reset)
            callbacks.Guarded([&] { HandleReset(); });
        callbacks.Guarded([&] { Credited(reason); });
    }
    run.Stats.Clear();
    if (state != State::Stopping)
        return false; // what was credited has ended the party's game
    // Inactive before the party is told, so that it can start another run from there. Cancel
    // passes true, the other two reasons that credit nothing pass false.
    state = State::Inactive;
    if (completes)
        party.FinishOfflineProgress(reason);
    else
        party.CanceledOfflineProgress(reason == StopReason::Cancel);
    FamiliarSlot::ReportFamiliarsDebug();
    return true;
}

}
