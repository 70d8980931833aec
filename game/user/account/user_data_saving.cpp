/*
 * Gathers the account's state into one document, sends it to the server and passes the outcome
 * back to handlers and parties. SaveAccount, SaveParty and SaveAccountAndParties choose by the
 * UseNewSaveHandler setting between the save handler and the old path. On the old path ForceSave
 * and the timed Save of UserData meet in MakeSaveCall, and the answer comes later through
 * SaveAnswered, which leads to either SaveFinished or SaveFailed. IsDirty is cleared when a
 * document is built and set again if sending it fails.
 */
#include "game/user/account/user_data.h"

#include "base/text.h"
#include "engine/core/simple_timer.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/save_notices.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/party/user_instance_analytics_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr float secondsBetweenSaves = 300;

}

Json UserData::GetUserSaveData(bool includeAll) const
{
    // Starts as an explicit list, so an empty one is written when no tutorial state is completed.
    // The open reports below start as nothing instead, and their key is left out if no party has
    // one.
    Json states = Json::List();
    for (const Symbol state : CompletedProtipTutorialStates)
        states.Append(state);
    Json data;
    data.Set("options"_sym, UserOptions::Instance().GetSaveData());
    data.Set("complete_tutorial_states"_sym, std::move(states));
    data.Set("active_game_instance_id"_sym, ActiveUserGameInstance);
    for (UserDataHandler* const handler : dataHandlers)
        handler->Save(data, includeAll);
    Json open; // these totals lack what they brought
    for (const auto& [id, party] : userGameInstances)
        if (party->OpenReport() != 0)
            open.Append(party->OpenReport());
    if (!open.IsNothing())
        data.Set("open_reports"_sym, std::move(open));
    return data;
}

void UserData::SaveFinished(const Json& answer, std::span<QuellaneGameInstance* const> parties)
{
    for (UserDataHandler* const handler : dataHandlers)
        handler->Saved(answer);
    for (QuellaneGameInstance* const party : parties)
        party->SaveFinished(answer);
}

void UserData::SaveFailed(std::span<QuellaneGameInstance* const> parties)
{
    for (UserDataHandler* const handler : dataHandlers)
        handler->SaveFailed();
    for (QuellaneGameInstance* const party : parties) {
        party->HeroHandler().SaveFailed();
        party->ObjectiveHandler().SaveFailed();
        party->ResetHandler().SaveFailed();
        party->StatHandler().SaveFailed();
        party->AnalyticsHandler().SaveFailed();
        party->PatronHandler().SaveFailed();
        party->BuffHandler().SaveFailed();
        party->FormationSaveHandler().SaveFailed();
    }
}

void UserData::SaveAccount(SaveOptions options)
{
    if (GameSettings::Instance().UseNewSaveHandler)
        saveHandler->SaveUserData(std::move(options));
    else
        ForceSave(options.Done, options.ShowErrorBox, {}, options.ShowBlocker, options.Source);
}

// Only the old path uses reason; the save handler is given the options alone.
void UserData::SaveParty(QuellaneGameInstance& party, SaveOptions options, std::string_view reason)
{
    if (GameSettings::Instance().UseNewSaveHandler)
        saveHandler->SaveInstance(party, std::move(options));
    else
        party.ForceSave(options.Done, options.ShowErrorBox, options.ExtraParams, reason);
}

void UserData::SaveAccountAndParties(SaveOptions options)
{
    if (GameSettings::Instance().UseNewSaveHandler)
        saveHandler->SaveAllInstances(std::move(options));
    else
        ForceSave(
            options.Done, options.ShowErrorBox, Game::Instance().GameInstances(), options.ShowBlocker, options.Source);
}

// --- The old path

void UserData::ForceSave(Callback<void(bool success)> done, bool showErrorBox,
    std::span<QuellaneGameInstance* const> parties, bool showBlocker, std::string_view reason)
{
    // Kept in a member because the error box is decided on when the answer arrives.
    showSaveErrorBox = showErrorBox;
    // MakeSaveCall gets its own copy of done, so it can still be called here. A false return means
    // that nobody was called back, so this does not report twice.
    if (!MakeSaveCall(parties, true, done, showBlocker, reason))
        done(false);
}

// Sends the account without any party and then starts the timer for the next 300 seconds, whether
// or not something was sent. While the active party prevents saving, a timer that is already
// running is left to finish, and done is not called.
bool UserData::Save(Callback<void()> done, std::string_view reason)
{
    // The view in why is held until the timer ends, so only text that lives that long may be
    // passed, such as the literals below.
    const auto saveLater = [this](std::string_view why) {
        saveTimer->Start(secondsBetweenSaves, Bind(this, [this, why] { Save({}, why); }));
    };
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (party && party->PreventSave) {
        AddResetFailSaveLog(base::Concat("UserData.Save ActiveValdrunsInstance.PreventSave ", reason));
        if (!saveTimer->Active())
            saveLater("AutoSave Skip");
        return false;
    }
    const bool sent = MakeSaveCall({}, false, Bind(this, [done = std::move(done)] { done(); }), false, reason);
    eventDispatcher->FireSaveStarted();
    saveLater("AutoSave");
    return sent;
}

// False: nothing is sent, and nobody called back.
bool UserData::MakeSaveCall(std::span<QuellaneGameInstance* const> parties, bool includeAll,
    Callback<void(bool success)> done, bool showBlocker, std::string_view reason)
{
    if (!Game::Instance().GameStarted())
        return false;
    if (!GameSettings::Instance().AllowSave) {
        // Callers that wait for the save, such as a quit, must go on.
        New<engine::SimpleTimer>(0.1f, Bind(this, [done = std::move(done)] { done(true); }));
        return true;
    }
    // Before a load has finished, the fields do not hold the account's data yet, and a save would
    // send those values to the server.
    if (PreventSave || !loaded)
        return false;
    IsDirty = false; // for what changes from now on
    // Holds just the parties that went into the document, so the outcome does not reach one that
    // was skipped: of three parties with one not yet inited, two are told.
    std::vector<QuellaneGameInstance*> saved;
    Json document = GetUserSaveData(includeAll), entries = Json::List();
    for (QuellaneGameInstance* const party : parties) {
        if (!party->Controller() || !party->Controller()->Inited() || party->PreventSave)
            continue;
        if (std::optional<Json> entry = party->GetSaveObject(includeAll)) {
            entries.Append(std::move(*entry));
            saved.push_back(party);
        }
    }
    document.Set("game_instances"_sym, std::move(entries));
    SaveNotices::ShowSaving();
    AddResetFailSaveLog(base::Concat("UserData (", reason, ") SaveUserDetailsCall"));
    // Written out once, because the checksum has to match the very text that is sent.
    const std::string json = document.Write();
    ServerRequests::Instance().SaveUserDetailsCall(json, GameSettings::Instance().SaveChecksum(json),
        Bind(this,
            [this, saved = std::move(saved), done = std::move(done)](
                const Json& answer) { done(SaveAnswered(answer, saved)); }),
        showBlocker);
    return true;
}

bool UserData::SaveAnswered(const Json& answer, std::span<QuellaneGameInstance* const> parties)
{
    SaveNotices::HideSaving();
    if (answer.IsNothing()) {
        ServerRequests& server = ServerRequests::Instance();
        server.ReportException("save_failed",
            base::Concat("Failed Save Call:\nCurrentSystemFailMessage:", server.SystemFailMessage()), {});
        SaveFailed(parties);
        IsDirty = true;
        // The shown flag stays set until a save succeeds, so three failures in a row bring one
        // box. It is tested second, so a failure that wants no box does not use it up.
        if (showSaveErrorBox && !std::exchange(saveFailedMessageShown, true))
            SaveNotices::ShowConnectionProblem(nullptr);
        return false;
    }
    // The resets go first, so that listeners to the finish event find them updated. The actions
    // are read last, after handlers and parties have taken in the answer.
    statHandler->UpdateResets(answer);
    SaveNotices::HideConnectionProblem();
    saveFailedMessageShown = false;
    eventDispatcher->FireSaveFinished();
    SaveFinished(answer, parties);
    ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
    return true;
}

}
