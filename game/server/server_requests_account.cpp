/*
 * Builds the requests that log a player in, load and save the account, and link or transfer it.
 * Each method names a server command, chains parameters and handling options onto a ServerCall,
 * and ends by moving the caller's callback into Send, so options have to be set before that.
 * Identity values come from GameSettings. Loading and saving are tied together by the SessionEnds
 * flag in RequestRecords: GetUserDetailsCall clears it, and SaveUserDetailsCall reads it to decide
 * whether a save is the last chance.
 */
#include "engine/network/request_records.h"
#include "game/app/game_settings.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"

// Log-in and account.
namespace game
{

using engine::RequestResponse;

void ServerRequests::GetUserDetailsFromPlatformIDCall(RequestResponse done)
{
    // The token, the platform and the local user are read from the settings at the moment of the
    // call, so they have to be filled in before it.
    const GameSettings& settings = GameSettings::Instance();
    ServerCall("getuserdetailsfromplatformid")
        .With("server_token", settings.ServerToken)
        .With("platform_user_id", settings.PlatformID)
        .With("platform_id", settings.Platform)
        .With("social_local_user_id", settings.SocialLocalUserId)
        .With("social_local_user_name", settings.SocialLocalUserName)
        .Waits("server_request_waiting_message_getting_user"_sym, "Getting User", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::InitializeMobileSessionCall(RequestResponse done)
{
    ServerCall("initializemobilesession")
        .With("auth_ticket", "")
        .Waits("server_request_waiting_message_starting_session"_sym, "Starting Session", 1.5f)
        .UntilAnswered()
        .RefusedQuietly()
        .Send(std::move(done));
}

// Besides asking for the user, this changes shared state before anything is sent: nextSession, the
// SessionEnds flag and the account mark in ServerCall. Calling it is therefore more than a
// harmless re-read.
void ServerRequests::GetUserDetailsCall(RequestResponse done, std::int64_t instanceKey)
{
    ServerCall call("getuserdetails");
    // When the setting is off the parameter is left out altogether rather than sent as false.
    // GetUserGameInstanceDetailsCall does the same, so both loads should change together.
    if (GameSettings::Instance().ChallengeSetsNoDeltas)
        call.WithBit("challenge_sets_no_deltas", true);
    // Holds only the address of the latest load; a second call overwrites it. The request has to
    // outlive the local call object for this pointer to be of use.
    nextSession = &call.Request();
    // From here on a save with a blocker no longer counts as the last chance, until something sets
    // the flag again.
    engine::RequestRecords::Instance().SessionEnds = false;
    ServerCall::AccountIsRead();
    call.With("instance_key", instanceKey)
        .With("include_free_play_objectives", true)
        .Waits("server_request_waiting_message_loading_user"_sym, "Loading User...", 1.5f)
        .UntilAnswered()
        .RefusedQuietly()
        .Send(std::move(done));
}

// Loads one party in one of two ways. If the active party is 2, asking for 2 shows the loading
// message and ends in a box on failure, while asking for 3 runs in the background and answers a
// timeout by calling done with an empty response. Callbacks have to cope with that empty response.
void ServerRequests::GetUserGameInstanceDetailsCall(RequestResponse done, std::int32_t partyID)
{
    ServerCall call("getusergameinstance");
    call.With("game_instance_id", partyID).With("include_free_play_objectives", true);
    if (GameSettings::Instance().ChallengeSetsNoDeltas)
        call.WithBit("challenge_sets_no_deltas", true);
    // Compared at the time of the call; a later change of the active party does not alter how this
    // request behaves.
    if (partyID == UserData::Instance().ActiveUserGameInstance)
        call.Waits("server_request_waiting_message_loading_user"_sym, "Loading User...", 1.5f).EndsInBox();
    else // in the background: a line that is silent must not stop the player
        call.Unasked().Request().SpecialTimeoutCallback = Bind(this, [done] { done({}); });
    // The move has to come last: the timeout callback above captures its own copy of done, and
    // moving it earlier could leave that copy with nothing to call.
    call.RefusedQuietly().Send(std::move(done));
}

// Sends the save packed, together with a checksum that the caller supplies and that is not worked
// out here. The returned reference lets the caller follow the request, but it is handed over only
// after Send.
engine::JSONRequestBase& ServerRequests::SaveUserDetailsCall(
    std::string_view json, std::string_view checksum, RequestResponse done, bool showBlocker)
{
    ServerCall call("saveuserdetails");
    call.AsForm().With("details_compressed", Packed(json)).With("checksum", checksum).AlwaysCallsBack();
    // Both conditions are needed: a background save is not a last chance even while the session
    // ends, nor is a blocking save in the middle of a session.
    call.Request().IsLastChance = showBlocker && engine::RequestRecords::Instance().SessionEnds;
    if (UserData::Instance().SaveHandler().SendsLast()) // after a sleep the network may take its time
        call.UntilAnswered();
    if (showBlocker)
        call.Waits("saving_exclamation"_sym, "Saving!", 0);
    else
        call.Unasked();
    call.Send(std::move(done));
    // Refers to the request and not to the local call, which is gone once this returns.
    return call.Request();
}

void ServerRequests::AuthenticateSteamUser(
    std::string_view steamID, std::string_view name, std::string_view ticket, RequestResponse done)
{
    ServerCall("authenticatesteamuser")
        .With("steam_user_id", steamID)
        .With("steam_name", name)
        .With("auth_ticket", ticket)
        .Send(std::move(done));
}

// Bools leave this file by three routes, With, WithBit and WithName. Keep the one a command
// already uses, since the server has to read the value in that form.
void ServerRequests::AuthenticateSwitchUser(std::string_view token, RequestResponse done, bool createNew)
{
    ServerCall("authenticateswitchuser")
        .With("token", token)
        .WithName("create_new", createNew)
        .Waits("server_request_waiting_message_getting_user"_sym, "Getting User", 1.5f)
        .Send(std::move(done));
}

// An Anonymous call, so it can be made before an account is known; the server token is added by
// hand as one more parameter.
void ServerRequests::LoginBrwGames(std::string_view email, std::string_view password, RequestResponse done)
{
    ServerCall("loginbrwgamesuser", ServerCall::From::Anonymous)
        .AsForm() // keeps the password out of logged addresses
        .AlwaysCallsBack()
        .With("email", email)
        .With("password", password)
        .With("server_token", GameSettings::Instance().ServerToken)
        .Waits("brw_login"_sym, "Logging In!", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::GetBrwClientDetails(RequestResponse done)
{
    ServerCall("getbrwclientdetails", ServerCall::From::Anonymous)
        .AlwaysCallsBack()
        .Waits("brw_client"_sym, "Getting Client Details", 1.5f)
        .Send(std::move(done));
}

// Shares its waiting message with GetBrwClientDetails but, unlike it, does not ask for
// AlwaysCallsBack, so callers should not count on the same handling.
void ServerRequests::GetBrwUserDetails(RequestResponse done)
{
    ServerCall("getbrwuserdetails", ServerCall::From::Anonymous)
        .Waits("brw_client"_sym, "Getting Client Details", 1.5f)
        .Send(std::move(done));
}

// First step of linking: the code obtained here is what ValidateLinkCode and LinkAccount send as
// link_code. The flag tells the server whether it may create a code when there is none.
void ServerRequests::GetLinkCode(bool createIfNotFound, RequestResponse done)
{
    ServerCall("getlinkcode")
        .WithBit("create_if_not_found", createIfNotFound)
        .Waits("server_request_waiting_message_getting_code"_sym, "Getting Code...")
        .Send(std::move(done));
}

void ServerRequests::ValidateLinkCode(std::string_view code, RequestResponse done)
{
    ServerCall("validatelinkcode")
        .With("link_code", code)
        .Waits("server_request_waiting_message_validating_code"_sym, "Validating Code...")
        .Send(std::move(done));
}

void ServerRequests::LinkAccount(std::string_view code, RequestResponse done)
{
    ServerCall("linkaccount")
        .With("link_code", code)
        .Waits("server_request_waiting_message_linking"_sym, "Linking...")
        .Send(std::move(done));
}

void ServerRequests::ResetExternalIDLookup(RequestResponse done)
{
    ServerCall("resetexternalidlookup")
        .Waits("server_request_waiting_message_unlinking_account"_sym, "Unlinking Account!!!!...")
        .Send(std::move(done));
}

// Marked NotTwice because a transfer changes the account, and repeating one that had already gone
// through would not be the same request again.
void ServerRequests::AccountTransferIn(std::string_view code, RequestResponse done)
{
    ServerCall("accounttransferin")
        .With("transfer_code", code)
        .NotTwice()
        .Waits("transferring_account"_sym, "Transferring the account...")
        .EndsInBox()
        .Send(std::move(done));
}

// A refusal is sent as well, with accepted false, so the method is not just for the player who
// agrees.
void ServerRequests::SubmitTermsOfServiceAccept(bool accepted, RequestResponse done)
{
    ServerCall("termsofserviceaccept")
        .With("accepted", accepted)
        .Waits("submitting_acceptance"_sym, "Submitting Acceptance...")
        .Send(std::move(done));
}

}
