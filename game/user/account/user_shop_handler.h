#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

class UserShopHandler : public UserDataHandler
{
public:
    // Asks the server; on failure a box, no callback.
    void GetShop(Callback<void(bool success)> done, std::string_view category = {}, std::string_view itemKey = {},
        float messageDelay = 2);
    bool Loaded = false;
    std::int64_t LoadTime = 0; // unix seconds of the last reading
    ShopItemDef* GetItem(std::string_view key) const;
    std::vector<ShopItemDef*> AllShopItems() const;
    std::vector<ShopItemDef*> GetItems(std::string_view category, std::span<const std::string> filters = {},
        std::string_view sort = {}, bool ascending = true) const;
    // Display "preview" or "view"; category may be empty.
    ShopDisplayItemDef& GetItemDisplay(
        ShopItemDef& item, std::string_view category, std::string_view display, std::int32_t index = -1) const;
    bool HasSort(std::string_view name) const;
    void ClaimFreeItem(std::int32_t id, Callback<void(const ChestLootList&)> claimed); // on failure no callback
    void PurchaseCorruptedGemShopItem(
        std::int32_t id, std::int32_t count, Callback<void(bool success, const ChestLootList&)> done);
    bool FreeClaimAvailable() const;
    // Seconds, -1 without a timer.
    std::int32_t TimeToFreeClaim() const;
    void SetTimeToFreeClaim(std::int32_t to);
    // Available is called at once if it is.
    void AddFreeClaimActions(Callback<void()> available, Callback<void()> claimed);
    void RemoveFreeClaimActions(Callback<void()> available, Callback<void()> claimed); // likewise
};

}
