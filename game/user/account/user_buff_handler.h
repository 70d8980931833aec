#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// The potions that the account holds, each a BuffDef of its own with InventoryAmount.
class UserBuffHandler : public UserDataHandler
{
public:
    BuffDef* GetInventoryBuff(std::int32_t id, bool createIfNotFound = false) const;
    std::int32_t GetInventoryAmount(std::int32_t id) const;
    std::int32_t GetNumInventoryBuffs() const; // sum
    std::vector<Ref<BuffDef>> InventoryBuffs() const;
    std::vector<Ref<BuffDef>> BuffsForInventory() const; // in the order shown
    // Copies while background parties reserve some: change amounts through the handler.
    std::vector<Ref<BuffDef>> BuffsForTikkor() const;
    Dictionary<std::int32_t, Ref<BuffDef>> InventoryBuffsByID() const;
    BuffDef* GetPigmentBuffByID(std::uint32_t pigmentID) const;
    void SetBuffInventoryCount(std::int32_t id, std::int32_t count);
    void AddBuffInventory(std::int32_t id, std::int32_t amount); // raise the events when it changed
    // One after the other; false when it stopped early.
    bool UserActivateBuff(OstvarsGameController&, std::int32_t id, bool consume, std::int32_t amount, bool applyEffect);
    bool UseBuffWithoutActivating(std::int32_t id); // takes one; false when none is there
    std::int32_t LastBuffUsedID() const;
    Dictionary<std::int32_t, Dictionary<std::int32_t, std::int32_t>> BackgroundProgressPotionCache;
};

}
