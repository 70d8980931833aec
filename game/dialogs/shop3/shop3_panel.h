#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/shop3/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class DrawableButton;
class ScalingText;
}

namespace game
{

class ShopCurrencyDisplay;

// The whole shop: one category with its items as cards, or one item with what buys it. A dialog, or the menu of
// consoles, holds it.
//
// Its sources are split: shop3_panel.cpp (what it shows) and shop3_panel_layout.cpp (layout, gamepad).
class Shop3Panel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    Shop3Panel();
    base::Object& AsObject() override { return *this; }

    // At each opening; asks the server. `chests` may be none, and the item's key empty.
    void Init(OpenChestDialog* chests, Symbol category, std::string_view itemKey);
    void ShowItem(std::string_view itemKey, Callback<void()> purchased = {}); // also before the shop has loaded
    void ShowItems(std::vector<std::string> itemKeys); // only these, in the current category
    void SelectItem(std::string_view itemKey) { wantedKey = itemKey; } // for a gamepad, when the shop has loaded
    void Close(); // it may still be seen until Clear: what the server answers changes nothing
    void Clear();
    bool IsShopLoaded() const { return state == State::Loaded; }
    PurchasePanel& GetPurchasePanel() const { return *purchasePanel; }
    void Leave(); // the item, or else the shop

    // For who holds it.
    Callback<void()> ColorModeChanged;
    Callback<void()> OnShopLoaded;
    Callback<void()> OnLoadFailed; // the player has been told
    Callback<void(ShopCategoryDef*)> OnCategoryChanged;
    Callback<void(bool instant, Callback<void()> hidden)> HideParentDialog; // not set: chests open over that dialog
    Callback<void()> OnChestsClosed; // those that were opened from here

    void Layout(float width, float height, float scale);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    enum class State : std::uint8_t { Idle, Loading, Loaded };
    enum class Redraw : std::uint8_t { IfChanged, Always, Return }; // Return: its only item stays closed
    struct FilterSortData {
        std::vector<std::string> Filters;
        Symbol Sort;
        bool SortAscend = false;
    };

    void PricesChanged();
    void RefreshShop();
    bool IsListed() const;
    void AwaitEndOfOffer();
    void OfferEnded();
    void ShopLoaded(bool success);
    void RefreshView();
    void ShowCategory(Symbol name, std::vector<std::string> itemKeys, Redraw redraw);
    std::vector<ShopItemDef*> ItemsToShow(const ShopCategoryDef* category) const;
    void ShowTitle(const ShopCategoryDef* category); // or none
    void CategorySelected(ShopCategoryDef& category);
    void ShowPurchasePanel(std::string_view itemKey, Redraw redraw);
    void ClearView();
    void ItemClicked(ShopItemDef& item);
    void Purchased(const ChestLootList& loot);
    void Claimed();
    void InitFilters();
    void FilterSortChanged();

    void OpenChests();
    void ChestDialogShown();
    void ChestDialogHidden();
    void OpenChestsWhenReady();
    void UnlockClicked();
    void BackClicked();
    void ToggleColorMode();
    void ShowColorModeText();
    void ShowOdds();

    void PlaceCurrencies();
    void LayoutView();

    Ref<engine::Drawable> content;
    Ref<engine::Drawable> topPanel;
    Ref<engine::ScalingText> title;
    Ref<CategoryBar> categoryBar;
    Ref<engine::DrawableButton> chestButton; // none on consoles, like the close button
    Ref<engine::DrawableButton> modeButton;
    Ref<engine::DrawableButton> unlockButton;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::DrawableButton> oddsButton;
    Ref<ShopCurrencyDisplay> gems;
    Ref<ShopCurrencyDisplay> tokens; // shown while an event has some
    Ref<FiltersDisplay> filters;
    Ref<engine::Drawable> loadingGraphic;
    Ref<CategoryPanel> categoryPanel;
    Ref<PurchasePanel> purchasePanel;
    Ref<EmergenceEventDisplay> emergence; // beside what is sold for corrupted gems
    Ref<LayoutDef> odds;

    State state = State::Idle;
    base::Subscriptions listen; // while it is open
    engine::SimpleTimer offerEnds; // the next one
    bool isOutdated = false; // the category asks for its wares anew when it is shown
    Symbol category;
    std::vector<std::string> shownKeys; // all items of the category when empty
    std::string itemKey; // wanted in the purchase panel, perhaps before it is known
    std::string listedKey; // of the item that was shown when the shop was asked for, if its category had it
    std::string wantedKey; // of the item to select when the shop has loaded
    std::string openedKey; // with the callback of who wanted to see it
    Callback<void()> openedItemPurchased;
    Dictionary<Symbol, FilterSortData> choices; // by category, for the whole run
    std::string priorityCategory; // the server answers for them first
    std::string priorityItem;

    // Chests are opened when the shop has gone and their dialog has come.
    Weak<OpenChestDialog> chestDialog;
    bool shopHidden = true;
    bool chestsShown = true;
    bool wantsUnlock = false;
    ChestLootList lootToOpen;

    Vector2 size;
    float scale = 1;
};

}
