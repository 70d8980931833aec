/*
 * Sends the requests for time gates, trials, seasons, challenge sets and event years. Each method
 * is a single chain that ends in Send. Calls that spend or claim something are marked Pays,
 * whereas several others end in a box, and no chain here uses both. Refreshes that may also run by
 * themselves take a byPlayer flag or are plainly Unasked. NotTwice marks some of the calls whose
 * repetition would change the account again.
 */
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Time gates, trials, seasons and events.
namespace game
{

using engine::RequestResponse;

// Runs in the background, and AlwaysCallsBack keeps the caller from waiting for an answer that
// failed.
void ServerRequests::GetTimeGateDetails(RequestResponse done)
{
    ServerCall("gettimegatedetails").Unasked().AlwaysCallsBack().Send(std::move(done));
}

void ServerRequests::CloseTimeGate(RequestResponse done)
{
    ServerCall("closetimegate")
        .NotTwice()
        .Waits("closing_time_gate"_sym, "Closing Time Gate!")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::ActivateTimeGatesEarly(RequestResponse done)
{
    ServerCall("createmanualtimegate").Waits("activating_gates"_sym, "Activating Gates!").Pays().Send(std::move(done));
}

// The hero ID travels as valdrun_id, the name the server command expects. NotTwice keeps one
// request from opening a gate, and paying for it, a second time.
void ServerRequests::OpenTimeGate(std::int32_t heroID, RequestResponse done)
{
    ServerCall("opentimegate")
        .With("valdrun_id", heroID)
        .NotTwice()
        .Waits("opening_time_gate"_sym, "Opening Time Gate!")
        .Pays()
        .Send(std::move(done));
}

// Serves both the player and the game itself: with byPlayer true the message and the box apply,
// with false the call counts as unasked. Either way the callback is run, so a caller may keep a
// refresh marked as pending until then.
void ServerRequests::TrialsRefreshData(RequestResponse done, bool byPlayer)
{
    ServerCall("trialsrefreshdata")
        .Waits("refreshing_trials_data"_sym, "Refreshing Trials data!")
        .EndsInBox()
        .UnaskedUnless(byPlayer)
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Takes no name and sends no parameters, so a new name can't be passed through here.
void ServerRequests::TrialsSetUsername(RequestResponse done)
{
    ServerCall("trialssetname")
        .Waits("setting_trials_name"_sym, "Setting Trials name!")
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::TrialsRefreshUsername(RequestResponse done)
{
    ServerCall("trialsrefreshname")
        .Waits("refreshing_trials_name"_sym, "Refreshing Trials name!")
        .EndsInBox()
        .Send(std::move(done));
}

// costChoice says which of the offered costs is used and price how much of it, so the two must be
// taken from the same offer; a price that belongs to another choice would not fit.
void ServerRequests::TrialsOpenCampaign(std::int32_t difficultyID, bool isPrivate, std::int32_t costChoice,
    double price, bool autoStart, RequestResponse done)
{
    ServerCall("trialsopencampaign")
        .With("difficulty_id", difficultyID)
        .WithName("private", isPrivate)
        .With("cost_choice", costChoice)
        .ForPrice(price)
        .WithName("auto_start", autoStart)
        .Waits("opening_trials_campaign"_sym, "Opening Trials campaign!")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::TrialsJoinCampaign(std::string_view joinKey, std::int32_t playerIndex, RequestResponse done)
{
    ServerCall("trialsjoincampaign")
        .With("join_key", joinKey)
        .With("player_index", playerIndex)
        .Waits("joining_trials_campaign"_sym, "Joining Trials campaign!")
        .EndsInBox()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// As when opening a campaign, costChoice and price belong together. roleID and heroID are
// neighbours of the same type, so take care with their order.
void ServerRequests::TrialsPickRoleHero(
    std::int32_t roleID, std::int32_t heroID, std::int32_t costChoice, double price, RequestResponse done)
{
    ServerCall("trialspickrolehero")
        .With("role_id", roleID)
        .With("hero_id", heroID)
        .With("cost_choice", costChoice)
        .ForPrice(price)
        .Waits("picking_trials_role"_sym, "Picking Trials role!")
        .Pays()
        .Send(std::move(done));
}

// The player is named only by an index, without a campaign ID or a user ID, so the index has to
// come from up-to-date campaign data.
void ServerRequests::TrialsKickPlayer(std::int32_t playerIndex, RequestResponse done)
{
    ServerCall("trialskickplayer")
        .With("player_index", playerIndex)
        .Waits("kicking_trials_player"_sym, "Kicking Trials player!")
        .EndsInBox()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Takes a count, so several uses of one buff can go in a single paid request instead of one
// request for each.
void ServerRequests::TrialsActivateBuff(std::int32_t buffID, std::int32_t count, RequestResponse done)
{
    ServerCall("trialsactivatebuff")
        .With("buff_id", buffID)
        .With("count", count)
        .Waits("activating_buff"_sym, "Activating buff!")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::TrialsStartCampaign(std::int32_t campaignID, RequestResponse done)
{
    ServerCall("trialsstartcampaign")
        .With("campaign_id", campaignID)
        .Waits("starting_trials_campaign"_sym, "Starting Trials campaign!")
        .EndsInBox()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Names the campaign explicitly, as TrialsStartCampaign does, while joining goes by a key and
// kicking by an index.
void ServerRequests::TrialsClaimRewards(std::int32_t campaignID, RequestResponse done)
{
    ServerCall("trialsclaimrewards")
        .With("campaign_id", campaignID)
        .Waits("claiming_rewards"_sym, "Claiming Rewards!")
        .Pays()
        .Send(std::move(done));
}

// The server spells it so.
void ServerRequests::TrialsSetLastSendingStoneSeen(std::int32_t id, RequestResponse done)
{
    ServerCall("trailssetlastsendingstoneseen").With("sending_stone_seen", id).Unasked().Send(std::move(done));
}

// The box is told to do Nothing afterwards, unlike the other boxes in this file, which use the
// default. A failed look at the season thus leaves the player where he is.
void ServerRequests::GetSeasonDetails(RequestResponse done, bool byPlayer)
{
    ServerCall("getseasondetails")
        .Waits("getting_season_details"_sym, "Getting Season details!")
        .EndsInBox(ServerCall::AfterBox::Nothing)
        .UnaskedUnless(byPlayer)
        .Send(std::move(done));
}

void ServerRequests::PurchaseSeasonReward(std::int32_t id, RequestResponse done)
{
    ServerCall("purchaseseasonreward")
        .With("reward_id", id)
        .Waits("purchasing_reward"_sym, "Purchasing reward!")
        .Pays()
        .Send(std::move(done));
}

// Uses the same command as PurchaseSeasonReward but sends a list under reward_ids: 4 and 7 go as
// [4,7] in one purchase. A single ID still goes as a list here, and an empty span is not caught,
// so callers should check for it.
void ServerRequests::PurchaseSeasonRewards(std::span<const std::int32_t> ids, RequestResponse done)
{
    ServerCall("purchaseseasonreward")
        .With("reward_ids", ListOf(ids))
        .Waits("purchasing_reward"_sym, "Purchasing reward!")
        .Pays()
        .Send(std::move(done));
}

// The season is sent along with the count, which ties the tokens to that season even if another
// has begun meanwhile.
void ServerRequests::RedeemBonusSeasonTokens(std::int32_t seasonID, std::int32_t count, RequestResponse done)
{
    ServerCall("redeembonusseasontokens")
        .With("season_id", seasonID)
        .With("token_count", count)
        .Waits("redeeming_tokens"_sym, "Redeeming tokens!")
        .Pays()
        .Send(std::move(done));
}

// Only the slot is sent, not the quest in it. A repeat would replace the fresh quest as well,
// which is why NotTwice is set.
void ServerRequests::ReplaceSeasonDaily(std::int32_t slotID, RequestResponse done)
{
    ServerCall("replaceseasondaily")
        .With("slot_id", slotID)
        .Waits("replacing_daily_quest"_sym, "Replacing Daily Quest!")
        .NotTwice()
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::GetChallengeSetDetails(RequestResponse done)
{
    ServerCall("getchallengesetdetails")
        .Unasked() // a timer does
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// One year of one event is unlocked at a time, so both values are needed. NotTwice stands after
// Pays here and before it elsewhere; what counts is that both precede Send.
void ServerRequests::UnlockEventYear(std::int32_t eventID, std::int32_t year, RequestResponse done)
{
    ServerCall("unlockeventyear")
        .With("event_id", eventID)
        .With("year", year)
        .Waits("unlocking_event_year"_sym, "Unlocking Event Year!")
        .Pays()
        .NotTwice()
        .Send(std::move(done));
}

}
