/*
 * Sends events, shop figures, instrumentation and debug logs, along with a few tools for
 * developers and a status query to a chat server. The reports go out unasked, in the background,
 * while the tools run as ordinary calls. Larger payloads are sent as forms, and the familiar log
 * is compressed first. ChatServerStatus stands apart: it replaces the base URL of its request and
 * so does not go to the usual server.
 */
#include "base/codec.h"
#include "game/app/game_settings.h"
#include "game/defs/heroes/hero_def.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Events, measurements and tools of developers.
namespace game
{

using engine::RequestResponse;

void ServerRequests::RecordEvent(const Json& event)
{
    // Written out once and kept, because the checksum must cover exactly the text that is sent.
    const std::string data = event.Write();
    // An empty callback is passed, so the caller never learns whether the event arrived.
    ServerCall("reportaction")
        .With("data", data)
        .With("checksum", GameSettings::Instance().EventChecksum(data))
        .Unasked()
        .Send({});
}

// Several neighbouring arguments share one type, such as visit, secondsOpen, categoriesViewed and
// itemsViewed, so the compiler won't notice if a caller swaps them.
void ServerRequests::ReportShopAnalytics(std::int32_t gameVersion, std::int32_t console, std::int32_t shopVersion,
    std::string_view source, std::int32_t visit, std::int32_t secondsOpen, std::int32_t categoriesViewed,
    std::int32_t itemsViewed, std::string_view itemType, std::int32_t itemID, RequestResponse done)
{
    ServerCall("reportanalyticsshop")
        .With("game_version", gameVersion)
        .With("console", console)
        .With("shop_version", shopVersion)
        .With("source", source)
        .With("visit", visit)
        .With("seconds_open", secondsOpen)
        .With("categories_viewed", categoriesViewed)
        .With("items_viewed", itemsViewed)
        .With("purchase_item_type", itemType)
        .With("purchase_item_id", itemID)
        .Unasked()
        .Send(std::move(done));
}

void ServerRequests::AlphaChests(RequestResponse done)
{
    ServerCall("alphachests")
        .Waits("server_request_waiting_message_adding_chests"_sym, "Adding Chests!!!!...")
        .Send(std::move(done));
}

// admincheats is a general command; the fixed admin_action picks what it does, and the party ID is
// the argument of that action.
void ServerRequests::AdminCreateUserGameInstance(RequestResponse done, std::int32_t partyID)
{
    ServerCall("admincheats")
        .With("admin_action", "create_user_game_instance")
        .With("game_instance_id", partyID)
        .Waits("server_request_waiting_message_adding_idols"_sym, "Adding Idols!!!!...")
        .Send(std::move(done));
}

void ServerRequests::SendInstrumentationData(const Json& data, RequestResponse done)
{
    ServerCall("sendinstrumentationdata").AsForm().With("data", data).Unasked().Send(std::move(done));
}

void ServerRequests::ReportFamiliarDebug(std::string_view log, RequestResponse done)
{
    // Raw deflate data without a header or trailer, so the reader must inflate it in raw mode.
    const std::string packed = base::Deflate(base::AsBytes(log), 9, base::Wrapping::None);
    // The compressed bytes are binary, so they become Base64 text to fit in a form field, at four
    // characters for every three bytes. Reading reverses the order: decode first, then inflate.
    ServerCall("reportfamiliardebug")
        .AsForm()
        .With("log_compressed", base::ToBase64(base::AsBytes(packed)))
        .Unasked()
        .Send(std::move(done));
}

// Sends the portrait values as they now stand in the hero definition, so an edit has to be put
// into the definition before this is called.
void ServerRequests::QA_UpdateHeroPortraitInfo(const HeroDef& hero, RequestResponse done)
{
    ServerCall("qa_updateheroportraitinfo")
        .With("hero_id", hero.ID)
        .With("portrait_offset_x", hero.PortraitCenterOffset.x)
        .With("portrait_offset_y", hero.PortraitCenterOffset.y)
        .With("portrait_scale", hero.PortraitGraphicScale)
        .Send(std::move(done));
}

// Asks a chat server, which gets to know nothing of the account.
void ServerRequests::ChatServerStatus(std::string_view address, RequestResponse done)
{
    ServerCall call("allserverstatus", ServerCall::From::Anonymous);
    // Has to happen before Send. The address is given without a scheme or a path, as both are
    // added here, and the closing question mark lets the parameters follow directly.
    call.Request().SetBaseURL(base::Concat("http://", address, "/?"));
    // A chat server that doesn't answer is an ordinary result of a status query, not something to
    // bother the player with.
    call.Request().ShowErrors = false;
    call.With("hash", GameSettings::Instance().ChatStatusChecksum())
        .With("game_id", 1)
        .With("test", 1)
        .Send(std::move(done));
}

}
