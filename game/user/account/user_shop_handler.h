#pragma once

#include "engine/core/simple_timer.h"
#include "engine/network/moment.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/shop_layout_def.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

// The items that the shop sells to this account. Items and their displays are never removed; an answer changes what it
// names.
//
// Its sources are split: user_shop_handler.cpp (server, displays) and user_shop_items.cpp (filters, sorting).
class UserShopHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // Asks the server; a failure also shows a box. Without a delay the player isn't waiting: he can go on, and no box
    // tells of a failure.
    void GetShop(Callback<void(bool success)> done, std::string_view category = {}, std::string_view itemKey = {},
        std::optional<float> messageDelay = 2);
    bool Loaded = false;
    std::int64_t LoadTime = 0; // unix seconds of the last reading; countdowns of the answer began then

    ShopItemDef* GetItem(std::string_view key) const;
    std::vector<ShopItemDef*> AllShopItems() const;
    // Filters are tags; "all_…" is everything, "other_…" what no other filter of its group shows. Without a sort that
    // of the category counts. A sorted result is kept until the shop is read again.
    std::vector<ShopItemDef*> GetItems(std::string_view category, std::span<const std::string> filters = {},
        std::string_view sort = {}, bool ascending = true) const;
    bool HasSort(std::string_view name) const;
    // `display` is "preview" or "view"; the category may be empty.
    ShopDisplayItemDef& GetItemDisplay(
        ShopItemDef& item, std::string_view category, std::string_view display, std::int32_t index = -1) const;

    void PurchaseCorruptedGemShopItem(
        std::int32_t id, std::int32_t count, Callback<void(bool success, const ChestLootList&)> done);

    // `claimed` gets the gifts, or an empty list after a failure. The dialog that shows them credits them, but for
    // chests.
    void ClaimFreeItem(std::int32_t id, Callback<void(const ChestLootList&)> claimed);
    bool FreeClaimAvailable() const { return TimeToFreeClaim() == 0; }
    std::int32_t TimeToFreeClaim() const; // seconds, -1 while the server has told none
    void SetTimeToFreeClaim(std::int32_t to);
    // While a free item is available, `available` is called at once and not kept.
    void AddFreeClaimActions(Callback<void()> available, Callback<void()> claimed);
    void RemoveFreeClaimActions(Callback<void()> available, Callback<void()> claimed);

    void ReadData(const Json& answer) override;

private:
    using Items = std::vector<ShopItemDef*>;

    void ReadShop(const Json& shop);
    void ShopArrived(const Json& answer);
    void PurchaseAnswered(const Json& answer, const Callback<void(bool, const ChestLootList&)>& done);
    void Claimed(const Json& answer, const Callback<void(const ChestLootList&)>& claimed);
    Ref<ShopDisplayItemDef> MakeDisplay(
        const ShopItemDef& item, std::string_view category, std::string_view display, std::int32_t index) const;

    Dictionary<std::string, ShopLayoutDef> layouts; // by category
    Dictionary<std::string, Ref<ShopItemDef>> items; // by key
    Dictionary<std::string, Items> itemsByCategory; // in the server's order
    mutable Dictionary<std::string, Items> foundItems; // results of GetItems
    mutable Dictionary<std::string, Ref<ShopDisplayItemDef>> displays;

    engine::Moment newestAnswer; // that was read
    engine::SimpleTimer freeClaimTimer;
    bool freeClaimKnown = false;
    Callbacks<void()> onFreeClaimAvailable;
    Callbacks<void()> onFreeClaimClaimed;
};

}
