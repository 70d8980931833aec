#pragma once

#include "game/dialogs/inventory/inventory_item.h"

namespace game
{

// Gems, chests and potions of the account, which a chat may use by their numbers. The stream's overlay reads them from
// a file. Owned by the TwitchPlaysHandler.
class InventoryDataHandler : public base::Object
{
public:
    void SetInventoryData(); // counts all anew; from then on it follows the account
    const std::vector<InventoryItemData>& Inventory() const { return inventory; }
    void WriteInventoryJSON() const;

private:
    using Items = std::vector<InventoryItemData>;

    void RedRubiesUpdated();
    void ChestsUpdated(std::int32_t typeID);
    void BuffInventoryUpdated();
    bool SetAmount(Items::iterator item, double amount); // false: there is no such item
    void Add(InventoryItemType, base::Object* definition, double amount);

    Items inventory;
    bool listens = false;
};

}
