/*
 * Turns a party's state into Json, gets it to the server and spreads the answer. GetSaveObject
 * writes the party's keys and lets its data handlers add theirs; GetFullSaveObject wraps that for
 * a request. On the old path Save and ForceSave pass the text to MakeSaveCall, and the answer
 * comes back through ContinueSave, SaveCallCompleted and Saved. A Json that is Nothing means
 * failure all along this way, while an empty Dictionary counts as success.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/server/server_requests.h"
#include "game/user/account/save_notices.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/update_function.h"
#include "game/user/stats/user_stat_handler.h"

// The party's part of the account's save. UserSaveHandler sends it; without that handler the party does by itself: then
// the account is saved first, and the party after it.
namespace game
{

namespace
{

constexpr float secondsBetweenSaves = 120;
constexpr float answerDelay = 0.1f; // of saves that aren't sent

}

// --- Saves

std::optional<Json> QuellaneGameInstance::GetSaveObject(bool includeAll)
{
    if (!instanceUserData || !campaign->GetAdventureDef())
        return {};
    const std::int32_t highestArea = campaign->HighestAvailableAreaLevel();
    // The highest available area isn't completed yet: if area 51 is available, 50 is completed.
    // The reference changes the stat itself, and max keeps an older, higher record.
    std::int32_t& completed = statHandler->HighestAreaCompletedEverThisCampaign;
    completed = std::max(completed, highestArea - 1);

    Json save;
    save.Set("click_level"_sym, ClickLevel);
    // At most one of these keys is written, tried in this order: a running catch-up, one that the
    // player skipped, then the active party's missed seconds. A background party outside the first
    // two cases writes none.
    if (offlineHandler && offlineHandler->InOfflineProgress())
        save.Set("offline_progress_details"_sym, offlineHandler->GetOfflineDetails());
    else if (offlineHandler && offlineHandler->UserManuallySkippedThisOfflineProgress())
        save.Set("manual_offline_skip"_sym, true);
    else if (IsActiveInstance()) // was away too shortly for a catch-up: the next one includes it
        save.Set("seconds_behind"_sym, InstanceLoadTimeSinceLastSave);
    save.Set("game_instance_id"_sym, GameInstanceId());
    save.Set("current_area"_sym, campaign->CurrentAreaID());
    save.Set("highest_area"_sym, highestArea);
    save.Set("gold"_sym, engine::Utils::SanitizeNumber(campaign->Gold()).ToString());
    save.Set("custom_name"_sym, instanceUserData->CustomName);
    save.Set("boss_fights"_sym, unpaidBossFights);
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->Save(save, includeAll);
    return save;
}

Json QuellaneGameInstance::GetFullSaveObject(bool showErrorBox, bool includeAll, const Json& extraParams)
{
    std::optional<Json> party = GetSaveObject(includeAll);
    if (!party) {
        if (showErrorBox)
            SaveFailed();
        return {};
    }
    // Set after the party's own keys, so an extra parameter of the same name wins.
    if (const Json::Dictionary* const extra = extraParams.AsDictionary())
        for (const auto& [key, value] : *extra)
            party->Set(key.AsSymbol(), value);
    Json save;
    save.Set("game_instances"_sym, Json::List{std::move(*party)});
    return save;
}

// Merges updates of a stat into one entry until TakeCommitStats collects them: INC by 3 and then 4
// gives 7, MAX with 5 and then 2 gives 5. A new entry starts at 0 and keeps the function and
// patron of its first call.
void QuellaneGameInstance::CacheFutureChallengeStatUpdate(
    std::string_view stat, Quad value, UpdateFunction function, std::int32_t patronID)
{
    const Symbol name(stat);
    if (!commitStats.Contains(name))
        commitStats.Add(name, {0, function, patronID});
    Quad& known = commitStats.Find(name)->Value;
    switch (function) {
    case UpdateFunction::SET:
        known = value;
        break;
    case UpdateFunction::INC:
        known += value;
        break;
    case UpdateFunction::MAX:
        known = std::max(known, value);
        break;
    }
}

Json QuellaneGameInstance::TakeCommitStats()
{
    Json all;
    // The exchange empties the cache while the loop walks the old contents, so an update is handed
    // out once and later ones start a new batch.
    for (const auto& [name, stat] : std::exchange(commitStats, {})) {
        Json entry;
        entry.Set("value"_sym, stat.Value.ToString());
        entry.Set("func"_sym, std::int32_t(stat.Function));
        entry.Set("patron_id"_sym, stat.PatronID);
        all.Set(name, std::move(entry));
    }
    return all;
}

void QuellaneGameInstance::SaveFinished(const Json& answer)
{
    for (UserInstanceDataHandler* const handler : DataHandlers())
        handler->Saved(answer);
}

void QuellaneGameInstance::DoInitialSave()
{
    UserData::Instance().SaveHandler().MakeInstanceSaveIfNoAutoSaveUpcoming(*this);
}

// --- The old path

void QuellaneGameInstance::AutoSave()
{
    Save("AutoSave");
}

void QuellaneGameInstance::Save(std::string_view reason)
{
    // Started before anything can return, so a save that is skipped or fails is still followed by
    // another try 120 seconds later.
    saveTimer.Start(secondsBetweenSaves, Bind<&QuellaneGameInstance::AutoSave>(this));
    if (resetHandler->Resetting()) {
        ++SkippedSaves;
        return;
    }
    SkippedSaves = 0;
    const Json save = GetFullSaveObject(true, false);
    if (!save.IsNothing())
        MakeSaveCall(save.Write(), Bind(this, [this](const Json& answer) { Saved(answer, {}); }), reason);
    Events().FireSaveStarted();
}

// Unlike the timed Save, this one sets includeAll for the handlers and reports through done, which
// hears false at once if there is no party to write. During a reset nothing is sent and done isn't
// called.
void QuellaneGameInstance::ForceSave(
    Callback<void(bool success)> done, bool showErrorBox, const Json& extraParams, std::string_view reason)
{
    if (resetHandler->Resetting())
        return;
    const Json save = GetFullSaveObject(showErrorBox, true, extraParams);
    if (save.IsNothing())
        return done(false);
    showSaveErrorBox = showErrorBox;
    LastSaveSeconds = engine::Utils::NowTime();
    MakeSaveCall(
        save.Write(), Bind(this, [this, done = std::move(done)](const Json& answer) { Saved(answer, done); }), reason);
}

void QuellaneGameInstance::MakeSaveCall(
    const std::string& json, Callback<void(const Json&)> done, std::string_view reason)
{
    // done is copied into the timer's callback because that runs after this call has ended. The
    // empty Dictionary isn't Nothing, so Saved takes its success branch.
    const auto succeedWithoutSaving = [&done] {
        New<engine::SimpleTimer>(answerDelay, Bind(&UserData::Instance(), [done] { done(Json::Dictionary()); }));
    };
    if (!GameSettings::Instance().AllowSave)
        return succeedWithoutSaving();
    if (!parentGame->GameStarted())
        return;
    if (PreventSave) {
        if (InOfflineMode())
            succeedWithoutSaving();
        return;
    }
    SaveNotices::ShowSaving();
    UserData& user = UserData::Instance();
    // The account's own block is lifted for this one call and put back right after it, without
    // waiting for the answer.
    const bool userPreventsSave = std::exchange(user.PreventSave, false);
    cachedPreventSave = std::exchange(PreventSave, false);
    const std::string source = base::Concat("QuellaneGameInstance(", GameInstanceId(), ") ", reason);
    const bool sent = user.Save(Bind(this, [this, json, done, source] { ContinueSave(json, done, source); }), source);
    user.PreventSave = userPreventsSave;
    // Without an account save there is nothing to wait for, so the party's text goes out at once.
    if (!sent)
        ContinueSave(json, done, source + " !madeSave");
}

void QuellaneGameInstance::ContinueSave(
    const std::string& json, Callback<void(const Json&)> done, std::string_view reason)
{
    UserData::Instance().AddResetFailSaveLog(base::Concat("ContinueSave SaveUserDetailsCall ", reason));
    if (instanceUserData)
        instanceUserData->SetTimeSinceLastSave(0);
    // The checksum is made from the very text that is sent, so json must not be changed between
    // the two.
    ServerRequests::Instance().SaveUserDetailsCall(json, GameSettings::Instance().SaveChecksum(json),
        Bind(this, [this, done = std::move(done)](const Json& answer) { SaveCallCompleted(answer, done); }), false);
    PreventSave = cachedPreventSave;
}

void QuellaneGameInstance::SaveCallCompleted(const Json& answer, const Callback<void(const Json&)>& done)
{
    SaveNotices::HideSaving();
    ServerRequests& server = ServerRequests::Instance();
    if (answer.IsNothing())
        server.ReportException("save_failed",
            base::Concat("Failed Save Call:\nCurrentSystemFailMessage:", server.SystemFailMessage()), {});
    else
        UserData::Instance().StatHandler().UpdateResets(answer);
    done(answer);
}

void QuellaneGameInstance::Saved(const Json& answer, const Callback<void(bool)>& done)
{
    if (answer.IsNothing()) {
        for (UserInstanceDataHandler* const handler : DataHandlers())
            handler->SaveFailed(); // the next save tells it again
        if (showSaveErrorBox)
            SaveFailed();
        return done(false);
    }
    SaveNotices::HideConnectionProblem();
    // A failure doesn't get here, so IsDirty stays set after one. Clearing the other flag lets
    // SaveFailed show its notice again after a save that worked.
    saveFailedMessageShown = IsDirty = false;
    Events().FireSaveFinished();
    SaveFinished(answer);
    UserData::Instance().ReadActions(this, answer);
    done(true);
}

void QuellaneGameInstance::SaveFailed()
{
    if (!std::exchange(saveFailedMessageShown, true))
        SaveNotices::ShowConnectionProblem(this);
}

}
