#pragma once

#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

namespace game
{

enum class PackMode { SingleChests, PackChests };

// A bought bundle.
class ChestPack : public base::Object
{
public:
    std::int32_t PackID = 0;
    std::int32_t TotalChests = 0;
    std::int32_t OpenedChests = 0;
    ChestTypeDef* ChestType = nullptr; // always there
    Json GuaranteedLoot;
    // Updated in place; who opens it holds a Ref, the emptied one leaves the account.
    std::int32_t ChestsRemaining() const;
};

class UserChestHandler : public UserDataHandler
{
public:
    // Without a mode all, packs included.
    std::int32_t GetChestCount(std::int32_t typeID, std::optional<PackMode> = {}) const;
    const Dictionary<std::int32_t, std::int32_t>& ChestCounts() const; // all, by type, only above 0
    std::vector<std::pair<std::int32_t, std::int32_t>> NonPackChestCounts() const;
    std::vector<std::pair<std::int32_t, std::int32_t>> PackChestCounts() const; // type and count, only above 0
    std::vector<ChestPack*> ChestPacks() const; // by id
    std::vector<ChestPack*> GetChestPacksByChestTypeID(std::int32_t typeID) const;
    bool IsChestAvailableInShop(std::int32_t typeID) const;
    // For gems or event tokens; the list is always empty, chests open later.
    void BuyChests(ChestTypeDef&, std::int32_t amount, Callback<void(bool success, const ChestLootList&)> done);
    // Likewise, without looking at the price.
    void BuyJeweledChest(
        std::int32_t typeID, std::int32_t count, Callback<void(bool success, const ChestLootList&)> done);
    void RedeemCodeAndOpen(std::string_view code);
    // In the chest dialog, opened if need be. A dialog of its own for codes: ServerRequests::RedeemCode, then
    // ProcessChestLoot.
    void ShowCodeLoot(const ChestLootList&);
    void SetChestCount(std::int32_t typeID, std::int32_t count, bool opened);
    // Amount may be negative; opened: a lower count means opened chests.
    void AddChests(std::int32_t typeID, std::int32_t amount, bool opened);
    std::int32_t TotalNormalChestCount() const;
    std::int32_t GenericRareChestsCount() const;
    std::int32_t GenericRareChestsOpenedCount() const;
    std::int64_t TotalNormalChestsOpenedCount() const; // (0)
    void ReadPackDetails(const Json& answer);
};

}
