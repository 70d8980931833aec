/*
 * Keeps the shop's items, layouts and category lists as the server last told them, and sends
 * purchases and free claims. The answer to GetShop goes through ShopArrived, which lets
 * definitions, deals and sales read it before ReadData and ReadShop rebuild the lists. The answer
 * to a free claim enters at ReadData instead, so both share the countdown and the reading of
 * items. Displays are made on demand by GetItemDisplay and kept for later calls.
 */
#include "game/user/account/user_shop_handler.h"

#include "base/clock.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/defs/cost.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/features/shop_display_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/server/server_requests.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_sale_handler.h"

namespace game
{

using engine::Moment;

namespace
{

// When an event has just begun, the server sells its chests before the account is read anew and knows their tokens.
bool CanBeHad(const ShopItemDef& item)
{
    // A chest with neither a price nor a user item is left out of the category lists by ReadShop,
    // yet it stays in `items`, so GetItem still finds it. Other types always pass.
    return item.Type != "chest" || !item.Prices.empty() || !item.UserItems.empty();
}

}

// --- What the server sells

void UserShopHandler::GetShop(Callback<void(bool success)> done, std::string_view category, std::string_view itemKey,
    std::optional<float> messageDelay)
{
    const auto answered = [this, done](const Json& answer) {
        // Answers can overtake each other. One that isn't newer than the last one read is skipped,
        // so that a late reply can't put old data over new; `done` still reports success then,
        // because the server did answer.
        if (Moment::OfAnswer > newestAnswer && !answer.IsNothing()) {
            newestAnswer = Moment::OfAnswer;
            ShopArrived(answer);
        }
        done(!answer.IsNothing());
    };
    ServerRequests::Instance().GetShop(Bind(this, answered), category, itemKey, messageDelay);
}

// Definitions first, since deals and sales write their prices into them. Items are made of all these.
void UserShopHandler::ShopArrived(const Json& answer)
{
    if (answer.Has("defines"_sym))
        OstvarsGameDataSet::Instance().ReadData(answer["defines"_sym], true);
    ParentUser().PackageDealsHandler().ReadData(answer);
    ParentUser().FlashSaleHandler().ReadData(answer);
    ParentUser().SaleHandler().ReadData(answer);
    // Heroes without a definition are passed over, since the countdown is kept in the definition
    // itself.
    if (answer.Has("time_to_hero_events"_sym))
        for (const auto& [id, seconds] : SafeRead::DictIntInt(answer, "time_to_hero_events"_sym))
            if (HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id))
                hero->TimeToEvent.Init(seconds);
    ReadData(answer);
}

void UserShopHandler::ReadData(const Json& answer)
{
    // Both keys are optional. An answer that carries only the countdown, as one to a claim may,
    // leaves items and lists as they were.
    if (answer.Has("time_to_free_claim"_sym))
        SetTimeToFreeClaim(SafeRead::Int(answer, "time_to_free_claim"_sym));
    if (answer.Has("shop_data"_sym))
        ReadShop(answer["shop_data"_sym]);
}

void UserShopHandler::ReadShop(const Json& shop)
{
    // GetItems keeps finished lists that were built from the old layouts and categories, so they
    // have to go whenever these change.
    foundItems.Clear();
    if (const Json::Dictionary* const records = shop["layouts"_sym].AsDictionary())
        for (const auto& [category, layout] : *records)
            layouts[std::string(category.Text())].ReadData(layout);
    // An item that is known already is read again in place and not replaced. The raw pointers in
    // the category lists, in kept results and with callers of GetItem rely on that.
    for (const Json& record : shop["all_items"_sym].Items()) {
        Ref<ShopItemDef>& item
            = items[ShopItemDef::KeyOf(SafeRead::GetString(record, "type"_sym), SafeRead::Int(record, "type_id"_sym))];
        if (!item)
            item = New<ShopItemDef>();
        item->ReadData(record);
    }
    // Has to follow the reading of all_items: these records only name items by type and ID, and
    // one that GetItem doesn't find is dropped.
    if (const Json::Dictionary* const records = shop["items"_sym].AsDictionary())
        for (const auto& [category, sold] : *records) {
            // Only categories that the answer names are emptied and filled again; the others keep
            // their lists.
            Items& list = itemsByCategory[std::string(category.Text())];
            list.clear();
            for (const Json& record : sold.Items())
                if (ShopItemDef* const item = GetItem(ShopItemDef::KeyOf(
                        SafeRead::GetString(record, "type"_sym), SafeRead::Int(record, "type_id"_sym)));
                    item && CanBeHad(*item))
                    list.push_back(item);
        }
    for (const Ref<ShopCategoryDef>& category : OstvarsGameDataSet::Instance().ShopCategories())
        category->FillDynamic();
    Loaded = true;
    // The clock counts milliseconds and LoadTime seconds, e.g. 90,500 becomes 90.
    LoadTime = base::Clock::Now() / 1000;
}

// Gives null for an unknown key. The item stays owned by `items`.
ShopItemDef* UserShopHandler::GetItem(std::string_view key) const
{
    const Ref<ShopItemDef>* const item = items.Find(key);
    return item ? item->Get() : nullptr;
}

std::vector<ShopItemDef*> UserShopHandler::AllShopItems() const
{
    Items all;
    for (const auto& [key, item] : items)
        all.push_back(item);
    return all;
}

// --- How items are shown

ShopDisplayItemDef& UserShopHandler::GetItemDisplay(
    ShopItemDef& item, std::string_view category, std::string_view display, std::int32_t index) const
{
    // The line breaks keep neighbouring parts of the key from running together. An item's view
    // without category or index gets "view", an empty line, "-1" and the item's key.
    Ref<ShopDisplayItemDef>& record = displays[base::Concat(display, "\n", category, "\n", index, "\n", item.Key())];
    if (!record)
        record = MakeDisplay(item, category, display, index);
    // Other kinds of display consist of the shop's display definitions alone, so they are finished
    // once MakeDisplay has run.
    if (!record->IsPreview && !record->IsView)
        return *record;
    bool& changed = record->IsPreview ? item.PreviewDisplayDataDirty : item.ViewDisplayDataDirty;
    if (record->Item != &item || changed) {
        record->Item = &item;
        // The order of reading is DefData, its section for this display, Data, and the section of
        // that. For a view: DefData, DefData["view"], Data, Data["view"].
        for (const Json* const layer : {&item.DefData, &item.Data}) {
            record->ReadData(*layer);
            record->ReadData((*layer)[display]);
        }
        changed = false;
    }
    return *record;
}

// Gathers the data of each definition that fits, in the order of the definitions. One fits if it
// names this display or none, and if the item has all its tags; a definition without tags thus
// fits every item. With the tags A and B it skips an item that has only A.
Ref<ShopDisplayItemDef> UserShopHandler::MakeDisplay(
    const ShopItemDef& item, std::string_view category, std::string_view display, std::int32_t index) const
{
    const Ref<ShopDisplayItemDef> record = New<ShopDisplayItemDef>();
    const auto isTagged = [&item](Symbol tag) { return item.Tags.Contains(tag); };
    for (const Ref<ShopDisplayDef>& def : OstvarsGameDataSet::Instance().ShopDisplays())
        if ((def->Display.IsEmpty() || def->Display.Text() == display) && std::ranges::all_of(def->Tags, isTagged))
            record->ReadData(def->Data);
    record->IsPreview = display == "preview";
    record->IsView = display == "view";
    record->IsGemsOnly = category == "gem";
    // For previews the place in the layout decides the size. Where the layout names none for this
    // index, the size from the definitions stays. The spotlight rule counts only for categories
    // without a layout.
    if (record->IsPreview) {
        if (const ShopLayoutDef* const layout = layouts.Find(category))
            record->SizeStyle = layout->GetIndexSize(index).value_or(record->SizeStyle);
        else if (category.starts_with("spotlight"))
            record->SizeStyle = "square_big";
    }
    return record;
}

// --- Purchases

void UserShopHandler::PurchaseCorruptedGemShopItem(
    std::int32_t id, std::int32_t count, Callback<void(bool success, const ChestLootList&)> done)
{
    const ShopItemDef* const item = GetItem(ShopItemDef::KeyOf("corrupted_gem", id));
    // The total goes along with the request: a first price of 50 and a count of 3 send 150. An
    // unknown item, or one without prices, sends 0.
    const double price = item && !item->Prices.empty() ? double(item->Prices.front()->Amount) * count : 0;
    ServerRequests::Instance().PurchaseCorruptedGemItem(
        id, count, price, Bind(this, [this, done](const Json& answer) { PurchaseAnswered(answer, done); }));
}

// Both flags have to be true for a success. The event is fired after the actions are read, so that
// listeners find the new amounts. `done` is called in either case, with an empty list after a
// failure.
void UserShopHandler::PurchaseAnswered(
    const Json& answer, const Callback<void(bool success, const ChestLootList&)>& done)
{
    const Json& result = answer["purchase_result"_sym];
    ChestLootList loot;
    const bool success = SafeRead::Bool(answer, "okay"_sym) && SafeRead::Bool(answer, "success"_sym);
    if (success) {
        ParentUser().ReadActions(Game::Instance().ActiveValdrunsInstance(), answer); // they grant the loot
        ParentUser().EventDispatcher().FireCorruptedGemsChanged();
        for (const Json& record : result["loot_details"_sym].Items())
            loot.push_back(New<ChestLootDetails>(record, true));
    }
    done(success, loot);
}

// --- The free item

void UserShopHandler::ClaimFreeItem(std::int32_t id, Callback<void(const ChestLootList&)> claimed)
{
    ServerRequests::Instance().ClaimFreeItem(
        id, Bind(this, [this, claimed](const Json& answer) { Claimed(answer, claimed); }));
}

void UserShopHandler::Claimed(const Json& answer, const Callback<void(const ChestLootList&)>& claimed)
{
    // A failure ends here: the countdown and the items stay as they are, and the
    // onFreeClaimClaimed listeners aren't called.
    if (!SafeRead::Bool(answer, "success"_sym)) {
        claimed({});
        return;
    }
    const ChestLootList loot = ParentUser().LootHandler().ProcessChestLoot(
        Game::Instance().ActiveValdrunsInstance(), answer["loot"_sym], false, LootSourceType::FreeItem);
    // Has to come before the loop, which copies the new countdown into the items; they would
    // otherwise get the one from before the claim.
    ReadData(answer);
    for (const auto& [key, item] : items)
        if (item->Type == "free_claim") { // as the shop will tell when it is read again
            item->TimeRemaining.Init(TimeToFreeClaim());
            item->TimeRemainingKey = "free_item_again_in";
        }
    // Chests are added here because the dialog that `claimed` opens credits only the other gifts.
    ParentUser().LootHandler().AddChests(loot);
    claimed(loot);
    onFreeClaimClaimed();
}

// FreeClaimAvailable asks for exactly 0, so the -1 keeps a countdown that nobody has told yet from
// passing for a free item that is ready.
std::int32_t UserShopHandler::TimeToFreeClaim() const
{
    return freeClaimKnown ? freeClaimTimer.TimeSecondsLeft() : -1;
}

// There is one timer, and each countdown from the server starts it over. With 3600 the
// onFreeClaimAvailable listeners are called an hour later in real time, once.
void UserShopHandler::SetTimeToFreeClaim(std::int32_t to)
{
    freeClaimKnown = true;
    freeClaimTimer.Start(static_cast<float>(to), Bind(this, [this] { onFreeClaimAvailable(); }), engine::Repeat::Once,
        engine::FrameTime::Real);
}

void UserShopHandler::AddFreeClaimActions(Callback<void()> available, Callback<void()> claimed)
{
    if (FreeClaimAvailable())
        available();
    else
        onFreeClaimAvailable.Add(std::move(available));
    onFreeClaimClaimed.Add(std::move(claimed));
}

void UserShopHandler::RemoveFreeClaimActions(Callback<void()> available, Callback<void()> claimed)
{
    onFreeClaimAvailable.Remove(available);
    onFreeClaimClaimed.Remove(claimed);
}

}
