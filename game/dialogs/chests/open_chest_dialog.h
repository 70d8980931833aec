#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class OpenChestDialog : public engine::Dialog
{
public:
    void Show(OstvarsGameController* controller, ChestLootList);
    void Show(OstvarsGameController* controller, const ChestItemDetails&);
    bool IsIdle() const;
    bool ReadyToOpen() const;
    void OpenLoot(ChestTypeDef&, ChestPack*, Callback<void()> extraCardsShown, std::int32_t count);
    void SetInitialLoot(
        ChestLootList, std::string_view returnKey, Symbol returnCategory, std::string_view returnItemKey);
    void OpenInitialLoot(); // what was set before
    void TryQueuedActions();
    void SetDiceRoll(std::int32_t);
    void StartShowTimer();
    void UpdateSidebar();
    void SidebarChestClicked(ChestTypeDef&, ChestPack*);
    void VisitShopClicked();
    void CodeLockboxClicked();
};

}
