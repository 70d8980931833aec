/*
 * Sends the player's trials calls to the server, and fetches news unasked when a timer ends, the
 * boss is defeated or entering a campaign fails. Every request goes out with a callback made by
 * Answered, which reads the state first and then reports success. Answers to the player's own
 * calls also stamp lastStep, by which outdated answers to unasked refreshes are recognised and not
 * read. An unasked refresh ends in Refreshed, which hands the news to an open dialog, while
 * ShowChanges, called at the end of ReadData, puts up notices when neither trials dialog is open.
 */
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_menu_item.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/defs/campaigns/trials_sending_stone_def.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/trials/trials_campaign_dialog.h"
#include "game/dialogs/trials/trials_dialog.h"
#include "game/game_text.h"
#include "game/hud/menu_notice.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

using engine::Moment;

namespace
{

constexpr float refreshAfterDefeat = 5; // seconds, so that the server has heard of it
constexpr float refreshAfterFailure = 60; // seconds

// Null when the dialog isn't open. The cast is unchecked, so T has to be the class that is
// registered under this name.
template <class T>
T* FindOpen(Symbol dialog)
{
    return static_cast<T*>(engine::DialogManager::Instance().GetActiveDialog(dialog));
}

// Compares addresses, not values: `cost` has to point into the difficulty's own CostOptions, and
// an equal copy gives -1. The third option gives 2; a null cost or difficulty gives -1.
std::int32_t IndexOf(const Cost* cost, const TrialsDifficultyDef* difficulty)
{
    if (difficulty)
        for (std::size_t i = 0; i < difficulty->CostOptions.size(); ++i)
            if (&difficulty->CostOptions[i] == cost)
                return std::int32_t(i);
    return -1;
}

}

// --- Calls

engine::RequestResponse UserTrialsHandler::Answered(Callback<void(bool success)> done, bool byPlayer)
{
    return Bind(this, [this, done, byPlayer](const Json& answer) {
        // Only the reading is skipped for an outdated answer. Its actions still run and `done` is
        // still called.
        if (byPlayer || Moment::OfAnswer > lastStep) // else the player has left a campaign since, for example
            ReadData(answer);
        // Stamped only when the answer brought trials data. A bare failure changes no state, so it
        // mustn't make the news under way count as outdated.
        if (byPlayer && answer.Has("trials_data"_sym))
            lastStep = Moment::Now();
        if (answer.Has("actions"_sym))
            ParentUser().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
        done(SafeRead::Bool(answer, "okay"_sym));
    });
}

// If only the answer was lost, the player is in the campaign nevertheless, and the news will tell.
engine::RequestResponse UserTrialsHandler::Entered(Callback<void(bool success)> done)
{
    // The refresh starts after `done`, so the caller has dealt with the failure before
    // `refreshing` is set again.
    const auto answered = [this, done = std::move(done)](bool success) {
        done(success);
        if (!success)
            RefreshUnasked();
    };
    return Answered(Bind(this, answered));
}

void UserTrialsHandler::RefreshData(Callback<void(bool success)> done, bool force)
{
    // Refused without a request while another refresh is under way or refreshTimer still runs.
    // `force` passes over both tests.
    if (!force && (refreshing || !CanRefresh())) {
        done(false);
        return;
    }
    Refresh(std::move(done), true);
}

void UserTrialsHandler::Refresh(Callback<void(bool success)> done, bool byPlayer)
{
    refreshing = true;
    // The flag is cleared before `done`, so that `done` itself may ask for a refresh and isn't
    // refused because of this one.
    const auto answered = [this, done = std::move(done)](bool success) {
        refreshing = false;
        done(success);
    };
    ServerRequests::Instance().TrialsRefreshData(Answered(Bind(this, answered), byPlayer), byPlayer);
}

void UserTrialsHandler::SetUsername(Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsSetUsername(Answered(std::move(done)));
}

void UserTrialsHandler::RefreshUsername(Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsRefreshUsername(Answered(std::move(done)));
}

void UserTrialsHandler::CreateCampaign(
    const TrialsCampaignDef& campaign, const Cost* cost, bool autoStart, Callback<void(bool success)> done)
{
    // The server gets both the index of the option and its amount. Without a cost these are -1 and
    // 0.
    ServerRequests::Instance().TrialsOpenCampaign(campaign.DifficultyID, campaign.Private,
        IndexOf(cost, campaign.DifficultyDef()), cost ? double(cost->Amount) : 0, autoStart, Entered(std::move(done)));
}

void UserTrialsHandler::JoinCampaign(std::string_view joinKey, Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsJoinCampaign(joinKey, 0, Entered(std::move(done)));
}

void UserTrialsHandler::PickRoleHero(TrialsCampaignDef* campaign, TrialsRoleDef* role, HeroDef* hero, const Cost* cost,
    Callback<void(bool success)> done)
{
    // What is missing is sent as 0. Unlike in CreateCampaign, the index without a cost is 0, not
    // -1, so giving the role back sends four zeros.
    ServerRequests::Instance().TrialsPickRoleHero(role ? role->ID : 0, hero ? hero->ID : 0,
        campaign && cost ? IndexOf(cost, campaign->DifficultyDef()) : 0, cost ? double(cost->Amount) : 0,
        Answered(std::move(done)));
}

void UserTrialsHandler::KickPlayer(TrialsPlayerDef& player, Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsKickPlayer(player.PlayerIndex(), Answered(std::move(done)));
}

void UserTrialsHandler::StartCampaign(TrialsCampaignDef& campaign, Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsStartCampaign(campaign.ID, Answered(std::move(done)));
}

void UserTrialsHandler::ClaimRewards(TrialsCampaignDef& campaign, Callback<void(bool success)> done)
{
    // Holds the campaign until the answer comes, since the caller's reference may not last that
    // long. The event is fired after the new state is read and before `done`.
    const Ref<TrialsCampaignDef> claimed = &campaign;
    ServerRequests::Instance().TrialsClaimRewards(campaign.ID, Answered(Bind(this, [this, claimed, done](bool success) {
        if (success)
            ParentUser().EventDispatcher().FireTrialsRewardClaimed(*claimed);
        done(success);
    })));
}

void UserTrialsHandler::ActivateBuff(BuffDef& buff, std::int32_t count, Callback<void(bool success)> done)
{
    ServerRequests::Instance().TrialsActivateBuff(buff.ID, count, Answered(std::move(done)));
}

void UserTrialsHandler::SetLastSendingStoneSeen(TrialsSendingStoneDef& stone, Callback<void(bool success)> done)
{
    // Not counted as a step of the player: the answer doesn't move lastStep, so marking a stone as
    // seen can't outdate a refresh that is under way.
    ServerRequests::Instance().TrialsSetLastSendingStoneSeen(stone.ID, Answered(std::move(done), false));
}

// --- News that nobody has asked for

void UserTrialsHandler::RefreshTimeCame()
{
    // Without a campaign nothing is sent; the flag leaves the refresh to the next opening of the
    // dialog.
    if (activeCampaign)
        RefreshUnasked(); // another answer may be under way, but it isn't sure to come
    else
        RefreshDataOnDialogOpen = true;
}

// Goes past the tests of RefreshData, so it also asks while refreshTimer runs.
void UserTrialsHandler::RefreshUnasked()
{
    Refresh(Bind<&UserTrialsHandler::Refreshed>(this), false);
}

void UserTrialsHandler::ZhavarrClientDefeated()
{
    // A timer of its own, because StartTimers sets or ends refreshTimer at each reading. An answer
    // that arrives during these 5 seconds therefore doesn't cancel this refresh.
    defeatTimer.Start(refreshAfterDefeat, Bind<&UserTrialsHandler::RefreshUnasked>(this), engine::Repeat::Once,
        engine::FrameTime::Real);
}

void UserTrialsHandler::Refreshed(bool success)
{
    // A failed answer without trials data doesn't reach StartTimers, and refreshTimer runs only
    // once per start. Without this new start the unasked refreshes would cease; with it the next
    // try comes after 60 seconds.
    if (!success) {
        if (activeCampaign) // else the player may look for one at once
            refreshTimer.Start(refreshAfterFailure, Bind<&UserTrialsHandler::RefreshTimeCame>(this),
                engine::Repeat::Once, engine::FrameTime::Real);
        return;
    }
    if (auto* const lobby = FindOpen<TrialsDialog>("TrialsDialog"_sym)) {
        lobby->Refreshed();
        return;
    }
    if (auto* const campaign = FindOpen<TrialsCampaignDialog>("TrialsCampaignDialog"_sym)) {
        // Set before Refreshed(), so that it is in place if that call closes the dialog.
        campaign->OnRefreshClose = Bind<&UserTrialsHandler::ShowTrialsOnMap>(this);
        campaign->Refreshed();
        return;
    }
    // With no trials dialog open, the map shows the trials only if the player had a campaign
    // before the last reading and has none now, and only while the party is on the world map.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (party && party->State() == InstanceState::WorldMap && before.campaignID >= 1 && !activeCampaign)
        ShowTrialsOnMap();
}

void UserTrialsHandler::ShowTrialsOnMap() const
{
    if (auto* const map = FindOpen<CampaignMapDialog>("CampaignMapDialog"_sym))
        map->ShowExtraDialogs(false, true);
}

void UserTrialsHandler::ShowChanges() const
{
    const engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // Silent if there was no campaign before, as at the first reading or just after joining, and
    // while a trials dialog is open.
    if (before.campaignID <= 0 || dialogs.GetActiveDialog("TrialsDialog"_sym)
        || dialogs.GetActiveDialog("TrialsCampaignDialog"_sym))
        return;
    const auto show
        = [](Symbol key, std::string_view english) { ShowMenuNotice(ConsoleMenuType::Trials, Text(key, english)); };
    if (!activeCampaign) {
        // Only a campaign that hadn't started is reported as closed. One that had started ends
        // without this notice.
        if (!before.started)
            show("trials_notification_campaign_closed"_sym, "Trials campaign has been closed");
        return;
    }
    // The flags in `before` belong to the former campaign and say nothing about another one.
    if (activeCampaign->ID != before.campaignID || !activeCampaign->ActivePlayer)
        return;
    // The host hears that all are ready, the others that the campaign has started. Each notice
    // needs a change from false to true: if allReady was false and is now true, the host is told
    // once, and at the next reading `before` holds true and nothing is shown.
    const bool isHost = activeCampaign->ActivePlayer->IsHostPlayer();
    if (!isHost && !before.started && activeCampaign->Started)
        show("trials_notification_campaign_started"_sym, "Trials campaign has started");
    else if (isHost && !before.allReady && activeCampaign->IsAllPlayersReady())
        show("trials_notification_all_players_ready"_sym, "All players are ready");
}

}
