#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class InventoryItem;

// The potions that a core may use by itself.
class BuffSelector : public engine::Drawable
{
public:
    BuffSelector();
    void Init(OstvarsGameController* controller);
    void Layout(float height); // as wide as its tiles
    Callback<void(std::int32_t buffID)> ClickAction;

private:
    void FillItem(InventoryItem& item, const InventoryItemData& data);

    OstvarsGameController* controller = nullptr;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> line;
    Ref<engine::ScrollWindow<InventoryItemData, InventoryItem>> list;
};

}
