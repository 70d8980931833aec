#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/moment.h"
#include "game/app/account_reload.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/server/server_requests.h"
#include "game/user/account/save_notices.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/update_function.h"
#include "game/user/stats/user_stat_handler.h"

// Applies or drops the progress that a party made without the player, and resets the party by hand.
namespace game
{

namespace
{

constexpr std::int64_t secondsToNextTry = 60;
constexpr std::int32_t mostFailedSaves = 5;

}

// --- A window was played

void UserInstanceData::BackgroundProgressDone(QuellaneGameInstance& party, StopReason reason, double secondsSimulated)
{
    lastLoadActiveValdruns = ActiveValdrunsCount();
    lastUserData = {};
    lastBackgroundProgressSaveData = {};
    failedSaves = 0;
    if (OfflineProgressHandlerV2::ReasonCompletesProgressFlow(reason)) {
        const base::Scoped saved(party.PreventSave, false); // otherwise the report would be empty
        if (std::optional<Json> entry = party.GetSaveObject(false)) {
            lastBackgroundProgressSaveData = std::move(*entry);
            commitStats = party.TakeCommitStats();
            lastBackgroundProgressSaveData.Set("account_part"_sym, AccountPart());
        }
    }
    if (lastBackgroundProgressSaveData.IsNothing())
        DropLastBGProgress();
    if (currentBGWindow) {
        currentBGWindow->Simulated = true;
        currentBGWindow->EndSeconds = currentBGWindow->StartSeconds + std::int64_t(secondsSimulated);
        SetLastSimulationSummary();
        if (!lastBackgroundProgressSaveData.IsNothing())
            Saving = SaveMode::WaitingForSave;
        bgWindowReady = false;
    }
    SetAssignedGameInstance(nullptr);
    UserData::Instance().EventDispatcher().FireInstanceFinishedBGProgress(instanceID);
    TellWhenReady();
}

void UserInstanceData::DropLastBGProgress()
{
    lastBackgroundProgressSaveData = {};
    commitStats = {};
    failedSaves = 0;
    openReport = 0;
    TakeBackLevels(); // the party may still be there, and its abilities count them
    StacksDataBinderHandler::ForgetBGStacksOfGameInstance(instanceID);
    UserData::Instance().BuffHandler().BackgroundProgressPotionCache.Remove(instanceID);
}

void UserInstanceData::LevelWillChange(const Hero& hero)
{
    if (!IsActiveInstance())
        savedLevels.Add(hero.Def().ID, hero.Level());
}

bool UserInstanceData::HasUnsavedLevels(const Hero& hero) const
{
    return savedLevels.Contains(hero.Def().ID);
}

void UserInstanceData::TakeBackLevels()
{
    const auto levels = std::exchange(savedLevels, {});
    UserData& user = UserData::Instance();
    if (!user.EventDispatcher().GameActive) // the account is read anew
        return;
    for (const auto& [id, level] : levels) {
        Hero* const hero = user.HeroHandler().GetHeroByID(id);
        if (!hero || hero->ActiveGameInstanceId != instanceID)
            continue;
        if (level > 0) {
            hero->SetLevel(level);
            hero->MarkAsDirty(); // the account may have been saved without the party
        } else // joined with its first level
            hero->InitInactive(false, true, 0);
    }
}

// The server may have it already. Then it is booked with the answer, or when the party's next details name it.
void UserInstanceData::GiveUpLastBGProgress()
{
    lastBackgroundProgressSaveData = {};
    failedSaves = 0;
    if (Saving != SaveMode::Saving && openReport == 0)
        DropLastBGProgress();
}

void UserInstanceData::SettleOpenReport()
{
    if (openReport == 0 || Saving == SaveMode::Saving || Saving == SaveMode::WaitingForSave)
        return;
    if (SafeRead::Long(lastUserData, "last_run_number"_sym) != openReport)
        return DropLastBGProgress();
    // Only the lost answer told what a restart by an automation core did to the heroes. Their levels aren't saved until
    // the account is read.
    const auto levels = savedLevels;
    BookProgress();
    DropLastBGProgress();
    savedLevels = levels;
    AccountReload::Instance().ReloadSoon();
}

void UserInstanceData::SaveLastBGProgress()
{
    UserData& user = UserData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    Saving = SaveMode::Saving;
    if (!settings.AllowSave)
        return BGProgressSaved(false);
    openReport = SafeRead::Long(lastBackgroundProgressSaveData["offline_progress_details"_sym], "run_number"_sym);
    if (settings.UseNewSaveHandler)
        return user.SaveHandler().SaveInstance(instanceID, lastBackgroundProgressSaveData,
            {.ShowErrorBox = true, .Done = Bind<&UserInstanceData::BGProgressSaved>(this), .Source = "bg_window_done"});

    const bool preventsSave = std::exchange(user.PreventSave, false);
    const bool sent = user.Save(Bind<&UserInstanceData::SendLastBGProgress>(this),
        base::Concat("UserInstanceData(", instanceID, ") SaveLastBGProgress UserData"));
    user.PreventSave = preventsSave;
    if (!sent)
        SendLastBGProgress();
}

// The changes that the progress makes to the account. They travel in the party's entry, so that the server books both
// or neither, whenever the game ends.
Json UserInstanceData::AccountPart() const
{
    Json potions, part;
    for (const auto& [id, count] : UserData::Instance().BuffHandler().BackgroundProgressPotionCache.Get(instanceID))
        potions.Set(Symbol(base::Concat(id)), count);
    part.Set("potions"_sym, std::move(potions));
    part.Set("stats"_sym, StacksDataBinderHandler::GetBGStacksOfGameInstance(instanceID));
    part.Set("challenges"_sym, commitStats);
    return part;
}

// The same here, once the server has it: what it doesn't get is simulated again, and would count twice.
void UserInstanceData::BookProgress()
{
    savedLevels.Clear();
    UserData::Instance().EventDispatcher().FireInstanceSavingBGProgress(instanceID);
    UserData::Instance().BuffHandler().TakeReserved(instanceID);
    CommitChallengeStats();
}

void UserInstanceData::CommitChallengeStats()
{
    const Json stats = std::exchange(commitStats, {});
    if (const Json::Dictionary* const all = stats.AsDictionary())
        for (const auto& [name, stat] : *all)
            UserData::Instance().ChallengeHandler().UpdateStatValueOnCommit(name.Text(),
                SafeRead::Quad(stat, "value"_sym), UpdateFunction(SafeRead::Int(stat, "func"_sym)),
                SafeRead::Int(stat, "patron_id"_sym));
}

// Only the server knows how much favor an adventure has earned that began again without the player.
void UserInstanceData::ReadFavor()
{
    const auto answered = [](const Json& answer) {
        UserData& user = UserData::Instance();
        if (user.EventDispatcher().GameActive && answer.Has("reset_currencies"_sym)
            && engine::Moment::OfAnswer > user.ResetCurrencyHandler().LastConversion())
            user.ResetUpgradeHandler().ReadInPlay(answer);
    };
    ServerRequests::Instance().GetCampaignDetails(instanceID, Bind(this, answered), -1, false);
}

// The old path: after the account, by a call of its own.
void UserInstanceData::SendLastBGProgress()
{
    Json save;
    save.Set("game_instances"_sym, Json::List{lastBackgroundProgressSaveData});
    const std::string json = save.Write();
    UserData::Instance().AddResetFailSaveLog(
        base::Concat("UserInstanceData(", instanceID, ") SendLastBGProgress SaveUserDetailsCall"));
    SetTimeSinceLastSave(0);
    ServerRequests::Instance().SaveUserDetailsCall(
        json, GameSettings::Instance().SaveChecksum(json), Bind<&UserInstanceData::SaveAnswered>(this), false);
}

void UserInstanceData::SaveAnswered(const Json& answer)
{
    const bool saved = !answer.IsNothing();
    if (saved) {
        UserData::Instance().ReadActions(nullptr, answer);
        UserData::Instance().StatHandler().UpdateResets(answer);
    } else {
        ServerRequests& server = ServerRequests::Instance();
        server.ReportException("save_failed",
            base::Concat("Failed Save Call:\nCurrentSystemFailMessage:", server.SystemFailMessage()), {});
        if (!std::exchange(saveFailedMessageShown, true))
            SaveNotices::ShowConnectionProblem(assignedGameInstance);
    }
    BGProgressSaved(saved);
}

void UserInstanceData::BGProgressSaved(bool saved)
{
    if (Saving != SaveMode::Saving)
        return; // the account was read anew meanwhile
    HasRunOfflineMode = true;
    if (saved) {
        if (SafeRead::Int(lastBackgroundProgressSaveData["offline_progress_details"_sym], "did_resets"_sym) > 0)
            ReadFavor();
        BookProgress();
        DropLastBGProgress();
    } else if (currentBGWindow && !lastBackgroundProgressSaveData.IsNothing() && ++failedSaves < mostFailedSaves) {
        // The result waits for the end of another, short window.
        const std::int64_t now = engine::Utils::NowTime();
        currentBGWindow = {now, now + secondsToNextTry, true};
        Saving = SaveMode::WaitingForSave;
        return;
    }
    Saving = SaveMode::None;
    if (!saved)
        GiveUpLastBGProgress();
    if (currentBGWindow && !currentBGWindow->Simulated && !BlockBGProgress) // it was stopped meanwhile
        bgWindowReady = true;
    TellWhenReady();
}

// --- A catch-up has ended

void UserInstanceData::OfflineProgressDone(StopReason reason, Callback<void()> done)
{
    lastLoadActiveValdruns = ActiveValdrunsCount();
    lastUserData = {};
    lastOfflineStopReason = reason;
    if (!assignedGameInstance)
        return done();
    QuellaneGameInstance& party = *assignedGameInstance;
    commitStats = party.TakeCommitStats();
    openReport = party.OfflineHandler() ? party.OfflineHandler()->RunNumber() : 0;
    const bool restarted = party.OfflineHandler() && party.OfflineHandler()->NumResets() > 0;
    Json extra;
    extra.Set("account_part"_sym, AccountPart());
    std::int64_t playedUntil = engine::Utils::NowTime();
    if (party.OfflineHandler() && !IsActiveInstance()) {
        // The party has caught up until its details were read. It may have waited long for its turn since.
        const std::int32_t seconds = party.OfflineHandler()->OfflineTimeRequested();
        extra.Set("seconds_caught_up"_sym, seconds);
        playedUntil -= std::max(0, TimeSinceLastSave() - seconds);
    }
    Saving = SaveMode::Saving;
    const Callback<void(bool)> saved = Bind(this, [this, restarted, playedUntil, done = std::move(done)](bool success) {
        lostCatchUps = success ? 0 : lostCatchUps + 1;
        if (success) {
            BookProgress();
            if (restarted)
                ReadFavor();
        }
        if (success || IsActiveInstance())
            DropLastBGProgress(); // else the party's next details tell whether it has arrived
        if (GameSettings::Instance().UseMovedBGProgress) {
            SetLastSimulationSummary();
            if (!success) { // else it would begin again at once; its next details tell the true time
                SetTimeSinceLastSave(0);
                ServerRequiredOffline = false;
            }
        } else { // a change may have opened one meanwhile that begins too early
            const std::int64_t now = engine::Utils::NowTime();
            SetCurrentBGWindow(BackgroundProgressWindow{success ? playedUntil : now, now + SecondsToSimulate()});
        }
        OfflineProgressCallsCompleted(done);
        if (!success && IsActiveInstance())
            ReadAccountAnew();
    });
    if (GameSettings::Instance().UseNewSaveHandler)
        return UserData::Instance().SaveHandler().SaveInstance(
            party, {.ShowErrorBox = true, .Done = saved, .Source = "offline_progress_done", .ExtraParams = extra});
    if (party.ResetHandler().Resetting() || !Game::Instance().GameStarted())
        return saved(false); // a save would tell nobody
    SetTimeSinceLastSave(0);
    party.PreventSave = false;
    party.ForceSave(saved, false, extra, "OfflineProgressDone");
}

// Only the server knows whether the progress has arrived. If it has, an automation core may have sent the heroes home:
// with their old levels the party would rush through the rest of the time away. Nor may they be saved until then.
void UserInstanceData::ReadAccountAnew()
{
    assignedGameInstance->ClearAndReloadOnNextUpdate = false; // it comes with the account
    Game::Instance().StandStillUntilReloaded();
    if (lostCatchUps > 1) // a server that refuses the save would be asked several times a second
        Game::Instance().DisplayCannotLoadDataMessage();
    else
        Game::Instance().ClearAndReloadOnNextUpdate = true;
    // Quests keep the higher value when they are read, and would count the time away twice.
    for (const Ref<ChallengeSet>& set : UserData::Instance().ChallengeHandler().ActiveChallengeSets())
        set->ForgetProgress();
}

void UserInstanceData::OfflineProgressCallsCompleted(const Callback<void()>& done)
{
    Saving = SaveMode::None;
    bgWindowReady = false;
    HasRunOfflineMode = true;
    if (GameSettings::Instance().UseMovedBGProgress)
        UserData::Instance().EventDispatcher().FireInstanceFinishedBGProgress(instanceID);
    else
        SetBGWindow();
    if (assignedGameInstance && !assignedGameInstance->IsActiveInstance())
        SetAssignedGameInstance(nullptr);
    TellWhenReady();
    done();
}

// --- Reset by hand

void UserInstanceData::StopAndDoManualOfflineReset(Callback<void()> done)
{
    if (assignedGameInstance && assignedGameInstance->OfflineHandler())
        assignedGameInstance->OfflineHandler()->Stop(StopReason::ManualReset);
    Saving = SaveMode::ManualReset;
    GiveUpLastBGProgress();
    lastUserData = {};
    currentBGWindow.reset();
    ServerRequests::Instance().SoftReset(instanceID, UserData::Instance().StatHandler().Resets,
        Bind(this, [this, done = std::move(done)](const Json& answer) { ReloadAfterManualReset(answer, done); }), false,
        false, true, true);
}

void UserInstanceData::ReloadAfterManualReset(const Json& answer, const Callback<void()>& done)
{
    UserData& user = UserData::Instance();
    if (SafeRead::Bool(answer, "success"_sym)) {
        savedLevels.Clear(); // of the heroes before the reset
        user.ReadActions(assignedGameInstance, answer);
        if (answer.Has("instance_details"_sym)) {
            lastSimulationSummary.reset();
            SetLastUserData(answer["instance_details"_sym]);
            user.EventDispatcher().FireInstanceDataLoaded(instanceID);
        }
        user.StatHandler().UpdateResets(answer["reset_details"_sym]);
        user.StatHandler().UpdateResets(answer);
        ReadFavor();
    }
    // It has stopped in the middle of the battle: its next one begins anew.
    if (assignedGameInstance && !assignedGameInstance->IsActiveInstance())
        assignedGameInstance->ClearAndReloadOnNextUpdate = true;
    OfflineProgressCallsCompleted(done);
}

}
