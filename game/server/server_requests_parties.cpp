/*
 * Sends the requests that start and reset adventures, name parties, report offline progress and
 * keep saved formations. A party is named by its id in the field game_instance_id, while saved
 * formations are tied to a campaign. Optional values are left out of a request instead of being
 * sent as a placeholder, which is why some methods hold the ServerCall in a variable and add
 * fields under a condition. Starting an objective and resetting are marked with UntilAnswered and
 * FailsWhenDenied, since they change what the party is doing. Send comes last and is handed the
 * callback.
 */
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Parties and their adventures.
namespace game
{

using engine::RequestResponse;

void ServerRequests::GetCampaignDetails(
    std::int32_t partyID, RequestResponse done, std::int32_t campaignID, bool byPlayer)
{
    ServerCall call("getcampaigndetails");
    call.With("game_instance_id", partyID);
    // Zero or a negative id means no particular campaign, so the field is left out. An id of 3 is
    // sent as it is.
    if (campaignID > 0)
        call.With("campaign_id", campaignID);
    call.Waits("getting_campaign_progress"_sym, "Getting Campaign Progress")
        .EndsInBox()
        .UnaskedUnless(byPlayer)
        .Send(std::move(done));
}

// Starts an objective with a patron and tier, which are sent even when they are 0. The other
// overload is chosen when the callback comes fourth, after three numbers, so the place of the
// callback decides which request is sent.
void ServerRequests::SetCurrentObjective(std::int32_t partyID, std::int32_t adventureID, std::int32_t patronID,
    std::int32_t patronTier, RequestResponse done)
{
    ServerCall("setcurrentobjective")
        .With("game_instance_id", partyID)
        .With("adventure_id", adventureID)
        .With("patron_id", patronID)
        .With("patron_tier", patronTier)
        .Waits("server_request_waiting_message_starting_objective"_sym, "Starting Objective...")
        .UntilAnswered()
        .FailsWhenDenied()
        .Send(std::move(done));
}

// Starts an objective through a time gate. The patron isn't part of the main fields here: it is
// given only as the one to use after the gate.
void ServerRequests::SetCurrentObjective(std::int32_t partyID, std::int32_t adventureID, std::int32_t timeGateObjective,
    RequestResponse done, std::optional<std::int32_t> patronAfterwards)
{
    ServerCall call("setcurrentobjective");
    call.With("game_instance_id", partyID)
        .With("adventure_id", adventureID)
        .With("time_gate_objective", timeGateObjective);
    // Tests whether a value was given, not whether it is different from 0: a patron of 0 is still
    // sent, while an empty optional leaves the field out.
    if (patronAfterwards)
        call.With("patron_after_gate", *patronAfterwards);
    call.Waits("server_request_waiting_message_starting_objective"_sym, "Starting Objective...")
        .UntilAnswered()
        .FailsWhenDenied()
        .Send(std::move(done));
}

// Four flags follow one another and would compile in any order, so check them against the
// declaration. The first two are sent through With and the last two through WithBit; keep that
// split, since it is part of how the fields are written. AlwaysCallsBack lets the caller finish
// its side of the reset in done.
void ServerRequests::SoftReset(std::int32_t partyID, std::int32_t resetNumber, RequestResponse done, bool abandon,
    bool bonusAdWatched, bool manualReset, bool bgReset)
{
    ServerCall("softreset")
        .With("include_free_play_objectives", true)
        .With("abandon_objective", abandon)
        .With("ad_buff_enabled", bonusAdWatched)
        .With("reset_number", resetNumber)
        .With("game_instance_id", partyID)
        .WithBit("manual_reset", manualReset)
        .WithBit("bg_reset", bgReset)
        .Waits("server_request_waiting_message_resetting_softly"_sym, "Resetting Softly...", 1.5f)
        .UntilAnswered()
        .AlwaysCallsBack()
        .FailsWhenDenied()
        .Send(std::move(done));
}

void ServerRequests::SetResetDetailsSeen(RequestResponse done)
{
    ServerCall("seenresetdetails").Unasked().Send(std::move(done));
}

void ServerRequests::SaveInstanceName(std::int32_t partyID, std::string_view name, RequestResponse done)
{
    ServerCall("saveinstancename")
        .With("game_instance_id", partyID)
        .With("name", name)
        .Waits("saving_instance_name"_sym, "Saving Instance Name")
        .EndsInBox()
        .FailsWhenDenied()
        .Send(std::move(done));
}

// Asks without a waiting message, so the player isn't held up. SetSeenOfflineProgress later
// reports what was seen, with the same party id.
void ServerRequests::GetUnseenOfflineProgress(std::int32_t partyID, RequestResponse done)
{
    ServerCall("getunseenofflineprogress").With("game_instance_id", partyID).Unasked().Send(std::move(done));
}

// Progress and event tokens have separate ids, and both are sent in one request.
void ServerRequests::SetSeenOfflineProgress(
    std::int32_t partyID, std::int32_t progressID, std::int32_t eventTokensID, RequestResponse done)
{
    ServerCall("setseenofflineprogress")
        .With("game_instance_id", partyID)
        .With("offline_progress_id", progressID)
        .With("offline_event_tokens_id", eventTokensID)
        .Unasked()
        .Send(std::move(done));
}

void ServerRequests::ReportOfflineSkipAfterClose(RequestResponse done)
{
    ServerCall("reportofflineskipafterclose").Unasked().Send(std::move(done));
}

void ServerRequests::GetAllSaveFormations(RequestResponse done, bool byPlayer)
{
    ServerCall("getallformationsaves")
        .Waits("fetching_all_saved_formations"_sym, "Fetching all saved formations")
        .EndsInBox()
        .UnaskedUnless(byPlayer)
        .Send(std::move(done));
}

// The save's own id is used only when overwriting. Otherwise it is ignored, even if the definition
// holds one, so a copy of an existing save can be stored without naming the original.
void ServerRequests::SaveFormation(RequestResponse done, const FormationSaveV2Def& save, bool overwrite)
{
    ServerCall call("SaveFormation");
    if (overwrite)
        call.With("formation_save_id", save.SaveID);
    // The formation goes as a list, where the position carries the meaning, while familiars,
    // specializations and feats go as dictionaries with their keys. The whole save is sent each
    // time, not only what changed.
    call.With("campaign_id", save.CampaignID)
        .With("name", save.Name)
        .With("favorite", save.Favorite)
        .With("formation", ListOf(save.Formation))
        .With("familiars", DictionaryOf(save.Familiars))
        .With("specializations", DictionaryOf(save.Specializations))
        .With("feats", DictionaryOf(save.Feats))
        .Waits("saving_a_formation"_sym, "Saving a formation")
        .EndsInBox()
        .Send(std::move(done));
}

// The callback comes before the id here, as in SaveFormation. The id is the same one that
// SaveFormation sends when overwriting.
void ServerRequests::DeleteFormation(RequestResponse done, std::int32_t saveID)
{
    ServerCall("DeleteFormationSave")
        .With("formation_save_id", saveID)
        .Waits("deleting_a_formation"_sym, "Deleting a formation")
        .EndsInBox()
        .FailsWhenDenied()
        .Send(std::move(done));
}

}
