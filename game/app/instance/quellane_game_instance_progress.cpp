/*
 * Carries a party from the end of one run to the start of the next. FinishOfflineProgress reports
 * the run, ContinueFinishOfflineProgress restores normal play and can set
 * ClearAndReloadOnNextUpdate, and the next Update turns that flag into ClearAndReload. The active
 * party then asks the server for its details again, while the other one lets its record go and
 * picks another. Clear raises InstanceStartCount, and callbacks that noted an older count drop
 * their work.
 */
#include "base/codec.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_results.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/notification_def.h"
#include "game/game_text.h"
#include "game/hud/notification_manager.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_data_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/background/paralax_background.h"

// How a run without the screen ends, what the player is told of it, and how the party is cleared and loaded again. A
// second party plays the account's other parties, one after another.
namespace game
{

namespace
{

constexpr std::int32_t secondsPerArea = 40; // for each area passed during the player's absence
// Share of the idle rate that ComputeGoldGainedOverTime pays for the time counted as spent on
// passed areas.
constexpr double previousLevelsGoldFactor = 0.1;
// The test is a strict greater-than, so exactly 60 seconds goes unmentioned.
constexpr std::int32_t leastIdleSecondsToTell = 60;
constexpr float secondsToNextReload = 60; // of a party in the background
constexpr float longestLogin = 2; // seconds; what the server tells later may disturb the player
constexpr float pauseAfterDialogs = 0.5f;

// A reason not listed here gives an empty text. ShowGoldGained relies on that when it decides
// whether a separator is needed.
std::string StopText(const OfflineResults& results)
{
    const std::string& reason = results.LastStopReason;
    if (reason == "no_auto_progress")
        return Text("OFFLINESTOPREASON_NO_AUTO_PROGRESS"_sym, "Auto Progress was not enabled");
    if (reason == "not_enough_monsters_killed")
        return Text("OFFLINESTOPREASON_NOT_ENOUGH_MONSTERS"_sym, "Unable to kill monsters quickly enough");
    if (reason == "canceled")
        return Text("OFFLINESTOPREASON_CANCELED"_sym, "Progress canceled for some reason");
    if (reason == "tikkor_reset")
        return Text("OFFLINESTOPREASON_TIKKOR_RESET"_sym, "Tikkor reset area reached");
    if (reason == "exception")
        return Text("OFFLINESTOPREASON_EXCEPTION"_sym, "Something unexpected happened during offline simulation");
    if (reason != "too_many_dead" && reason != "went_backwards")
        return {};
    const std::string text = Text(
        "OFFLINESTOPREASON_WENT_BACKWARDS3"_sym, "Party Defeated at Area $area $reason", {{"$area", results.EndArea}});
    // For "too_many_dead" at area 12 the English text becomes "Party Defeated at Area 12 Too many
    // Valdruns died". For "went_backwards" the placeholder is simply removed.
    return base::Replace(text, "$reason",
        reason == "too_many_dead" ? Text("OFFLINESTOPREASON_VALDRUNS_DIED"_sym, "Too many Valdruns died") : "");
}

std::string IdleText(const OfflineResults& results)
{
    const std::string text = Text("OFFLINEPROGRESS_IDLED_TIME2"_sym, "(Idled for: $time on area $area)",
        {{"$time", engine::Utils::FormatTime2(results.IdledSeconds, engine::Utils::TimeResolution::Minutes, true, 2)}});
    return base::Replace(text, "$area", base::Concat(results.EndArea));
}

// For the log: why this party was chosen.
std::string DescribeParties(const UserData& user)
{
    std::string all;
    for (const auto& [id, record] : user.UserGameInstances())
        if (id != user.ActiveUserGameInstance)
            all += base::Concat(all.empty() ? "" : " | ", id, " required:", record->ServerRequiredOffline,
                " window:", record->CurrentBGWindow() != nullptr,
                " adventure:", record->GetInstanceSummary().Adventure != nullptr,
                " saved before:", record->TimeSinceLastSave(), " has run:", record->HasRunOfflineMode,
                " blocked:", record->BlockBGProgress, " ", record->DebugReadyInfo());
    return all;
}

// Back to one game frame for each real frame. A global headless run gets here twice, before the
// wait in FinishOfflineProgress and again in ContinueFinishOfflineProgress; the second call
// changes nothing.
void PlayAtNormalSpeed()
{
    if (GameManager* const root = GameManager::Running()) {
        root->ForceFrameTime.reset();
        root->NextGameFramesPerRealFrame.reset();
        root->GameFramesPerRealFrame = 1;
    }
}

}

// --- The end of a run

bool QuellaneGameInstance::InOfflineProgress() const
{
    return InOfflineMode() && offlineHandler && offlineHandler->InOfflineProgress();
}

// A background run reports to its record and ends at once. Another run ends when the server has
// answered, and if it was globally headless it waits for a frame before it reports. In the
// foreground or without a record there is nothing to finish.
void QuellaneGameInstance::FinishOfflineProgress(StopReason reason)
{
    if (IsForgroundInstance() || !instanceUserData)
        return;
    headlessPauseTimer.Stop();
    if (mode == GameInstanceMode::BackgroundProgress) {
        instanceUserData->BackgroundProgressDone(*this, reason, offlineHandler->OfflineTimeSimulated());
        return ContinueFinishOfflineProgress();
    }
    const auto done = [this, reason] {
        // Tested again, because this may run later than the test at the top.
        if (instanceUserData)
            instanceUserData->OfflineProgressDone(reason, Bind(this, [this, start = InstanceStartCount] {
                if (start == InstanceStartCount) // the party may have been cleared while the server answered
                    ContinueFinishOfflineProgress();
            }));
    };
    if (headless != HeadlessMode::Global)
        return done();
    // Loads the background now: the battle is shown as soon as the server answers, and would have a black sky.
    ParalaxBackground& background = controller->GetArea().GetParalaxBackground();
    if (BackgroundDef* const scenery = background.GetBackgroundDef())
        background.PreCache(*scenery);
    PlayAtNormalSpeed();
    // Clear stops this timer, so a party cleared during the wait doesn't report its run.
    waitOneFrame.Start(0, Bind(this, done));
}

// Puts back what the run had changed: the block on saves, the frame speed, the exception hook and
// the headless mode. CanceledOfflineProgress comes here directly, without a report to the server.
void QuellaneGameInstance::ContinueFinishOfflineProgress(bool reload)
{
    if (!GameSettings::Instance().UseNewSaveHandler && IsActiveInstance())
        UserData::Instance().PreventSave = false;
    // Asked before ClearHeadlessGameMode, which may change the answer.
    if (headless == HeadlessMode::Global) {
        PlayAtNormalSpeed();
        if (GameManager* const root = GameManager::Running())
            root->OnFrameException.Remove(Bind<&QuellaneGameInstance::ExceptionCancelCatchUpMode>(this));
    }
    ClearHeadlessGameMode(true);
    // The flag is only raised here: a reload that was asked for earlier survives a call with
    // `reload` false. Leaving the work to Update keeps the party from being cleared in the middle
    // of the offline handler's own call.
    ClearAndReloadOnNextUpdate = ClearAndReloadOnNextUpdate || reload;
}

void QuellaneGameInstance::CanceledOfflineProgress(bool reload)
{
    if (instanceUserData)
        instanceUserData->DropLastBGProgress();
    ContinueFinishOfflineProgress(reload);
}

// A load under way is followed by another one. Otherwise a run in progress is stopped, with a
// reason that says whether to reload; if there is none, nothing happens.
void QuellaneGameInstance::CancelProgressNow(bool reload)
{
    if (reload && state == InstanceState::Loading) // the details on their way are older than what has changed
        ClearAndReloadOnNextUpdate = true;
    else if (offlineHandler && offlineHandler->InOfflineProgress())
        offlineHandler->Stop(reload ? StopReason::Cancel : StopReason::CancelNoReload);
}

// Called through OnFrameException, from which ContinueFinishOfflineProgress removes it.
void QuellaneGameInstance::ExceptionCancelCatchUpMode()
{
    offlineHandler->Stop(StopReason::Exception);
}

// --- Rewards

void QuellaneGameInstance::OweBossChest(std::int32_t area)
{
    // The random number tells apart two fights in the same area, so that each can be settled by
    // itself.
    Json& fight = unpaidBossFights.emplace_back();
    fight.Set("number"_sym, base::RandomNumber());
    fight.Set("area"_sym, area);
}

void QuellaneGameInstance::BossChestsCame(const Json& fights)
{
    // An entry goes only if number and area both match. If fights 7 and 9 were both in area 5 and
    // the answer names 7, then 9 is still owed.
    for (const Json& fight : fights.Items())
        std::erase(unpaidBossFights, fight);
}

void QuellaneGameInstance::AddWaitingBossLoot(const ChestLootList& loot)
{
    waitingBossLoot.insert(waitingBossLoot.end(), loot.begin(), loot.end());
}

void QuellaneGameInstance::AwardWaitingBossLoot(bool addNow, bool skipChests)
{
    // Taken out before it is handed over, so loot can't be awarded twice if the loot handler leads
    // back here.
    const ChestLootList loot = std::exchange(waitingBossLoot, {});
    if (addNow)
        UserData::Instance().LootHandler().AddChestLoots(this, loot, skipChests);
}

// At a rate of 10, 1000 seconds and 3 newly passed areas at login, 3 * 40 = 120 seconds count as
// spent on the way and bring 10 * 120 * 0.1 = 120 gold. The other 880 seconds bring 8800, which
// makes 8920. Without new areas, or outside a login, the whole time is paid at the full rate.
Quad QuellaneGameInstance::ComputeGoldGainedOverTime(double seconds, bool includeBuffs, bool isLogin)
{
    const Quad rate = Quad::Max(campaign->CalculateIdleGoldRateModified(includeBuffs), campaign->FailsafeGoldRate());
    Quad gold;
    const std::int32_t areas = isLogin ? campaign->CurrentAreaID() - campaign->LoadTimeHighestAvailableAreaLevel() : 0;
    if (areas > 0) {
        const double passed = double(areas) * secondsPerArea;
        gold = Quad::Round(rate * passed * previousLevelsGoldFactor);
        seconds -= passed;
    }
    return gold + rate * seconds;
}

// --- Welcome back

void QuellaneGameInstance::SendLoginNotifications()
{
    if (!IsForgroundInstance())
        return;
    if (UserData::Instance().IsNewGame)
        return UserData::Instance().ReadOnLoadActions("custom_message"_sym);
    // An empty answer still leads to the pause check and the on-load dialogs; only the welcome is
    // left out.
    if (!hasUnseenOfflineProgress || !IsActiveInstance())
        return ContinueLoginNotifications({});
    // Measures the server's answer in real time. An answer after 1.5 seconds is told at once, one
    // after 3 seconds goes through the second timer. The callback holds a reference, so the timer
    // lasts until then.
    const auto login = New<engine::SimpleTimer>(longestLogin, nullptr, engine::Repeat::Once, engine::FrameTime::Real);
    const auto answered = [this, login, start = InstanceStartCount](const Json& answer) {
        // The count is compared when the results are told, not when they arrive, because the party
        // may be cleared while the second timer waits.
        const Callback<void()> tell = Bind(this, [this, start, results = answer["results"_sym]] {
            if (start == InstanceStartCount)
                ContinueLoginNotifications(results);
        });
        if (login->Active())
            return tell();
        // The player has begun to play, and may have opened a dialog or completed the adventure.
        const auto untilFree
            = New<engine::SimpleTimer>(pauseAfterDialogs, tell, engine::Repeat::Once, engine::FrameTime::Real);
        untilFree->PlayCondition = Bind(this, [this] {
            return engine::DialogManager::Instance().ActiveDialogCount() == 0 && !ResetHandler().Resetting();
        });
    };
    ServerRequests::Instance().GetUnseenOfflineProgress(GameInstanceId(), Bind(this, answered));
}

void QuellaneGameInstance::ContinueLoginNotifications(const Json& answer)
{
    UIController* const ui = screen->GetUIController();
    // Null if the answer is empty or there is no UI to show it in.
    const Ref<OfflineResults> results = answer.AsDictionary() && ui ? New<OfflineResults>(answer) : nullptr;
    bool checkDialogs = true;
    // An automation core may have begun the adventure again a moment ago.
    const bool hasBegun = campaign->Gold() > 0 || campaign->HighestAvailableAreaLevel() >= 2;
    // Results without gold aren't shown. A party that has no gold and knows only area 1 is shown
    // them only if the run made resets.
    if (results && results->Gold != 0 && (hasBegun || results->Resets > 0)) {
        ShowGoldGained(*results);
        checkDialogs = !ui->GetNotificationManager().WelcomesBack(); // a tutorial may forbid them
        // The dialogs wait until the welcome has been closed. If it wasn't accepted, they are
        // checked below as usual.
        if (!checkDialogs)
            ui->GetNotificationManager().WelcomedBack.Add(
                Bind<&OstvarsGameController::CheckForOnLoadDialogs>(controller.Get()));
    }
    UserData& user = UserData::Instance();
    // A controller that is already paused isn't paused a second time.
    if (user.TimeGateHandler().ForceResetRequired(this) && !controller->Paused())
        controller->Pause();
    if (checkDialogs)
        controller->CheckForOnLoadDialogs();
}

void QuellaneGameInstance::ShowGoldGained(const OfflineResults& results)
{
    const Ref<NotificationDef> shown = New<NotificationDef>();
    shown->Type = NotificationType::WelcomeBack;
    shown->TimeAway = std::int32_t(results.OfflineTime);
    shown->GoldReceived = Quad::Round(results.Gold);
    shown->StartArea = results.StartArea;
    shown->EndArea = results.EndArea;
    shown->AreasCompleted = results.AreasCompleted;
    shown->TikkorResetArea = results.TikkorResetArea;
    shown->BossLoot = results.BossLoot;
    shown->EventTokens = results.EventTokens;
    shown->ResetLoot = results.ResetRewards;
    shown->ResetsDone = results.Resets;
    shown->StoppedReason = StopText(results);
    // The parts are joined only where there is something before them, so a text that starts with
    // the idle time has no leading space.
    if (results.IdledSeconds > leastIdleSecondsToTell)
        shown->StoppedReason += base::Concat(shown->StoppedReason.empty() ? "" : " ", IdleText(results));
    // A defeat switches it off.
    if (results.LastStopReason != "no_auto_progress" && !UserOptions::Instance().ShouldAutoProgress(this))
        shown->StoppedReason += base::Concat(shown->StoppedReason.empty() ? "" : "\n",
            Text("offline_auto_progress_off"_sym, "Auto progress is off. Level up, then switch it on again."));
    shown->DebugString = base::Concat(GameInstanceId(), ",", results.FirstOfflineProgressId, ",",
        results.OfflineProgressId, ",", results.FirstOfflineEventTokensId, ",", results.OfflineEventTokensId);
    NotificationManager& notifications = screen->GetUIController()->GetNotificationManager();
    notifications.GoldGainedNotification(shown);
    // Copies the two ids, since `results` is a reference and the player may close the welcome long
    // after this method has returned.
    const auto tellSeen = [this, progress = results.OfflineProgressId, tokens = results.OfflineEventTokensId] {
        ServerRequests::Instance().SetSeenOfflineProgress(GameInstanceId(), progress, tokens, {});
    };
    // Until it is closed, the server adds what the next absence brings.
    if (notifications.WelcomesBack())
        notifications.WelcomedBack.Add(Bind(this, tellSeen));
    else
        tellSeen();
}

// --- Clear and reload

void QuellaneGameInstance::ReloadInstance(Callback<void()> done)
{
    // `done` is dropped here without a call, and the state stays as it was.
    if (PreventDataReload) {
        base::Log::Warning("Prevented a reload instance call!");
        return;
    }
    // Two counts guard the answer: this one notices that the whole game was started again,
    // InstanceStartCount that this party was cleared.
    loadInstanceGameStartCount = parentGame->GameStartCount();
    // Set before the request goes out: it stops the record if the party was running, and
    // CancelProgressNow can see that details are on their way.
    SetState(InstanceState::Loading);
    const auto answered = [this, done = std::move(done), start = InstanceStartCount](const Json& answer) {
        if (start == InstanceStartCount) // else the party was cleared meanwhile, and may play again
            ReadReloadedDetails(answer, done);
    };
    ServerRequests::Instance().GetUserGameInstanceDetailsCall(Bind(this, answered), GameInstanceId());
}

void QuellaneGameInstance::ReadReloadedDetails(const Json& answer, const Callback<void()>& done)
{
    // The answer belongs to an earlier start of the game.
    if (loadInstanceGameStartCount != parentGame->GameStartCount())
        return;
    const Json& details = answer["details"_sym];
    UserData& user = UserData::Instance();
    if (!user.GetInstanceData(SafeRead::Int(details, "game_instance_id"_sym, -1))) { // no answer, or of no known party
        // A minute later the party may have been cleared or have moved on, so both count and state
        // must still fit. `done` is passed along, so the set-up that was waiting still follows a
        // later success.
        const auto askAgain = [this, done, start = InstanceStartCount] {
            if (start == InstanceStartCount && state == InstanceState::Loading)
                ReloadInstance(done);
        };
        if (IsActiveInstance()) // a new session either brings the party back or tells the player that it can't
            parentGame->ClearAndReloadOnNextUpdate = true;
        else // or no party would be played in the background any more
            New<engine::SimpleTimer>(
                secondsToNextReload, Bind(this, askAgain), engine::Repeat::Once, engine::FrameTime::Real);
        return;
    }
    // The order matters: defines first, then the record, then ReadData, which takes its details
    // from the record. `done` may set the party up, so it needs all three.
    user.ReadDefines(answer, GameInstanceId());
    user.SetInstanceData(details);
    ReadData();
    done();
}

// The active party keeps its record, whose id the reload needs. The other one gives its record up
// and picks anew, here or, under UseMovedBGProgress, in a later Update that finds it idle.
void QuellaneGameInstance::ClearAndReload()
{
    const bool active = IsActiveInstance();
    Clear(!active);
    if (active)
        ReloadInstance(Bind(this, [this] { SetupInstance(true); }));
    else if (!GameSettings::Instance().UseMovedBGProgress)
        PickParty(true, true);
}

void QuellaneGameInstance::Clear(bool clearInstance)
{
    // Told first, while its run and the party's data are still there.
    if (offlineHandler && offlineHandler->InOfflineProgress())
        offlineHandler->GameInstanceCleared();
    StopWaitingForReadyParty();
    waitingBossLoot.clear();
    commitStats.Clear();
    // From here on, callbacks that noted the old count do nothing.
    ++InstanceStartCount;
    if (controller && controller->Inited()) {
        campaign->ResetActive();
        controller->Clear(); // Clear also calls ResetActive and ResetData
    } else
        ResetData(false);
    Events().Active = false;
    // Without a reload, since whoever called Clear decides what comes next.
    if (offlineHandler)
        offlineHandler->Stop(StopReason::CancelNoReload);
    headlessPauseTimer.Stop();
    // It may still hold the report of the run that has just been cleared.
    waitOneFrame.Stop();
    if (!clearInstance)
        return;
    // Only if the record still names this object; an assignment to another one is left alone.
    if (instanceUserData && instanceUserData->AssignedGameInstance() == this)
        instanceUserData->SetAssignedGameInstance(nullptr); // else nobody would play it again
    instanceUserData = nullptr;
}

// Ends play but keeps the data. Only the save timer of the save path in use is stopped.
void QuellaneGameInstance::ResetActive()
{
    inited = false;
    (GameSettings::Instance().UseNewSaveHandler ? initialSaveTimer : saveTimer).Stop();
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->ResetActive();
    UserData::Instance().InstanceDeactivated(*this);
}

void QuellaneGameInstance::ResetData(bool gameWasActive)
{
    // The state doesn't become Cleared either, so a prevented reset doesn't make the party idle.
    if (PreventDataReload) {
        base::Log::Warning("GameInstance -> Data Reset was prevented.");
        return;
    }
    // Comes before the handlers drop their data, so that the old save path doesn't store an
    // emptied party.
    if (!GameSettings::Instance().UseNewSaveHandler)
        PreventSave = true;
    unpaidBossFights.clear();
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->ResetData(gameWasActive);
    // After the handlers, so that listeners find them reset. For a party that isn't the active
    // one, SetState also registers for the next ready party.
    SetState(InstanceState::Cleared);
}

// --- The second party

void QuellaneGameInstance::Update(float elapsed)
{
    if (state == InstanceState::Running)
        for (UserInstanceDataHandler* const handler : DataHandlers())
            handler->Update(elapsed, controller && controller->Paused());
    // Lowered before the call, so a reload asked for during ClearAndReload stays set for the next
    // Update.
    if (std::exchange(ClearAndReloadOnNextUpdate, false))
        return ClearAndReload();
    // Under this setting an idle party looks for a record at every update instead of waiting for
    // the event.
    if (GameSettings::Instance().UseMovedBGProgress && IsIdle() && !IsActiveInstance())
        PickParty(true, true);
}

bool QuellaneGameInstance::IsIdle() const
{
    return state == InstanceState::None || state == InstanceState::Cleared;
}

void QuellaneGameInstance::ReadyToStartAllBackgroundProgress(bool fireGameStarted)
{
    // Works once after each Init; later calls find another state and do nothing.
    if (state != InstanceState::WaitingForBackgroundProgressToStart)
        return;
    // None counts as idle, which is what Update looks for under UseMovedBGProgress. Otherwise the
    // pick is made here, and missing details aren't loaded for it.
    state = InstanceState::None;
    if (!GameSettings::Instance().UseMovedBGProgress)
        PickParty(false, fireGameStarted);
}

void QuellaneGameInstance::WaitForReadyParty()
{
    UserData::Instance().EventDispatcher().InstanceReadyForBGProgress.Add(
        Bind<&QuellaneGameInstance::PartyIsReady>(this));
}

void QuellaneGameInstance::StopWaitingForReadyParty()
{
    // Has to name the same method and object as WaitForReadyParty, or the registration would stay.
    UserData::Instance().EventDispatcher().InstanceReadyForBGProgress.Remove(
        Bind<&QuellaneGameInstance::PartyIsReady>(this));
}

void QuellaneGameInstance::PartyIsReady()
{
    // SetState registers whatever the setting is. Under UseMovedBGProgress the event is ignored,
    // because Update does the picking.
    if (!GameSettings::Instance().UseMovedBGProgress)
        PickParty(true, true);
}

void QuellaneGameInstance::PickParty(bool loadIfNeeded, bool fireGameStarted)
{
    // Stops listening before the choice, so that another ready party doesn't replace the one taken
    // now. Listening begins again only if none is found.
    StopWaitingForReadyParty();
    LastPickInstanceInfo.clear();
    if (UserInstanceData* const record = ChooseParty())
        SetUserInstance(*record, loadIfNeeded, true, fireGameStarted);
    else if (!GameSettings::Instance().UseMovedBGProgress)
        WaitForReadyParty();
}

// First the parties that the player asks for, then the one that has waited longest.
UserInstanceData* QuellaneGameInstance::ChooseParty()
{
    UserData& user = UserData::Instance();
    // A party asked for is taken without the tests below, and leaves the list so that one request
    // counts once.
    if (!user.PriorityInstance.empty()) {
        UserInstanceData* const first = user.PriorityInstance.front();
        user.PriorityInstance.erase(user.PriorityInstance.begin());
        LastPickInstanceInfo = base::Concat("Selected Priority Instance: ", first->InstanceId());
        return first;
    }
    const GameSettings& settings = GameSettings::Instance();
    const auto waits = [&](const UserInstanceData& record) -> std::int64_t {
        if (settings.UseMovedBGProgress || settings.UseNewOfflineModeSelection)
            return record.TimeSinceLastSave();
        // A window that ended at 1000 gives 300 when it is 1300 now; one that ends in the future
        // gives 0. The window must exist, which isPossible has made sure of whenever this line is
        // reached.
        return std::max<std::int64_t>(engine::Utils::NowTime() - record.CurrentBGWindow()->EndSeconds, 0);
    };
    const auto isPossible = [&](const UserInstanceData& record) {
        if (!record.ReadyForBGProgress())
            return false;
        if (settings.UseMovedBGProgress)
            return true;
        const InstanceSummary summary = record.GetInstanceSummary();
        // A party whose summary isn't loaded may still have an adventure, so only a loaded one
        // without an adventure is ruled out.
        return record.CurrentBGWindow() && (summary.Adventure || !summary.Loaded);
    };
    UserInstanceData* longest = nullptr;
    // isPossible has to stand before the calls to `waits`, which may use the window. With waits of
    // 300, 500 and 500 the second party wins, as a tie keeps the one found first.
    for (const auto& [id, record] : user.UserGameInstances())
        if (id != user.ActiveUserGameInstance && isPossible(*record) && (!longest || waits(*record) > waits(*longest)))
            longest = record;
    if (longest)
        LastPickInstanceInfo = DescribeParties(user);
    // Null if no party can run, which PickParty takes as the sign to wait.
    return longest;
}

}
