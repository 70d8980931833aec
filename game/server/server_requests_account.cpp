#include "base/codec.h"
#include "game/app/game_settings.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Log-in and account.
namespace game
{

using engine::RequestResponse;

void ServerRequests::GetUserDetailsFromPlatformIDCall(RequestResponse done)
{
    const GameSettings& settings = GameSettings::Instance();
    ServerCall("getuserdetailsfromplatformid")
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
        .EndsInBox(ServerCall::Box::Fixed)
        .Send(std::move(done));
}

void ServerRequests::GetUserDetailsCall(RequestResponse done, std::int64_t instanceKey)
{
    ServerCall call("getuserdetails");
    if (GameSettings::Instance().ChallengeSetsNoDeltas)
        call.WithBit("challenge_sets_no_deltas", true);
    call.With("instance_key", instanceKey)
        .With("include_free_play_objectives", true)
        .Waits("server_request_waiting_message_loading_user"_sym, "Loading User...", 1.5f)
        .EndsInBox(ServerCall::Box::Fixed)
        .Send(std::move(done));
}

void ServerRequests::GetUserGameInstanceDetailsCall(RequestResponse done, std::int32_t partyID)
{
    ServerCall call("getusergameinstance");
    call.With("game_instance_id", partyID).With("include_free_play_objectives", true);
    if (GameSettings::Instance().ChallengeSetsNoDeltas)
        call.WithBit("challenge_sets_no_deltas", true);
    call.Waits("server_request_waiting_message_loading_user"_sym, "Loading User...", 1.5f)
        .EndsInBox(ServerCall::Box::Fixed)
        .Send(std::move(done));
}

void ServerRequests::SaveUserDetailsCall(
    std::string_view json, std::string_view checksum, RequestResponse done, bool showBlocker)
{
    ServerCall call("saveuserdetails");
    call.AsForm()
        .With("details_compressed", base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(json), 9))))
        .With("checksum", checksum)
        .AlwaysCallsBack();
    if (showBlocker)
        call.Waits("saving_exclamation"_sym, "Saving!", 0);
    call.Send(std::move(done));
}

}
