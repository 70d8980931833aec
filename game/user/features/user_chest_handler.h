#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/forward.h"

#include <map>

namespace game
{

enum class PackMode { SingleChests, PackChests };

// A bought bundle. It is updated in place; who opens it holds a Ref, since an emptied one leaves the account.
class ChestPack : public base::Object
{
public:
    std::int32_t PackID = 0;
    std::int32_t TotalChests = 0;
    std::int32_t OpenedChests = 0;
    ChestTypeDef* ChestType = nullptr; // always there
    Json GuaranteedLoot;
    std::int32_t ChestsRemaining() const { return TotalChests - OpenedChests; }
};

// The unopened chests.
class UserChestHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    // Without a mode all chests count, also those in packs.
    std::int32_t GetChestCount(std::int32_t typeID, std::optional<PackMode> = {}) const;
    const Dictionary<std::int32_t, std::int32_t>& ChestCounts() const { return counts; } // all, by type, only above 0
    std::vector<std::pair<std::int32_t, std::int32_t>> NonPackChestCounts() const;
    std::vector<std::pair<std::int32_t, std::int32_t>> PackChestCounts() const; // type and count, only above 0
    std::vector<ChestPack*> ChestPacks() const; // by id
    std::vector<ChestPack*> GetChestPacksByChestTypeID(std::int32_t typeID) const;
    bool IsChestAvailableInShop(std::int32_t typeID) const { return availableInShop.Get(typeID); }
    std::int32_t TotalNormalChestCount() const;
    std::int32_t GenericRareChestsCount() const;
    std::int32_t GenericRareChestsOpenedCount() const;
    std::int64_t TotalNormalChestsOpenedCount() const { return 0; } // nobody counts them

    void SetChestCount(std::int32_t typeID, std::int32_t count, bool opened);
    // The amount may be negative. `opened`: chests that go were opened.
    void AddChests(std::int32_t typeID, std::int32_t amount, bool opened);
    void ReadPackDetails(const Json& answer);

    // Buys chests for gems or event tokens. They aren't opened yet: the list holds only what a promotion adds.
    void BuyChests(ChestTypeDef&, std::int32_t amount, Callback<void(bool success, const ChestLootList&)> done);
    // Buys chests without checking the price.
    void BuyJeweledChest(
        std::int32_t typeID, std::int32_t count, Callback<void(bool success, const ChestLootList&)> done);
    void PremiumItemsClaimed(const ChestLootList&); // for the statistics
    void RedeemCodeAndOpen(std::string_view code);
    // Shows loot in the chest dialog, which opens if need be. Dialogs that show it themselves call
    // ServerRequests::RedeemCode and ProcessChestLoot.
    void ShowCodeLoot(const ChestLootList&);

    void ReadData(const Json& details) override;
    void Update(float elapsed, bool paused) override;

private:
    using Bought = Callback<void(bool success, const ChestLootList&)>;

    std::vector<std::pair<std::int32_t, std::int32_t>> CountsOf(PackMode) const;
    ChestPack* ReadPack(const Json& record); // none for an unknown type of chest
    void ReadAllPacks(const Json& records);
    void ChestsBought(std::int32_t typeID, const Json& answer, const Bought& done);
    void BuyForTokens(ChestTypeDef&, std::int32_t count, Bought done);
    void ChestsBoughtForTokens(std::int32_t typeID, const Json& answer, const Bought& done);
    void CodeRedeemed(const Json& answer);

    Dictionary<std::int32_t, std::int32_t> counts;
    Dictionary<std::int32_t, bool> availableInShop; // as the server last said
    std::map<std::int32_t, Ref<ChestPack>> packs; // by id
    std::string countedUser; // whose chests these are
    // Type and count of chests that the server opened though no answer came. Quests haven't counted them yet.
    std::vector<std::pair<std::int32_t, std::int32_t>> openedUnheard;
};

}
