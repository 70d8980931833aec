/*
 * Turns requests about heroes, feats, reset upgrades and patrons into calls to the server. Each
 * method builds a temporary ServerCall from the name of the call, chains the named fields and the
 * options onto it, and ends with Send, which is handed the caller's callback by move. Nothing is
 * kept between calls, so the methods can be read on their own. Prices come in from the caller and
 * go to ForPrice unchanged; no definitions are looked up here.
 */
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Heroes, blessings and patrons.
namespace game
{

using engine::RequestResponse;

void ServerRequests::MoveValdrunInstance(
    std::span<const std::int32_t> heroIDs, std::int32_t newPartyID, RequestResponse done)
{
    // The ids travel as one text field joined by commas. With ids 3, 7 and 12 the text grows as
    // "3", "3,7", "3,7,12". An empty span leaves the text empty, and the call is still sent with
    // it.
    std::string heroes;
    // The separator depends on the text built so far, not on an index: only the first id finds it
    // empty and so gets no comma in front.
    for (const std::int32_t id : heroIDs)
        heroes += base::Concat(heroes.empty() ? "" : ",", id);
    ServerCall("movevaldruninstance")
        .With("hero_ids", heroes)
        .With("new_instance_id", newPartyID)
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::RefreshRedistribute(RequestResponse done)
{
    ServerCall("getredistributehero")
        .Waits("getting_redistribution"_sym, "Getting the offer...")
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::RedistributeHero(std::int32_t heroID, std::int32_t redistributeID, RequestResponse done)
{
    ServerCall("redistributehero")
        .With("hero_id", heroID)
        .With("redistribute_id", redistributeID)
        .NotTwice()
        .FailsWhenDenied()
        .Waits("redistributing_hero"_sym, "Redistributing...")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::PurchaseFeat(std::int32_t id, double price, RequestResponse done)
{
    ServerCall("purchasefeat")
        .With("feat_id", id)
        .ForPrice(price)
        .NotTwice()
        .Waits("purchasing_feat"_sym, "Purchasing feat...")
        .Pays()
        .Send(std::move(done));
}

// The ids and numbers go out as two separate fields, so only the caller's order ties an upgrade to
// its number.
void ServerRequests::PurchaseResetUpgrades(
    std::span<const std::int32_t> ids, std::span<const std::int64_t> numbers, double price, RequestResponse done)
{
    ServerCall("purchaseresetupgrade")
        .With("reset_upgrade_ids", ListOf(ids))
        .With("purchase_numbers", ListOf(numbers))
        .ForPrice(price)
        .Waits("purchasing_upgrades"_sym, "Purchasing upgrades...")
        .Pays()
        .Send(std::move(done));
}

// The overload that takes a ResetCurrencyDef sends the same call and field, but shows another
// waiting message.
void ServerRequests::ResetResetUpgrade(std::int32_t resetCurrencyID, RequestResponse done)
{
    ServerCall("resetresetupgrades")
        .With("reset_currency_id", resetCurrencyID)
        .Waits("resetting_reset_upgrade"_sym, "Resetting reset upgrade...")
        .Pays()
        .Send(std::move(done));
}

// Both ids have the same type, so swapping them would still compile and would ask for the opposite
// conversion.
void ServerRequests::ConvertResetCurrency(std::int32_t fromID, std::int32_t toID, RequestResponse done)
{
    ServerCall("convertresetcurrency")
        .With("converted_currency_id", fromID)
        .With("target_currency_id", toID)
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::GetPatronDetails(RequestResponse done)
{
    ServerCall("getpatrondetails")
        .Waits("getting_patron_details"_sym, "Getting Patron Details")
        .EndsInBox()
        .Send(std::move(done));
}

void ServerRequests::UnlockPatron(std::int32_t id, double gems, RequestResponse done)
{
    ServerCall("unlockpatron")
        .With("patron_id", id)
        .ForPrice(gems)
        .Waits("unlocking_patron"_sym, "Unlocking patron...")
        .Pays()
        .Send(std::move(done));
}

// Built like PurchaseResetUpgrades: two lists that match by position, and one price for the whole
// request.
void ServerRequests::PurchasePatronPerks(
    std::span<const std::int32_t> ids, std::span<const std::int64_t> numbers, double price, RequestResponse done)
{
    ServerCall("purchasepatronperk")
        .With("patron_perk_ids", ListOf(ids))
        .With("purchase_numbers", ListOf(numbers))
        .ForPrice(price)
        .Waits("purchasing_patron_perks"_sym, "Purchasing patron perks...")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::ResetPatronPerks(std::int32_t patronID, RequestResponse done)
{
    ServerCall("resetpatronperks")
        .With("patron_id", patronID)
        .Waits("resetting_patron_perks"_sym, "Resetting patron perks...")
        .Pays()
        .Send(std::move(done));
}

// The price is passed on as given and is not multiplied by count, unlike in BuySoftCurrencyChest,
// so a caller has to work out the amount for the whole purchase before calling.
void ServerRequests::PurchasePatronShopItem(
    std::int32_t patronID, std::int32_t itemID, RequestResponse done, std::int32_t count, double price)
{
    ServerCall("purchasepatronshopitem")
        .With("patron_id", patronID)
        .With("shop_item_id", itemID)
        .With("count", count)
        .ForPrice(price)
        .Waits("purchasing_patron_shop_item"_sym, "Purchasing patron shop item")
        .Pays()
        .Send(std::move(done));
}

}
