#pragma once

#include "engine/app/forward.h"
#include "game/battle/forward.h"
#include "game/console/console_row.h"
#include "game/console/menu/console_menu_item.h"
#include "game/defs/forward.h"

namespace game
{

// On consoles: the row of entries that stand in the top bar elsewhere. Reached by BottomBar::ConsoleMenu().
class ConsoleMenuDisplay : public ConsoleRow
{
public:
    explicit ConsoleMenuDisplay(OstvarsGameController*);
    void Init(); // shows the account's present state
    void RemoveEnded(std::optional<ConsoleMenuType> = {}); // what the account no longer has, of this type or of all
    void Clear(); // of the party's events
    std::vector<ConsoleTile*> Tiles() const override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);

    ConsoleMenuItem* GetMenuItem(ConsoleMenuType) const; // the first of its type
    void RemoveItem(ConsoleMenuItem*); // none: does nothing
    void RemoveItemType(ConsoleMenuType);
    void ShowFamiliarButton();
    void ShowSeasonButton();
    // Each returns the entry that is there already, or a new one.
    ConsoleMenuItem& AddCustomNotification(CustomNotificationInfo&, Callback<void(CustomNotificationInfo&)> clicked);
    ConsoleMenuItem& AddNotification(FlashSale&, Callback<void()> clicked);
    ConsoleMenuItem& AddNotification(UserStreamHandler&, Callback<void()> clicked);
    ConsoleMenuItem& AddNotification(PremiumItemDef&, Callback<void()> clicked, ConsoleMenuType); // a package deal
    // Points on the screen to which drops fly. While an entry is missing, its last place.
    Vector2 GetInventoryPosition() const { return PositionOf(ConsoleMenuType::Inventory); }
    Vector2 GetTimeGatePosition() const { return PositionOf(ConsoleMenuType::Timegate); }
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
    Event<void()> OnItemsChanged;
    void PlaceNotifications(); // after the entries have moved; one that would cover another stands above it
    void KeepFree(const Rect& onScreen); // notifications stand above it; empty: nothing is in their way
    void ShowNotifications(bool); // false while something else needs their room

private:
    void ScreenHidden(engine::GameScreen*);
    void EventEnded() { RemoveEnded(ConsoleMenuType::Event); }

    struct Feature;
    static std::span<const Feature> Features();
    void AddFeature(ConsoleMenuType);
    void AddEvents();
    void AddSales();
    ConsoleMenuItem* Find(ConsoleMenuType, std::optional<std::string_view> key) const; // without a key the first
    ConsoleMenuItem& Add(ConsoleMenuEntry);
    ConsoleMenuItem& AddOnly(ConsoleMenuEntry); // in place of another of its type
    Vector2 PositionOf(ConsoleMenuType, std::optional<std::string_view> key = {}) const;

    OstvarsGameController* controller;
    bool listens = false;
    bool notificationsShown = true;
    Rect keptFree; // on the screen
    std::vector<Ref<ConsoleMenuItem>> items; // in their order
    mutable Dictionary<ConsoleMenuType, Vector2> positions; // the last ones
};

}
