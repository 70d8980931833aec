#pragma once

#include "engine/display/node/drawable.h"
#include "game/console/menu/console_menu_item.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// On consoles: the row of entries that stand in the top bar elsewhere. Reached by BottomBar::ConsoleMenu().
class ConsoleMenuDisplay : public engine::Drawable
{
public:
    ConsoleMenuItem* GetMenuItem(ConsoleMenuType) const; // the first of its type
    void RemoveItem(ConsoleMenuItem*);
    void RemoveItemType(ConsoleMenuType);
    void ShowFamiliarButton();
    void ShowSeasonButton();
    // Each returns the entry that is there already, or a new one.
    ConsoleMenuItem& AddCustomNotification(CustomNotificationInfo&, Callback<void(CustomNotificationInfo&)> clicked);
    ConsoleMenuItem& AddNotification(FlashSale&, Callback<void()> clicked);
    ConsoleMenuItem& AddNotification(UserStreamHandler&, Callback<void()> clicked);
    ConsoleMenuItem& AddNotification(PremiumItemDef&, Callback<void()> clicked, ConsoleMenuType); // a package deal
    // Where drops fly, on the screen. Without the entry: where it was last.
    Vector2 GetInventoryPosition() const;
    Vector2 GetTimeGatePosition() const;
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
};

}
