/*
 * Sends the requests that open chests, load the shop, and buy, claim or use items. The small
 * helpers at the top turn an id into a price through the definitions, and the methods that buy
 * chests, familiars, hero skins and gem items hand that price to ForPrice;
 * PurchaseCorruptedGemItem takes its price from the caller instead. Each method then chains its
 * fields and options onto a ServerCall and finishes with Send, which is handed the callback by
 * move. Two fields also depend on GameSettings: the chest checksum and the switches that widen the
 * shop.
 */
#include "game/app/game_settings.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/server/server_call.h"
#include "game/server/server_requests.h"

// Chests, shop and items.
namespace game
{

using engine::RequestResponse;

namespace
{

// What the shop shows: gems, or tokens of an event. 0 if the definition is unknown.
template <class Def>
double PriceOf(Def* def)
{
    // The null test comes first because an unknown id gives no definition to read a cost from. The
    // amount is converted to double, the type that the price has from here on.
    return def ? double(def->GetCost().Amount) : 0;
}

// A hero's cost is itself a pointer that may be null, so the template, which reads the cost
// directly, doesn't fit. For a HeroDef pointer the compiler prefers this plain function to the
// template. A hero without a cost gives 0, just like an unknown hero.
double PriceOf(HeroDef* hero)
{
    return hero && hero->GetCost() ? double(hero->GetCost()->Amount) : 0;
}

// Picks the table of definitions by the item type, because the same id can mean different things
// in different tables. The type is compared exactly, including case: "click_skin" with id 4 reads
// the cost of click skin 4.
double PriceOfGemItem(std::string_view type, std::int32_t id)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (type == "familiar_skin")
        return PriceOf(definitions.GetFamiliarSkinDefByID(id));
    if (type == "click_skin")
        return PriceOf(definitions.GetClickSkinDefByID(id));
    // Any type other than the three named here ends up with a price of 0, the same result as an
    // unknown id, so a new kind of gem item needs its own branch.
    return type == "hero" ? PriceOf(definitions.GetHeroDefByID(id)) : 0;
}

}

// The gold per second goes in twice, once as a field and once as text inside the checksum. Both
// must come from the same value, or the checksum would describe a different number from the one
// sent. A missing pack becomes -1, so pack_id is present in each request.
void ServerRequests::OpenGenericChest(Quad goldPerSecond, std::int32_t typeID, std::int32_t partyID,
    std::optional<std::int32_t> packID, RequestResponse done, std::int32_t currentChestCount, std::int32_t count)
{
    ServerCall("openGenericChest")
        .WithPassing("gold_per_second", goldPerSecond)
        .With("chest_type_id", typeID)
        .With("game_instance_id", partyID)
        .WithPassing("checksum", GameSettings::Instance().ChestChecksum(goldPerSecond.ToString()))
        .With("count", count)
        .WithPassing("current_chest_count", currentChestCount)
        .With("pack_id", packID.value_or(-1))
        .WithBit("compress_play_history", true)
        .Waits("server_request_waiting_message_opening"_sym, "Opening...")
        .Pays()
        .Send(std::move(done));
}

// The price is the cost of one chest times the count: at a cost of 50, ten chests give 500. An
// unknown chest type has a unit price of 0, which makes the product 0 for whatever count is asked.
void ServerRequests::BuySoftCurrencyChest(std::int32_t typeID, std::int32_t count, RequestResponse done)
{
    ServerCall("buysoftcurrencychest")
        .With("chest_type_id", typeID)
        .With("count", count)
        .ForPrice(PriceOf(OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID)) * count)
        .NotTwice()
        .Waits("server_request_waiting_message_buying"_sym, "Buying...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// messageDelay carries two things: whether the call counts as asked for, and how long the delay
// is. The call is held in a variable, not chained in one go, because two of its fields are
// optional.
void ServerRequests::GetShop(
    RequestResponse done, std::string_view category, std::string_view itemKey, std::optional<float> messageDelay)
{
    ServerCall call("getshop");
    call.WithBit("return_all_items_live", GameSettings::Instance().ShowAllShopItemsLive)
        .WithBit("return_all_items_ever", GameSettings::Instance().ShowAllShopItemsEver);
    // An empty category or key means no preference. The field is then left out altogether instead
    // of being sent as an empty text, and the two are tested separately, so either can be given
    // alone.
    if (!category.empty())
        call.With("prioritize_item_category", category);
    if (!itemKey.empty())
        call.With("prioritize_item_key", itemKey);
    // Only the presence of the delay decides UnaskedUnless. No value gives a delay of 0 and false;
    // a value of 0 gives the same delay but true. Passing 0 is therefore not the same as passing
    // nothing.
    call.Waits("server_request_waiting_message_loading_the_shop"_sym, "Text Not Found", messageDelay.value_or(0))
        .EndsInBox()
        .UnaskedUnless(messageDelay.has_value())
        .Send(std::move(done));
}

// The entries are sent as one JSON field. The waiting message has the same key as in GetShop, so
// both steps look like one loading of the shop to the player.
void ServerRequests::CacheShop3(RequestResponse done, const Json& entries)
{
    ServerCall("saveshop3cache")
        .With("premium_id_caches", entries)
        .Waits("server_request_waiting_message_loading_the_shop"_sym, "Text Not Found")
        .EndsInBox()
        .Send(std::move(done));
}

// The caller gives only the id; the price is read from the familiar's definition at the time of
// the call, so the definitions must be loaded for it to be other than 0.
void ServerRequests::BuyFamiliar(std::int32_t id, RequestResponse done)
{
    ServerCall("buyfamiliar")
        .With("familiar_id", id)
        .ForPrice(PriceOf(OstvarsGameDataSet::Instance().GetFamiliarDefByID(id)))
        .NotTwice()
        .Waits("server_request_waiting_message_buying"_sym, "Buying...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::BuyHeroSkin(std::int32_t id, RequestResponse done)
{
    ServerCall("buyheroskin")
        .With("skin_id", id)
        .ForPrice(PriceOf(OstvarsGameDataSet::Instance().GetHeroSkinDefByID(id)))
        .NotTwice()
        .Waits("server_request_waiting_message_buying"_sym, "Buying...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// The item type is used twice: it is sent to the server and it selects the price. A type that
// PriceOfGemItem doesn't know is still sent, with a price of 0.
void ServerRequests::BuyGemItem(std::string_view itemType, std::int32_t id, RequestResponse done)
{
    ServerCall("buygemitem")
        .With("item_type", itemType)
        .With("item_id", id)
        .ForPrice(PriceOfGemItem(itemType, id))
        .NotTwice()
        .Waits("server_request_waiting_message_buying"_sym, "Buying...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// No price is set, yet the call is marked with Pays like the purchases that have one.
// ClaimFreeItem and ClaimPremiumBonus do the same.
void ServerRequests::PurchaseFreePremiumItem(std::int32_t id, RequestResponse done)
{
    ServerCall("purchasefreepremiumitem")
        .With("premium_item_id", id)
        .NotTwice()
        .Waits("starting_purchase"_sym, "Starting Purchase")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::ClaimFreeItem(std::int32_t id, RequestResponse done)
{
    ServerCall("claimfreeitem")
        .With("free_item_id", id)
        .NotTwice()
        .FailsWhenDenied()
        .Waits("starting_purchase"_sym, "Starting Purchase")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::ClaimPremiumBonus(std::int32_t premiumItemID, RequestResponse done)
{
    ServerCall("claimsalebonus")
        .With("premium_item_id", premiumItemID)
        .NotTwice()
        .Waits("server_request_waiting_message_claiming_bonus_items"_sym, "Claiming Bonus Items...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

// The price is passed on as it comes, with no multiplication by count, so it has to cover the
// whole purchase already.
void ServerRequests::PurchaseCorruptedGemItem(std::int32_t id, std::int32_t count, double price, RequestResponse done)
{
    ServerCall("purchasecorruptedgemitem")
        .With("corrupted_gem_item_id", id)
        .With("purchase_count", count)
        .ForPrice(price)
        .NotTwice()
        .Waits("purchasing_item"_sym, "Purchasing item...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::SetCreditedDLCSeen(std::int32_t premiumItemID, RequestResponse done)
{
    // With Unasked and no waiting message, this runs in the background of whatever the player is
    // doing.
    ServerCall("setcrediteddlcseen").With("premium_item_id", premiumItemID).Unasked().Send(std::move(done));
}

void ServerRequests::RedeemCode(std::string_view code, RequestResponse done)
{
    ServerCall("redeemcoupon")
        .With("code", code)
        .NotTwice()
        .Waits("server_request_waiting_message_redeeming"_sym, "Redeeming...")
        .Pays()
        .AlwaysCallsBack()
        .Send(std::move(done));
}

void ServerRequests::ClaimAutoCreditCoupons(RequestResponse done)
{
    ServerCall("claimAutoCreditCoupons")
        .NotTwice()
        .Waits("sending_gq_claim_request"_sym, "Claiming reward...")
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::UseServerBuff(
    std::int32_t buffID, std::int32_t heroID, std::int32_t slotID, std::int32_t numUses, RequestResponse done)
{
    ServerCall("useServerBuff")
        .With("buff_id", buffID)
        .With("hero_id", heroID)
        .With("slot_id", slotID)
        .With("num_uses", numUses)
        .Waits("using_buff"_sym, "Using buff...")
        .Pays()
        .Send(std::move(done));
}

// byPlayer tells a use that the player chose from one that the game started; when it is false the
// call is treated as unasked, although it still carries the waiting message.
void ServerRequests::UseAllInstanceBuff(std::int32_t buffID, std::int32_t count, RequestResponse done, bool byPlayer)
{
    ServerCall("useallinstancebuff")
        .With("buff_id", buffID)
        .With("count", count)
        .Waits("using_buff"_sym, "Using buff...")
        .UnaskedUnless(byPlayer)
        .Pays()
        .Send(std::move(done));
}

void ServerRequests::GetLegendaryDetails(RequestResponse done)
{
    ServerCall("getlegendarydetails").Unasked().AlwaysCallsBack().Send(std::move(done));
}

// The item is named by hero and slot, not by an id of its own. Crafting, upgrading and changing
// send the same two fields and differ only in the name of the call and the message, so a change to
// one usually belongs in all three.
void ServerRequests::CraftLegendaryItem(std::int32_t heroID, std::int32_t slotID, RequestResponse done)
{
    ServerCall("craftlegendaryitem")
        .With("hero_id", heroID)
        .With("slot_id", slotID)
        .Waits("crafting_legendary_item"_sym, "Crafting Legendary item!")
        .Pays()
        .NotTwice()
        .Send(std::move(done));
}

void ServerRequests::UpgradeLegendaryItem(std::int32_t heroID, std::int32_t slotID, RequestResponse done)
{
    ServerCall("upgradelegendaryitem")
        .With("hero_id", heroID)
        .With("slot_id", slotID)
        .Waits("upgrading_legendary_item"_sym, "Upgrading Legendary item!")
        .Pays()
        .NotTwice()
        .Send(std::move(done));
}

void ServerRequests::ChangeLegendaryItem(std::int32_t heroID, std::int32_t slotID, RequestResponse done)
{
    ServerCall("changelegendaryitem")
        .With("hero_id", heroID)
        .With("slot_id", slotID)
        .Waits("changing_legendary_item"_sym, "Changing Legendary item!")
        .Pays()
        .NotTwice()
        .Send(std::move(done));
}

}
