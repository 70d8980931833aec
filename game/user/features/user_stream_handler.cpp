/*
 * Runs the stream programme for the account: it reads weeks and days, follows the day that is on
 * or comes next, and sends votes, claims and shop purchases to the server. Votes and claims are
 * booked locally at once and taken back on refusal, unless the programme has been read again
 * meanwhile; `readings` counts the readings for that test. A flag for each kind of request stops a
 * second one while the first is out. Accepted requests end in RefreshData, which fetches the
 * programme anew and tells listeners.
 */
#include "game/user/features/user_stream_handler.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_shop_item_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/server_message.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr float textSeconds = 10;

}

// The notice's look is made once; ReadData fills in its graphic and priority when a programme has
// been read.
UserStreamHandler::UserStreamHandler(UserData& user)
    : UserDataHandler(user),
      look(New<StackDisplayNotificationDef>(StackDisplayNotificationType::DynamicDialog, -1, -1, std::string_view()))
{
    look->AllowClose = false;
}

// --- The programme

void UserStreamHandler::ReadData(const Json& details)
{
    if (!details.Has("stream_vote_dialog_data"_sym)) {
        RefreshDataOnDialogOpen = !def; // the server has no more of it
        return;
    }
    if (!def)
        def = New<StreamDef>();
    const Json& programme = details["stream_vote_dialog_data"_sym];
    def->ReadData(programme);
    // Tells a vote or claim that is still out that its local booking has been replaced by the
    // server's data.
    ++readings;
    // Concerns weeks known from earlier readings: with weeks 3 and 4 known and only 4 in the
    // answer, the days of week 3 are ended. A waiting reward is only marked as claimed here; no
    // request goes out for it.
    for (const auto& [id, week] : def->Weeks)
        if (!programme["weeks"_sym].Has(Symbol(std::to_string(id)))) // it is over, and the server has given its rewards
            for (const auto& [number, day] : week->Days) {
                day->End();
                if (day->RewardIsWaiting())
                    day->ClaimReward();
            }
    ListenToDay();
    look->BackgroundGraphicID = def->NotificationGraphicID;
    look->Priority = def->NotificationPriority;
    ReadChallenges();
}

bool UserStreamHandler::IsOver() const
{
    // While a refresh is due, an inactive programme doesn't count as over, as fresh data may show
    // that it goes on. An answer without a programme clears the flag for a known one.
    return !def || (!def->Active() && !RefreshDataOnDialogOpen);
}

void UserStreamHandler::ListenToDay()
{
    const auto changed = Bind<&UserStreamHandler::DayChanged>(this);
    // Removed from both events, as it isn't recorded which one was used. Doing this first also
    // keeps repeated calls for the same day from adding the handler twice.
    if (watchedDay) {
        watchedDay->OnStart.Remove(changed);
        watchedDay->OnEnd.Remove(changed);
    }
    // During a day its end is awaited, between days the start of the next. With neither, nothing
    // is watched until another reading.
    if (StreamDayDef* const active = def->ActiveDay()) {
        watchedDay = active;
        active->OnEnd.Add(changed);
    } else if (StreamDayDef* const next = def->NextDay()) {
        watchedDay = next;
        next->OnStart.Add(changed);
    } else
        watchedDay = nullptr;
}

// The next day begins in the same pass as this one ends.
void UserStreamHandler::DayChanged()
{
    // Comes first, because the next change is signalled by another event: after a day's start by
    // its end, after its end by the following day.
    ListenToDay();
    // Set before the refresh, whose answer clears it. If the dialog is closed, it stays set for
    // the next opening.
    RefreshDataOnDialogOpen = true;
    if (engine::DialogManager::Instance().IsOpen("StreamDialog"_sym)) // only the server knows the new day's votes
        RefreshData();
    TellVoteAvailable();
}

void UserStreamHandler::ReadChallenges()
{
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    // Done before the early return below, so a programme without a challenge set stops listening,
    // and repeated readings don't award votes twice for one challenge.
    events.ChallengeCompleted.Remove(Bind<&UserStreamHandler::ChallengeCompleted>(this));
    challengeSet = nullptr;
    if (def->ChallengeSetID <= 0)
        return;
    challengeSet = ParentUser().ChallengeHandler().GetChallengeSetByID(def->ChallengeSetID);
    events.ChallengeCompleted.Add(Bind<&UserStreamHandler::ChallengeCompleted>(this));
}

void UserStreamHandler::ChallengeCompleted(ChallengeDef& challenge)
{
    // Compares addresses of definitions: only challenges of the programme's own set bring votes.
    if (!challengeSet || challenge.ChallengeSet != &challengeSet->Def())
        return;
    def->AwardVotes(challenge.UserPoints());
    PopText(Text("challenge_complete"_sym, "Challenge Complete!"));
}

// --- On the screen

void UserStreamHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!party.IsActiveInstance() || party.State() != InstanceState::Running || !def || !def->Active())
        return;
    const Callback<void()> clicked = Bind<&UserStreamHandler::OpenDialog>(this);
    if (engine::IsConsole())
        menuItem = &ConsoleMenuOf(party)->AddNotification(*this, clicked);
    else {
        // Leaves one notice, however often a party is activated.
        notices.Clear();
        notice = &notices.Show(party, *look, def.Get(), clicked);
    }
    // Must follow the lines above, since PopText needs the notice or menu item to show its text.
    TellVoteAvailable();
}

void UserStreamHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    notices.PartyLeaves(party);
}

void UserStreamHandler::OpenDialog()
{
    GameDialogs::Instance().ShowStreamDialog();
}

void UserStreamHandler::PopText(std::string_view text)
{
    if (notice)
        notice->ShowNotification(text, textSeconds);
    if (menuItem)
        menuItem->ShowNotification(text, textSeconds);
}

void UserStreamHandler::TellVoteAvailable()
{
    if (def && def->VoteAvailable())
        PopText(Text("vote_available"_sym, "Vote available!"));
}

// --- Votes and rewards

bool UserStreamHandler::Accepted(const Json& answer)
{
    // Besides testing the answer this deals with a refusal, so callers only have to undo their own
    // booking. An empty answer leaves open what the server did, and fetching waits for the dialog;
    // a real refusal fetches at once.
    if (SafeRead::Bool(answer, "okay"_sym))
        return true;
    ShowDenial(answer, "CODEREDEMPTIONLOCKBOX_SOMETHING_WENT_TEXT");
    if (answer.IsNothing())
        RefreshDataOnDialogOpen = true; // the server may have booked it
    else
        RefreshData(); // the server knows something that the dialog doesn't show
    return false;
}

void UserStreamHandler::CastVote(StreamWeekDef& week, StreamDayDef& day, std::int32_t answer)
{
    // A second vote while one is out is dropped here, before anything is booked for it.
    if (std::exchange(castingVote, true))
        return;
    def->CastVote(week, day, answer);
    // The callback holds week and day by Ref, so both still exist when the answer comes, even if
    // the programme has dropped them.
    ServerRequests::Instance().CastStreamVote(week.ID, day.ID, answer,
        Bind(this,
            [this, week = Ref<StreamWeekDef>(&week), day = Ref<StreamDayDef>(&day), answer, before = readings](
                const Json& reply) {
                castingVote = false;
                // A vote sent at reading 5 is taken back only if `readings` is still 5. At 6 the
                // programme already holds the server's votes, and taking one back would make them
                // wrong.
                if (Accepted(reply))
                    RefreshData();
                else if (readings == before)
                    def->UncastVote(*week, *day, answer);
            }));
}

void UserStreamHandler::ClaimReward(StreamDayDef& day)
{
    if (std::exchange(claimingReward, true))
        return;
    day.ClaimReward();
    ServerRequests::Instance().StreamClaimReward(
        day.Week->ID, day.ID, Bind(this, [this, day = Ref<StreamDayDef>(&day), before = readings](const Json& answer) {
            claimingReward = false;
            if (!Accepted(answer)) {
                // As with votes, a newer reading has already set the day's state from the server.
                if (readings == before)
                    day->UnclaimReward();
                return;
            }
            ShowClaimedLoot(answer);
            RefreshData();
        }));
}

void UserStreamHandler::ShowClaimedLoot(const Json& answer)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    OpenChestDialog* dialog = OpenChestDialog::FindOpen();
    // A chest dialog that is already open is used again instead of opening a second one on top.
    if (!dialog)
        dialog = &GameDialogs::Instance().ShowOpenChestDialog(party->Controller());
    ParentUser().ReadActions(party, answer);
    dialog->SetInitialLoot(ParentUser().LootHandler().ProcessChestLoot(party,
                               SafeRead::ListObject(answer, "loot_details"_sym), false, LootSourceType::Promotion),
        {}, {}, {});
    dialog->TryQueuedActions();
}

void UserStreamHandler::BuyReward(StreamShopItemDef& item, Callback<void()> bought)
{
    if (std::exchange(buyingReward, true))
        return;
    // Nothing is booked beforehand, unlike votes and claims, so a refusal has nothing to undo. The
    // cost sent is the one at the time of the request.
    ServerRequests::Instance().StreamBuyVoteRewardReward(item.ID, double(item.GetCost().Amount),
        Bind(this, [this, bought, item = Ref<StreamShopItemDef>(&item)](const Json& answer) {
            buyingReward = false;
            if (!Accepted(answer))
                return;
            QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
            ParentUser().ReadActions(party, answer);
            ParentUser().LootHandler().ProcessChestLoot(
                party, SafeRead::ListObject(answer, "loot_details"_sym), false, LootSourceType::StreamShop, true, true);
            // Listeners and `bought` are called after the actions and loot have been processed.
            // After a refusal neither is called.
            ParentUser().EventDispatcher().FireStreamShopItemPurchased(*item);
            bought();
            RefreshData();
        }));
}

void UserStreamHandler::RefreshData()
{
    // At most one request is out. Three calls during it lead to just one more after its answer;
    // that one is needed because the running request may have left before the latest change.
    if (std::exchange(refreshing, true)) {
        refreshAgain = true;
        return;
    }
    ServerRequests::Instance().RefreshStreamData(Bind<&UserStreamHandler::Refreshed>(this));
}

void UserStreamHandler::Refreshed(const Json& answer)
{
    // An empty answer keeps the programme as it is and only leaves the flag set, so that the
    // dialog's next opening tries again.
    if (def && !answer.IsNothing()) {
        def->ReadData(answer["stream_vote_dialog_data"_sym]);
        ++readings;
        ListenToDay(); // of a new week
        // Fired after the new day is being watched, so listeners find the programme fully up to
        // date.
        ParentUser().EventDispatcher().FireStreamDataRefreshed();
    }
    RefreshDataOnDialogOpen = answer.IsNothing();
    // Must be cleared before the repeat below, which would otherwise only set refreshAgain again
    // and send nothing.
    refreshing = false;
    if (std::exchange(refreshAgain, false))
        RefreshData();
}

}
