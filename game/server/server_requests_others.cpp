/*
 * Sends an assortment of requests for linking accounts, missions, quests, talents, chests and
 * analytics. The methods chain their fields onto a ServerCall and finish with Send, as elsewhere,
 * but some prepare a value first: a checksum from GameSettings, an MD5 hash, a prefixed token or a
 * packed text. Several reach the same server calls as methods for heroes and patrons do, with
 * different fields. AuthenticateSonyUser can also change the server that is asked, and
 * ReportAnalytics takes no callback at all.
 */
#include "base/codec.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"

// Calls that the server supports and the game doesn't make at present.
namespace game
{

using engine::RequestResponse;

void ServerRequests::GetKartridgeUserDetailsCall(
    std::string_view platformUserID, std::string_view name, RequestResponse done)
{
    // The platform is an enum value, so it is cast to a 32-bit integer to be sent as a number. The
    // platform's own user id stays a text.
    ServerCall("getkartridgeuserdetails")
        .With("platform_user_id", platformUserID)
        .With("platform_id", std::int32_t(GamePlatform::KARTRIDGE))
        .With("platform_username", name)
        .Waits("server_request_waiting_message_getting_user"_sym, "Getting User", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::UnlinkPS4User(RequestResponse done)
{
    ServerCall("unlinkps4user")
        .Waits("server_request_waiting_message_getting_user"_sym, "Getting User", 1.5f)
        .Send(std::move(done));
}

// The token isn't sent bare: the text "orderBy" is put in front of it, so a token "abc" goes out
// as "orderByabc". Callers pass the plain token, or the prefix would appear twice.
void ServerRequests::GetKongDetails(std::int64_t kongUserID, std::string_view kongAuthToken, RequestResponse done)
{
    ServerCall("getkongdetails")
        .With("kong_user_id", kongUserID)
        .With("kong_auth_token", base::Concat("orderBy", kongAuthToken))
        .Waits("server_request_waiting_message_getting_kong_info"_sym, "Getting Kong Info", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::GetKongAccountForMobile(
    std::int64_t kongUserID, std::string_view gameAuthToken, RequestResponse done)
{
    ServerCall("getkongaccountformobile")
        .With("kong_id", kongUserID)
        .With("game_auth_token", gameAuthToken)
        .Waits("server_request_waiting_message_checking_account"_sym, "Checking Account...")
        .Send(std::move(done));
}

// Names both accounts in one request: the game's by user id and hash, the other by its id and
// token. The bit at the end gives the direction of the link, so one method serves both directions.
void ServerRequests::LinkKongAccountForMobile(std::int32_t userID, std::string_view hash, std::int64_t kongUserID,
    std::string_view gameAuthToken, bool linkingMobileToKong, RequestResponse done)
{
    ServerCall("linkkongaccountformobile")
        .With("user_id", userID)
        .With("hash", hash)
        .With("kong_id", kongUserID)
        .With("game_auth_token", gameAuthToken)
        .WithBit("linking_mobile_to_kong", linkingMobileToKong)
        .Waits("server_request_waiting_message_linking_account"_sym, "Linking Account...")
        .Send(std::move(done));
}

// The level is sent as area_id and also goes into the checksum. Change the two together: a
// checksum made from another level would no longer match the area in the request.
void ServerRequests::CheckBossCompleteChest(std::int32_t level, RequestResponse done)
{
    ServerCall("addnormalchest")
        .With("area_id", level)
        .With("checksum", GameSettings::Instance().BossChestChecksum(level))
        .Waits("server_request_waiting_message_searching_for_loot"_sym, "Searching For Loot...", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::ClaimCompensationChests(RequestResponse done)
{
    ServerCall("claimcompensationchests")
        .Waits("server_request_waiting_message_getting_chests"_sym, "Getting Chests...")
        .Send(std::move(done));
}

// Uses the same server call as PurchaseResetUpgrades, but with the single field reset_upgrade_id
// in place of the two lists. It sends no number and sets no price.
void ServerRequests::PurchaseResetUpgrade(std::int32_t id, RequestResponse done)
{
    ServerCall("purchaseresetupgrade")
        .With("reset_upgrade_id", id)
        .Waits("purchasing_upgrade"_sym, "Purchasing upgrade...")
        .Send(std::move(done));
}

// Reads only the ID of the definition, then sends the same call and field as the overload that
// takes a number. The two differ in the waiting message, and this one adds 1.5 to it.
void ServerRequests::ResetResetUpgrade(const ResetCurrencyDef& currency, RequestResponse done)
{
    ServerCall("resetresetupgrades")
        .With("reset_currency_id", currency.ID)
        .Waits("server_request_waiting_message_starting_session"_sym, "Starting Session", 1.5f)
        .Pays()
        .Send(std::move(done));
}

// The counterpart of PurchasePatronPerks for one perk: the field is patron_perk_id, with no list
// of numbers and no price.
void ServerRequests::PurchasePatronPerk(std::int32_t id, RequestResponse done)
{
    ServerCall("purchasepatronperk")
        .With("patron_perk_id", id)
        .Waits("purchasing_patron_perk"_sym, "Purchasing patron perk...")
        .Send(std::move(done));
}

void ServerRequests::SetLastNewsSeen(std::int32_t id, RequestResponse done)
{
    ServerCall("setlastnewsseen")
        .With("news_id", id)
        .Waits("server_request_waiting_message_hiding_news"_sym, "Checking Latest News", 1.5f)
        .Send(std::move(done));
}

// The user isn't a parameter: the id is read from GameSettings at the time of the call, so it must
// be set there beforehand.
void ServerRequests::TriggerChatAnnouncement(std::int32_t id, RequestResponse done)
{
    ServerCall("triggerchatannouncement")
        .With("unlinked_user_id", GameSettings::Instance().UnlinkedUserID)
        .With("announcement_id", id)
        .Waits("server_request_waiting_message_triggering_chat_announcement"_sym, "Triggering Chat Announcement...")
        .Send(std::move(done));
}

void ServerRequests::GetNewDailyQuests(RequestResponse done)
{
    ServerCall("getnewdailyquests")
        .Waits("server_request_waiting_message_getting_new_daily_quests"_sym, "Getting New Daily Quests...")
        .Send(std::move(done));
}

// Callers pass the plain text of the checksum. It is hashed with MD5 here, over the bytes of the
// text, and only the hash is sent; a caller that hashed it first would have it hashed twice.
void ServerRequests::CompleteDailyQuests(std::int32_t id, std::string_view checksum, RequestResponse done)
{
    ServerCall("completedailyquest")
        .With("quest_id", id)
        .With("checksum", base::Md5(base::AsBytes(checksum)))
        .Waits("server_request_waiting_message_completing_quest"_sym, "Completing Quest! Getting Rubies!")
        .Send(std::move(done));
}

// The hero ids go out as a list under the field name "ostvars", which is the name the request uses
// and must not be renamed along with the parameter.
void ServerRequests::StartMission(std::int32_t id, std::span<const std::int32_t> heroIDs, RequestResponse done)
{
    ServerCall("startmission")
        .With("mission_id", id)
        .With("ostvars", ListOf(heroIDs))
        .Waits("server_request_waiting_message_generic"_sym, "Waiting for server...")
        .Send(std::move(done));
}

// Only the mission's id is sent; the heroes given to StartMission aren't repeated.
void ServerRequests::CompleteMission(std::int32_t id, RequestResponse done)
{
    ServerCall("completemission")
        .With("mission_id", id)
        .Waits("server_request_waiting_message_generic"_sym, "Waiting for server...")
        .Send(std::move(done));
}

void ServerRequests::GetMissionsUpdate(RequestResponse done)
{
    ServerCall("getmissionsupdate")
        .Waits("server_request_waiting_message_generic"_sym, "Waiting for server...")
        .Send(std::move(done));
}

void ServerRequests::BuyTalentLevel(std::int32_t id, std::int32_t level, RequestResponse done)
{
    ServerCall("buyTalentLevel")
        .With("talent_id", id)
        .With("level", level)
        .Waits("server_request_waiting_message_upgrading"_sym, "Upgrading...")
        .Send(std::move(done));
}

void ServerRequests::RespecTalents(RequestResponse done)
{
    ServerCall("respectalents")
        .Waits("server_request_waiting_message_respecing"_sym, "Respecing...")
        .Send(std::move(done));
}

// Shares the call "admincheats" with AdminAddIdols. The field admin_action selects what is done,
// here "give_chests", so a further action needs only a new value and message.
void ServerRequests::AdminAddChests(RequestResponse done)
{
    ServerCall("admincheats")
        .With("admin_action", "give_chests")
        .Waits("server_request_waiting_message_adding_chests"_sym, "Adding Chests!!!!...")
        .Send(std::move(done));
}

void ServerRequests::AdminAddIdols(RequestResponse done)
{
    ServerCall("admincheats")
        .With("admin_action", "give_idols")
        .Waits("server_request_waiting_message_adding_idols"_sym, "Adding Idols!!!!...")
        .Send(std::move(done));
}

// The call is kept in a variable because the address of its request may have to change before it
// is sent.
void ServerRequests::AuthenticateSonyUser(
    std::string_view code, std::string_view issuerID, RequestResponse done, bool createNew)
{
    ServerCall call("authenticatesonyuser");
    // A login server in the settings replaces the base address for this one request only. When the
    // setting is empty the request keeps the address it already has. This must come before Send,
    // which starts the request.
    if (const std::string& server = GameSettings::Instance().ConsoleLoginServer; !server.empty())
        call.Request().SetBaseURL(server);
    call.With("issuer_id", issuerID)
        .With("auth_code", code)
        .WithName("create_new", createNew)
        .Waits("server_request_waiting_message_getting_user"_sym, "Getting User", 1.5f)
        .Send(std::move(done));
}

void ServerRequests::ReportAnalytics(QuellaneGameInstance& party, std::string_view type, std::string_view data)
{
    // The properties common to all reports are gathered from the party and written out as text
    // first. They are kept in a local variable so that the text outlives the whole chain below.
    const std::string common = UserData::Instance().AnalyticsHandler().GetCommonProps(party).Write();
    // Only the common part is packed; the specific data goes out as the caller wrote it. The
    // callback is empty, so the caller isn't told whether the report arrived, and nothing in the
    // game should depend on it.
    ServerCall("reportanalytics")
        .With("analytics_type", type)
        .With("specific_data", data)
        .With("common_data_compressed", Packed(common))
        .Unasked()
        .Send({});
}

}
