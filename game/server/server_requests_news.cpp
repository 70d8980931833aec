/*
 * Sends the requests for the journal, collections, dialogs, newsletter, referrals, streams and
 * videos. A method picks its fields, then says how the call should look to the player: the ones
 * marked Unasked carry no waiting message, while the others name one. Claims of single rewards are
 * also marked with Pays, and several lookups end in a box. Everything leaves through Send with the
 * callback moved in, and no state is shared between the methods.
 */
#include "engine/foundation/engine_settings.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// News, journal, streams and friends.
namespace game
{

using engine::RequestResponse;

// An empty list of types means no filter: the field is left out, not sent empty. The page is sent
// as given, without a range check or a shift. When blocking is false the call is treated as
// unasked, so the history can be fetched without holding up the player.
void ServerRequests::GetPlayHistory(
    std::int32_t page, RequestResponse done, std::span<const std::int32_t> types, bool blocking)
{
    ServerCall call("getPlayHistory");
    call.With("page", page);
    if (!types.empty())
        call.With("types", ListOf(types));
    call.Waits("server_request_waiting_message_getting_play_history"_sym, "Getting Play History...")
        .UnaskedUnless(blocking)
        .Send(std::move(done));
}

void ServerRequests::GetUserCompletionData(std::int32_t detailLevel, RequestResponse done)
{
    ServerCall("getcompletiondata")
        .With("level", detailLevel)
        .Waits("sending_collection_request"_sym, "Requesting Collection data...")
        .EndsInBox()
        .Send(std::move(done));
}

// Claims a single quest by its id and is guarded by NotTwice, with a message and Pays.
// ClaimAllCollectionQuestRewards has none of these and runs unasked.
void ServerRequests::ClaimGuideQuest(std::int32_t id, RequestResponse done)
{
    ServerCall("claimcollectionquestrewards")
        .With("collection_quest_id", id)
        .NotTwice()
        .Waits("sending_gq_claim_request"_sym, "Claiming reward...")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::ClaimAllCollectionQuestRewards(RequestResponse done)
{
    ServerCall("claimallcollectionquestrewards").Unasked().Send(std::move(done));
}

// Only the ID of the adventure is read, before Send, so the reference needn't outlive this method.
// WaitsWith takes the text itself, where Waits takes a key and a text.
void ServerRequests::GetAdditionalCinematics(const AdventureDef& adventure, RequestResponse done)
{
    ServerCall("getadditionalcinematicdef")
        .With("adventure_id", adventure.ID)
        .WaitsWith("Requesting Adventure Cinematic data...")
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::GetDynamicDialog(std::string_view name, RequestResponse done)
{
    // The dialog is asked for by name, and ui_type tells the server which of two layouts to
    // describe: "gamepad" on a console, "standard" elsewhere. The choice is made anew at each
    // call.
    ServerCall("getdynamicdialog")
        .With("dialog", name)
        .With("ui_type", engine::IsConsole() ? "gamepad" : "standard")
        .Waits("loading_dialog_details"_sym, "Loading Dialog Details!")
        .NotTwice() // or a double click would open two
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::SetLastChangelogSeen(std::int32_t id, RequestResponse done)
{
    // Records the given id as it is; nothing here compares it with an earlier one, so the caller
    // decides which entry counts as the last.
    ServerCall("setlastchangelogseen").With("changelog_id", id).Unasked().Send(std::move(done));
}

void ServerRequests::SubmitNewsletterEmail(std::string_view email, RequestResponse done)
{
    ServerCall("submitnewsletteremail")
        .With("email", email)
        .WithBit("is_mobile", true)
        .Waits("server_request_waiting_message_submitting_details"_sym, "Submitting Details...")
        .Send(std::move(done));
}

// Sends no address, so the request itself carries nothing that names the subscription.
void ServerRequests::UnsubscribeNewsletterEmail(RequestResponse done)
{
    ServerCall("unsubscribenewsletteremail")
        .Waits("server_request_waiting_message_submitting_details"_sym, "Submitting Details...")
        .Send(std::move(done));
}

// A plain notice that the dialog was shown. RateUsDialogShown works the same way, with its own
// call name.
void ServerRequests::NewsletterDialogShown(RequestResponse done)
{
    ServerCall("newsletterdialogshown").Unasked().Send(std::move(done));
}

void ServerRequests::RateUsDialogShown(RequestResponse done)
{
    ServerCall("seenratingsdialog").Unasked().Send(std::move(done));
}

void ServerRequests::GetReferralStatus(RequestResponse done)
{
    ServerCall("getreferralstatus").Unasked().Send(std::move(done));
}

// One call carries one address and one name, so inviting several people takes several calls.
// NotTwice is set because a repeated press would otherwise ask for the same invitation again.
void ServerRequests::SendReferral(
    std::int32_t rewardID, std::string_view email, std::string_view name, RequestResponse done)
{
    ServerCall("sendreferralemails")
        .With("referral_reward_id", rewardID)
        .With("email", email)
        .With("name", name)
        .NotTwice()
        .Waits("server_request_waiting_message_submitting_details"_sym, "Submitting Details...")
        .EndsInBox()
        .Send(std::move(done));
}

// A reward is named by two numbers together: the referral and the position of the reward within
// it. Both are plain integers, so their order matters at the call site.
void ServerRequests::ClaimReferralRewards(std::int32_t referralID, std::int32_t rewardIndex, RequestResponse done)
{
    ServerCall("claimreferralrewards")
        .With("user_referral_id", referralID)
        .With("reward_index", rewardIndex)
        .NotTwice()
        .Waits("sending_gq_claim_request"_sym, "Claiming reward...")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::ClaimTwitchBenefits(RequestResponse done)
{
    ServerCall("claimtwitchbenefits")
        .NotTwice()
        .Waits("claiming_stream_reward"_sym, "Claiming Stream Reward!")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::GetTwitchDetails(RequestResponse done)
{
    ServerCall("gettwitchdetails")
        .Waits("get_twitch_details"_sym, "Get Twitch Details!")
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::UnlinkTwitchAccount(RequestResponse done)
{
    ServerCall("unlinktwitch")
        .Waits("unlink_twitch_account"_sym, "Unlink Twitch Account!")
        .EndsInBox()
        .Send(std::move(done));
}

// The wanted state is sent, not a request to flip the current one, so the caller must know which
// state it wants.
void ServerRequests::ToggleDropsStream(bool on, RequestResponse done)
{
    ServerCall("toggledropsstream")
        .WithBit("stream_on", on)
        .WaitsWith("Turning on drops stream", 1.5f)
        .Send(std::move(done));
}

// AlwaysCallsBack is added here, unlike in GetTwitchDetails, so a caller can rely on done to
// finish its refresh.
void ServerRequests::RefreshStreamData(RequestResponse done)
{
    ServerCall("getstreamweekvotedetails")
        .Waits("refreshing_stream_data"_sym, "Refreshing Stream Data!")
        .EndsInBox()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Week, day and vote index are all of the same type, so a mix-up compiles without a warning; keep
// the order of the declaration.
void ServerRequests::CastStreamVote(std::int32_t week, std::int32_t day, std::int32_t voteIndex, RequestResponse done)
{
    ServerCall("caststreamvote")
        .With("week", week)
        .With("day", day)
        .With("vote_index", voteIndex)
        .Waits("sending_vote"_sym, "Sending Vote!")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// Needs only the week and day, not the option that was voted for in CastStreamVote.
void ServerRequests::StreamClaimReward(std::int32_t week, std::int32_t day, RequestResponse done)
{
    ServerCall("claimstreamvotereward")
        .With("week", week)
        .With("day", day)
        .Waits("claiming_stream_reward"_sym, "Claiming Stream Reward!")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// The only stream call with a price. The caller supplies it, and it goes to ForPrice unchanged.
void ServerRequests::StreamBuyVoteRewardReward(std::int32_t shopItemID, double price, RequestResponse done)
{
    ServerCall("buystreamvotereward")
        .With("stream_shop_item_id", shopItemID)
        .ForPrice(price)
        .Waits("claiming_stream_reward"_sym, "Claiming Stream Reward!")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// The address of the page is sent as it is, and the server is asked for the video behind it.
// NotTwice keeps a second click from starting another lookup while this one runs.
void ServerRequests::GetVideo(std::string_view pageURL, RequestResponse done)
{
    ServerCall("getvideourl")
        .With("url", pageURL)
        .Waits("getting_video"_sym, "Getting Video!")
        .NotTwice()
        .EndsInBox()
        .RefusedQuietly() // its page opens instead
        .Send(std::move(done));
}

}
