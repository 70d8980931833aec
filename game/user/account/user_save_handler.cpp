/*
 * Gathers requests to save the account and its parties, and sends them to the server one save at a
 * time. Requests merge into nextSave; TryNextSave lets DoSave move it to currentSave and send it,
 * and SaveCompleted passes the answer to SaveArrived or SaveMissed. Unless a missed save is sent
 * again, FinishSave then tells the callers and tries the next one. Dirty marks are taken off while
 * a save is sent and put back if it fails. A timer runs AutoSave, which asks for saves by age and
 * change. Setup reads the intervals, InitActive starts the timer, and ResetData drops whatever is
 * still waiting.
 */
#include "game/user/account/user_save_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/json_request_base.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/save_notices.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using base::Concat;
using engine::Utils::NowTime;

namespace
{

// Counts the repeats, not the first try: a save with a retry message goes out four times at most.
constexpr std::int32_t timesToRetry = 3;
// Compared with the time left on the timer: 30 seconds still count as soon, 31 don't.
constexpr std::int32_t soonInSeconds = 30;
constexpr std::int32_t failuresToTell = 2; // in a row, of saves that nobody waits for

// Where both have a key, the value of `more` wins. If `more` is no dictionary, nothing changes.
void Merge(Json& into, const Json& more)
{
    if (const Json::Dictionary* const fields = more.AsDictionary())
        for (const auto& [key, value] : *fields)
            into.Set(key.AsSymbol(), value);
}

}

// --- Requests

void UserSaveHandler::SaveDetails::Add(SaveOptions&& options)
{
    // Several requests share one save, so the last message that isn't empty counts for all of
    // them.
    if (!options.RetryMsg.empty())
        retryMsg = std::move(options.RetryMsg);
    // Each caller keeps its own callback, so that one answer can tell all whose requests were
    // merged.
    if (options.Done)
        callbacks.push_back(std::move(options.Done));
    if (options.PostProcess)
        postProcesses.push_back(std::move(options.PostProcess));
    // The flags only add up: what one request asks for holds for the whole save, and a later
    // request can't take it back.
    showBlocker |= options.ShowBlocker;
    showErrorBox |= options.ShowErrorBox;
    includeAllData |= options.IncludeAllUserData;
}

// Several requests for one party share an entry. Their extra parameters are merged, the later ones
// winning.
void UserSaveHandler::SaveDetails::AddParty(std::int32_t id, const Json& extraParams, Json useData)
{
    PartyDetails& party = parties[id];
    if (!party.useData.IsNothing())
        base::Log::Error(Concat("Party ", id, " is already saved with data of its own"));
    Merge(party.extraParams, extraParams);
    party.useData = std::move(useData);
}

// Asks the settings alone. The timer and the pause tokens depend on this and not on a loaded
// account.
bool UserSaveHandler::Enabled() const
{
    const GameSettings& settings = GameSettings::Instance();
    return settings.UseNewSaveHandler && settings.AllowSave;
}

// Asked again when an answer arrives and after callbacks, because the account may have gone in the
// meantime.
bool UserSaveHandler::CanSave() const
{
    return Enabled() && ParentUser().Loaded();
}

// allowOfflineInstances lifts only the offline test; a party that is cleared, not inited or
// resetting is refused all the same.
bool UserSaveHandler::CanSaveInstance(const QuellaneGameInstance& party, bool allowOfflineInstances) const
{
    if (party.State() == InstanceState::None || party.State() == InstanceState::Cleared || !party.Inited()
        || party.ResetHandler().Resetting())
        return false;
    return allowOfflineInstances || !party.InOfflineMode();
}

// Done is called before the refused request returns, so a caller must be ready for it by then.
void UserSaveHandler::Refuse(const SaveOptions& options, std::string_view operation, std::string_view reason)
{
    Log(Concat("UserSaveHandler.", operation, "() ", reason, " source=", options.Source));
    options.Done(false);
}

// Tests only for a reset here, not CanSaveInstance: a party in offline mode can be saved when it
// is asked for by itself.
void UserSaveHandler::SaveInstance(QuellaneGameInstance& party, SaveOptions options)
{
    if (party.ResetHandler().Resetting() && !options.AllowIfResetting)
        Refuse(options, "SaveInstance", "ResetHandler.Resetting");
    else
        SaveInstance(party.GameInstanceId(), {}, std::move(options));
}

// Without useData the party is asked for its data when the save is sent, not now, so changes made
// while the request waits are included.
void UserSaveHandler::SaveInstance(std::int32_t partyID, Json useData, SaveOptions options)
{
    if (!CanSave()) {
        Refuse(options, "SaveInstance", "!CanSave");
        return;
    }
    const LogScope scope(*this);
    Log(Concat("UserSaveHandler.SaveInstance() source=", options.Source, " instanceId=", partyID));
    SaveDetails& save = StartNextSave();
    // SaveDetails::Add leaves ExtraParams alone; this is where they get into the save.
    save.AddParty(partyID, options.ExtraParams, std::move(useData));
    save.Add(std::move(options));
    TryNextSave();
}

// When this returns true, Done has already been called, and the caller has nothing left to do but
// return.
bool UserSaveHandler::RefusesAccount(const SaveOptions& options, std::string_view operation)
{
    const QuellaneGameInstance* const foreground = Game::Instance().ActiveValdrunsInstance();
    if (!CanSave())
        Refuse(options, operation, "!CanSave");
    else if (foreground && foreground->InOfflineMode())
        Refuse(options, operation, "ActiveValdrunsInstance.InOfflineMode");
    else
        return false;
    return true;
}

void UserSaveHandler::SaveAllInstances(SaveOptions options)
{
    if (RefusesAccount(options, "SaveAllInstances"))
        return;
    const LogScope scope(*this);
    Log(Concat("UserSaveHandler.SaveAllInstances() source=", options.Source));
    options.IncludeAllUserData = true;
    SaveDetails& save = StartNextSave();
    save.Add(std::move(options));
    // Parties that can't be saved now are left out without a word; the account is saved
    // nevertheless.
    for (const QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (CanSaveInstance(*party))
            save.AddParty(party->GameInstanceId());
    TryNextSave();
}

// `ended` runs whether the save arrives, fails or is refused, since each of these calls Done.
void UserSaveHandler::SaveLast(std::int64_t until, Callback<void()> ended)
{
    // Both must be set before the request: SaveAllInstances may send at once, TryNextSave needs
    // sendsLast to pass the hold, and Send reads playedUntil.
    playedUntil = until;
    sendsLast = true;
    SaveAllInstances({.ShowBlocker = true,
        .Done = Bind(this,
            [this, ended = std::move(ended)](bool) {
                // Cleared first, so that the hold is in force again for whatever `ended` asks for.
                sendsLast = false;
                ended();
            }),
        .Source = "last"});
}

// Names no party itself; AddChangedParties adds the dirty ones when the save is sent.
void UserSaveHandler::SaveUserData(SaveOptions options)
{
    if (RefusesAccount(options, "SaveUserData"))
        return;
    const LogScope scope(*this);
    Log(Concat("UserSaveHandler.SaveUserData() source=", options.Source));
    options.IncludeAllUserData = true;
    StartNextSave().Add(std::move(options));
    TryNextSave();
}

UserSaveHandler::SaveDetails& UserSaveHandler::StartNextSave()
{
    // The numbers tell which requests a save answers: if requests 5, 6 and 7 come while another
    // save travels, the next one has firstRequest 5 and lastRequest 7.
    ++lastRequest;
    if (!nextSave)
        nextSave.emplace().firstRequest = lastRequest;
    nextSave->lastRequest = lastRequest;
    // Fill in the details before TryNextSave is called: it may move them to currentSave, and this
    // reference would be dangling.
    return *nextSave;
}

// --- Sending

void UserSaveHandler::TryNextSave()
{
    // What can't be sent now stays in nextSave or retrySave until the next call, which comes from
    // FinishSave, the timer or another request. A player who waits for the next save sees the
    // blocker already during the current one.
    if (!CanSave())
        Log("UserSaveHandler.TryNextSave() !CanSave");
    else if ((!waitsForReset || sendsLast) && !currentSave && (retrySave || nextSave) && !WaitsForCatchUp())
        DoSave();
    else if (currentCall && nextSave && nextSave->showBlocker)
        ShowCurrentSave();
}

// Who waits for the next save waits for this one first.
void UserSaveHandler::ShowCurrentSave()
{
    // The exchange shows the waiting message once, and not at all if the call was sent with a
    // blocker.
    if (!std::exchange(currentSave->showBlocker, true))
        currentCall->ShowWaiting(Text("saving_exclamation"_sym, "Saving!"));
}

// A catch-up changes the account while it is played. That must not be saved without the party, or it would count again
// if the game ended before the catch-up does. At its end the party waits to be saved, too, and nothing may hold it up.
bool UserSaveHandler::WaitsForCatchUp() const
{
    const QuellaneGameInstance* const foreground = Game::Instance().ActiveValdrunsInstance();
    // Uses foreground without a test, so the return below must check it first.
    const auto holdsIt = [foreground](const std::optional<SaveDetails>& save) {
        return save && save->parties.Contains(foreground->GameInstanceId());
    };
    return foreground && foreground->InOfflineProgress() && !holdsIt(retrySave) && !holdsIt(nextSave);
}

void UserSaveHandler::DoSave()
{
    const LogScope scope(*this);
    // Any save puts off the automatic one by a full interval.
    ResetSaveTimer();
    // A retry goes before newer requests and keeps the count of retries that it has left; only a
    // fresh save sets the count.
    if (retrySave)
        currentSave = std::exchange(retrySave, {});
    else {
        currentSave = std::exchange(nextSave, {});
        retries = currentSave->retryMsg.empty() ? 0 : timesToRetry;
    }
    // Must come before Send, which takes off the dirty marks that this goes by.
    AddChangedParties();
    // Changes from now on belong to the next save.
    currentSave->userWasDirty = std::exchange(ParentUser().IsDirty, false);
    try {
        Send();
    } catch (...) {
        // A handler has failed: the others keep what they had to tell, and saving goes on.
        PutMarksBack();
        // Comes after PutMarksBack, which still reads currentSave. Without it currentSave would
        // stay occupied and no later save could start.
        FinishSave(false);
        throw;
    }
}

// Every save tells the levels of heroes. A party keeps their places and the gold that paid for them, so that a save
// without the party would split what belongs together if the game ended before the next one.
void UserSaveHandler::AddChangedParties()
{
    // A party that is already in the save is skipped: adding it again would replace its useData
    // with nothing.
    for (const QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (party->IsDirty && CanSaveInstance(*party) && !currentSave->parties.Contains(party->GameInstanceId()))
            currentSave->AddParty(party->GameInstanceId());
}

void UserSaveHandler::Send()
{
    Json document = ParentUser().GetUserSaveData(currentSave->includeAllData);
    document.Set("game_instances"_sym, TakePartyEntries());
    // Turns the device's time into the server's. With the server at 1000, the device at 940 and
    // playedUntil 930, it sends 990: ten seconds ago on both clocks.
    if (playedUntil)
        document.Set("played_until"_sym, std::int64_t(engine::Utils::NowTimeServer()) - NowTime() + *playedUntil);
    Log(Concat("  UserStatHandler.Resets=", ParentUser().StatHandler().Resets), true);
    // The checksum is made from the very text that is sent, so the document must be complete here.
    const std::string json = document.Write();
    currentCall = &ServerRequests::Instance().SaveUserDetailsCall(json, GameSettings::Instance().SaveChecksum(json),
        Bind(this,
            [this, number = ++sentSaves](const Json& answer) {
                // Ignores stale answers. If save 7 was dropped and save 8 is on its way, the
                // answer to 7 finds sentSaves at 8 and does nothing.
                if (currentSave && number == sentSaves)
                    SaveCompleted(answer);
            }),
        currentSave->showBlocker);
}

// Parties without an entry leave the save.
Json UserSaveHandler::TakePartyEntries()
{
    Json entries = Json::List();
    std::string ids;
    std::vector<std::int32_t> missing;
    for (auto& [id, details] : currentSave->parties) {
        QuellaneGameInstance* const party = Game::Instance().GameInstanceById(id);
        std::optional<Json> entry;
        // Data that came with the request goes first, and then the party needn't even be loaded.
        if (!details.useData.IsNothing())
            entry = details.useData;
        else if (party)
            entry = party->GetSaveObject(true);
        else
            base::Log::Error(Concat("Party ", id, " is to be saved, but isn't loaded"));
        // Leaves before the dirty mark is touched, so a party that gave no data still counts as
        // changed.
        if (!entry) {
            Log(Concat("UserSaveHandler.DoSave() instance ", id, " returned null save data"));
            missing.push_back(id);
            continue;
        }
        // Remembered for PutMarksBack, which restores the mark if the save fails.
        details.wasDirty = party && std::exchange(party->IsDirty, false);
        // Merged last, so extra parameters override the party's own values.
        Merge(*entry, details.extraParams);
        entries.Append(std::move(*entry));
        ids += Concat(ids.empty() ? "" : ",", id);
    }
    // Removed after the loop, because removing entries would disturb the iteration. Afterwards
    // SavedParties names none that wasn't sent.
    for (const std::int32_t id : missing)
        currentSave->parties.Remove(id);
    Log(Concat("UserSaveHandler.DoSave() instances=", ids));
    return entries;
}

// Looks the parties up by id each time, since one may have been unloaded while the save travelled;
// such a party is left out.
std::vector<QuellaneGameInstance*> UserSaveHandler::SavedParties() const
{
    std::vector<QuellaneGameInstance*> parties;
    for (const auto& [id, details] : currentSave->parties)
        if (QuellaneGameInstance* const party = Game::Instance().GameInstanceById(id))
            parties.push_back(party);
    return parties;
}

// --- The answer

void UserSaveHandler::SaveCompleted(const Json& answer)
{
    const LogScope scope(*this);
    currentCall = nullptr;
    SaveNotices::HideSaving();
    if (!CanSave()) {
        // The account is being replaced: callers that wait for the save must go on.
        Log("UserSaveHandler.SaveCompleted() !CanSave");
        // Here the answer isn't read and a failure isn't retried; it only decides what the callers
        // are told.
        FinishSave(!answer.IsNothing());
    } else if (answer.IsNothing())
        SaveMissed();
    else
        try {
            SaveArrived(answer);
        } catch (...) {
            // A handler may have dropped the save, or FinishSave may have emptied it already.
            // Otherwise success is reported: the server did answer, and only the handling failed.
            if (currentSave)
                FinishSave(true);
            throw;
        }
}

void UserSaveHandler::SaveArrived(const Json& answer)
{
    Log("UserSaveHandler.SaveCompleted()", true);
    SaveNotices::HideConnectionProblem();
    if (retryDialog)
        retryDialog->Hide();
    lastUserDataSaveTime = NowTime();
    // Both counters start anew with each save that arrives, so failedSaves counts failures in a
    // row, and the next connection problem may be shown again.
    userDataSkippedSaves = failedSaves = 0;
    saveFailedMessageShown = false;
    const std::vector<QuellaneGameInstance*> parties = SavedParties();
    for (QuellaneGameInstance* const party : parties) {
        party->LastSaveSeconds = NowTime();
        party->SkippedSaves = 0;
    }
    ParentUser().SaveFinished(answer, parties);
    ParentUser().StatHandler().UpdateResets(answer);
    ParentUser().ReadActions(nullptr, answer);
    // Finishes the save at once if there are no post-processes.
    RunPostProcess(0);
}

// Runs the post-processes one after another: with two of them, index 0 and 1 run and index 2
// finishes the save. currentSave stays occupied until then, so one that doesn't call `next` holds
// up all later saves.
void UserSaveHandler::RunPostProcess(std::size_t index)
{
    if (!currentSave)
        return;
    if (index == currentSave->postProcesses.size())
        FinishSave(true);
    else
        currentSave->postProcesses[index](true, Bind(this, [this, index, number = sentSaves] {
            // After a newer save was sent, a late `next` must not drive that save's
            // post-processes.
            if (number == sentSaves)
                RunPostProcess(index + 1);
        }));
}

void UserSaveHandler::SaveMissed()
{
    ServerRequests& server = ServerRequests::Instance();
    Log("UserSaveHandler.SaveCompleted() details=null", true);
    server.ReportException(
        "save_failed", Concat("Failed Save Call:\nCurrentSystemFailMessage:", server.SystemFailMessage()), {});

    // Must come before SendsAgain, which moves currentSave away. A retry then finds the marks set
    // and takes them off again.
    PutMarksBack();
    if (SendsAgain())
        return;
    // Reached when a save is given up, so retries don't count one by one.
    ++failedSaves;
    // Without showErrorBox the first failure stays quiet and the second in a row is told. Saves
    // with a retry message are left out, as SendsAgain has already told the player. The exchange
    // stands last so that the flag is set only when the notice is really shown.
    if (currentSave->retryMsg.empty() && (currentSave->showErrorBox || failedSaves >= failuresToTell)
        && !std::exchange(saveFailedMessageShown, true))
        SaveNotices::ShowConnectionProblem(nullptr);
    FinishSave(false);
}

void UserSaveHandler::PutMarksBack()
{
    const std::vector<QuellaneGameInstance*> parties = SavedParties();
    ParentUser().SaveFailed(parties);
    // Or-ed rather than assigned, to keep changes made while the save was on its way.
    ParentUser().IsDirty |= currentSave->userWasDirty;
    for (QuellaneGameInstance* const party : parties)
        party->IsDirty |= currentSave->parties[party->GameInstanceId()].wasDirty;
}

// True means that the save now belongs to retrySave and must not be finished; its callers go on
// waiting. False means that it is given up.
bool UserSaveHandler::SendsAgain()
{
    if (currentSave->retryMsg.empty())
        return false;
    if (retryDialog)
        retryDialog->Hide();
    if (ServerRequests::Instance().IsServerClosed()) { // trying again at once doesn't help, nor does support
        SaveNotices::TellClosed();
        return false;
    }
    // With three retries the count goes 3, 2, 1, 0, and the fourth failure ends here.
    if (retries == 0) {
        SaveNotices::OfferSupport();
        return false;
    }
    --retries;
    retryDialog = &GameDialogs::Instance().ShowPrettyMessageBox(
        currentSave->retryMsg, Text("RETRY_TEXT"_sym, "Retry"), "", Bind(this, [this](bool) { TryNextSave(); }));
    // Frees currentSave, without which TryNextSave would send nothing. Callbacks and parties move
    // along with the save.
    retrySave = std::exchange(currentSave, {});
    TryNextSave();
    return true;
}

void UserSaveHandler::FinishSave(bool success)
{
    // The place is free before anybody is told: a callback may save again or reload the account.
    const SaveDetails finished = std::move(*currentSave);
    currentSave.reset();
    for (const Callback<void(bool)>& done : finished.callbacks)
        done(success);
    // One of the callbacks may have unloaded the account.
    if (!CanSave())
        return;
    TryNextSave();
    // If a save has started, DoSave has already reset the timer.
    if (!currentSave)
        ResetSaveTimer();
}

// --- By itself

void UserSaveHandler::ResetSaveTimer()
{
    if (!Enabled())
        return;
    saveTimer.Start(float(configuration.timerFrequency), Bind<&UserSaveHandler::AutoSave>(this));
    // While somebody holds a pause, the new interval is set but doesn't run; ResumeAutoSaves lets
    // it go on.
    if (!pauseTokens.IsEmpty())
        saveTimer.Pause();
}

void UserSaveHandler::AutoSave()
{
    if (!CanSave()) {
        Log("UserSaveHandler.AutoSave() !CanSave");
        return;
    }
    const LogScope scope(*this);
    // Comes before the offline test, so that the timer keeps running while the foreground party is
    // offline and saves resume later.
    ResetSaveTimer();
    const QuellaneGameInstance* const foreground = Game::Instance().ActiveValdrunsInstance();
    if (foreground && foreground->InOfflineMode()) {
        Log("UserSaveHandler.AutoSave() ActiveValdrunsInstance.InOfflineMode");
        return;
    }
    bool saveRequested = false;
    if (NowTime() - lastUserDataSaveTime >= configuration.userAutoSave) {
        // With maxSkips 12, an unchanged account is skipped 13 times, which brings the counter to
        // 13, and saved at the 14th check.
        saveRequested = userDataSkippedSaves > configuration.maxSkips || ParentUser().IsDirty;
        if (saveRequested)
            StartNextSave();
        else
            ++userDataSkippedSaves;
    }
    // CanSaveInstance stands before IsDue because IsDue counts a skip. The first due party starts
    // a request unless the account has; the others join it, so one run of the timer counts as one
    // request.
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        if (CanSaveInstance(*party) && IsDue(*party, configuration.instanceAutoSave)) {
            (saveRequested ? *nextSave : StartNextSave()).AddParty(party->GameInstanceId());
            saveRequested = true;
        }
    Log(Concat("UserSaveHandler.AutoSave() userDataSkippedSaves=", userDataSkippedSaves,
            " saveRequested=", saveRequested ? "true" : "false"),
        saveRequested);
    TryNextSave();
}

// Whether a party's save is old enough and has something new. Too many without change count as one.
bool UserSaveHandler::IsDue(QuellaneGameInstance& party, std::int64_t atLeastAge)
{
    // A save that is too young isn't counted as skipped.
    if (NowTime() - party.LastSaveSeconds < atLeastAge)
        return false;
    if (party.IsDirty || party.SkippedSaves > configuration.maxSkips)
        return true;
    // Asking has this side effect, so ask once per occasion: additional calls would bring the save
    // of an unchanged party forward.
    ++party.SkippedSaves;
    return false;
}

void UserSaveHandler::MakeInstanceAreaChangeSave(QuellaneGameInstance& party)
{
    const LogScope scope(*this);
    // Marked even if no save follows now, so that a later one takes the party along.
    if (configuration.dirtyAreaChange)
        party.IsDirty = true;
    if (!CanSaveInstance(party)) {
        Log(Concat("UserSaveHandler.MakeInstanceAreaChangeSave() instance.GameInstanceId=", party.GameInstanceId(),
            " !CanSaveInstance"));
        return;
    }
    // With dirtyAreaChange the mark is set and only the age decides: at 120 seconds, an area
    // change 100 seconds after the last save waits for a later one.
    if (!IsDue(party, configuration.minAreaChangeSave))
        return;
    StartNextSave().AddParty(party.GameInstanceId());
    Log("UserSaveHandler.MakeInstanceAreaChangeSave() saveRequested=true", true);
    TryNextSave();
}

void UserSaveHandler::MakeInstanceSaveIfNoAutoSaveUpcoming(QuellaneGameInstance& party)
{
    if (!CanSave() || !CanSaveInstance(party))
        return;
    // With 20 seconds left the party is left to the timer; with 45 left, or no active timer, it is
    // saved now.
    if (!saveTimer.Active() || saveTimer.TimeSecondsLeft() > soonInSeconds) {
        SaveInstance(party, {.Source = "initial_save"});
        return;
    }
    // A last save at time 0 makes the party old enough, and the mark makes it changed, so IsDue
    // accepts it at the next automatic save.
    party.LastSaveSeconds = 0;
    party.IsDirty = true;
    Log(Concat("UserSaveHandler.MakeInstanceSaveIfNoAutoSaveUpcoming() Delaying ", saveTimer.TimeSecondsLeft()));
}

void UserSaveHandler::PauseAutoSaves(base::Object& token, PauseMode mode)
{
    // A token counts once: pausing again with the same one does nothing, and a single resume
    // releases it.
    if (!Enabled() || !pauseTokens.Add(&token))
        return;
    Log(Concat("UserSaveHandler.PauseAutoSaves() pauseTokens.Count=", pauseTokens.Count()));
    if (pauseTokens.Count() > 1)
        return;
    // ResumeAutoSaves tells the two modes apart by whether the timer is still active: a stopped
    // one starts a full interval, a paused one goes on with the time it had left.
    if (mode == PauseMode::ResetTime)
        saveTimer.Stop();
    else
        saveTimer.Pause();
}

void UserSaveHandler::ResumeAutoSaves(base::Object& token)
{
    if (!Enabled() || !pauseTokens.Remove(Weak<base::Object>(&token)))
        return;
    Log(Concat("UserSaveHandler.ResumeAutoSaves() pauseTokens.Count=", pauseTokens.Count()));
    // Automatic saves stay paused until the last token is gone.
    if (!pauseTokens.IsEmpty())
        return;
    if (saveTimer.Active())
        saveTimer.Resume();
    else
        ResetSaveTimer();
}

// --- Phases

void UserSaveHandler::Setup()
{
    if (!Enabled())
        return;
    if (const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("save_handler"_sym))
        for (const Json& options : rule->Rule["platform_options"_sym].Items()) {
            // An entry without "platforms" holds everywhere. Matching entries apply in order, so a
            // later one overrides an earlier one, and a missing key keeps the value so far.
            if (options.Has("platforms"_sym)
                && !SafeRead::Lists(options, "platforms"_sym, GameSettings::Instance().Platform))
                continue;
            Configuration& to = configuration;
            to.maxSkips = SafeRead::Int(options, "max_skips"_sym, to.maxSkips);
            to.timerFrequency = SafeRead::Long(options, "timer_frequency"_sym, to.timerFrequency);
            to.instanceAutoSave = SafeRead::Long(options, "instance_auto_save"_sym, to.instanceAutoSave);
            to.userAutoSave = SafeRead::Long(options, "user_auto_save"_sym, to.userAutoSave);
            to.minAreaChangeSave = SafeRead::Long(options, "min_area_change_save"_sym, to.minAreaChangeSave);
            to.dirtyAreaChange = SafeRead::Bool(options, "dirty_area_change"_sym, to.dirtyAreaChange);
        }
    Log("UserSaveHandler.Setup()");
}

void UserSaveHandler::InitActive()
{
    if (!Enabled())
        return;
    // Counts as a save just made, so the account isn't due for automatic saving before
    // userAutoSave seconds have passed.
    lastUserDataSaveTime = NowTime();
    // Cleared before the timer starts, or a leftover token would pause it at once.
    pauseTokens.Clear();
    ResetSaveTimer();
    Log(Concat("UserSaveHandler.InitActive() lastUserDataSaveTime=", lastUserDataSaveTime));
}

void UserSaveHandler::ResetData(bool)
{
    saveTimer.Stop();
    DropSaves();
    // The hold and the end of play concern the account that is being left; the next one must save
    // normally.
    waitsForReset = sendsLast = false;
    playedUntil.reset();
    Log("UserSaveHandler.ResetData()");
}

void UserSaveHandler::DropSaves()
{
    // The request itself isn't cancelled here; its answer is ignored by the test in Send.
    currentCall = nullptr;
    // All three places are emptied before anybody is told, because a callback may ask for a save
    // again. Post-processes are dropped without being run.
    std::vector<Callback<void(bool)>> waiting;
    for (std::optional<SaveDetails>* const save : {&currentSave, &retrySave, &nextSave})
        if (*save) {
            std::ranges::move((*save)->callbacks, std::back_inserter(waiting));
            save->reset();
        }
    for (const Callback<void(bool)>& done : waiting)
        done(false);
}

}
