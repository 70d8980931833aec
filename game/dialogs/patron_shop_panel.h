#pragma once

#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"
#include "game/names.h"

namespace game
{

class PatronShopChestDisplay;
class PatronShopItemDisplay;

// A patron's shop: his first five offers side by side, then a row for each of the others.
class PatronShopPanel : public PatronDialogPanel
{
public:
    PatronShopPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    std::int32_t FullHeight() const override;
    void Refresh(); // after amounts have changed
    void ToggleHidden(); // whether what can't be bought any more is listed
    void ScrollToItem(PatronShopItemDef& item); // shows it even if such ones are hidden; a gamepad selects it
    // If the gamepad has selected the row below the offers side by side: to the first of them, not the closest.
    bool GoUpToFirstItem();
    void SliderSliding(bool isSliding); // the list stands still meanwhile
    Callback<void()> ScrollToItemOnLoad; // the dialog's, until its data have come
    Callback<void()> OnLeaving; // chests are opened or the store is shown: the dialog must go

private:
    using Rows = engine::ScrollWindow<engine::Drawable*, engine::Drawable>;

    void FillRows();
    void ShopReset();
    PatronShopItemDisplay* FindRow(const PatronShopItemDef& item) const;
    engine::DrawableButton* FindButton(const PatronShopItemDef& item) const;
    static void Select(engine::DrawableButton&); // by the gamepad

    void PurchaseClicked(PatronShopItemDef& item);
    void BuyForMoney(PatronShopItemDef& item);
    void BoughtForMoney(PatronShopItemDef& item);
    void Bought(PatronShopItemDef& item, const ChestLootList& loot);
    void ShowPurchased(PatronShopItemDef& item);

    Ref<engine::Drawable> Lend(engine::Drawable* row) { return row; }
    void TakeBack(engine::Drawable*) { }

    Ref<engine::Drawable> frame;
    Ref<Rows> rows;
    Ref<ShopCurrencySummaryDisplay> summary;
    Ref<PatronShopChestDisplay> firstItems;
    std::vector<Ref<PatronShopItemDisplay>> items; // those that are listed
    std::int32_t rowWidth = 0;
};

}
