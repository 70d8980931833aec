#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"
#include "game/names.h"

namespace engine
{
template <class TData, class TClip>
class ScrollWindow;
}

namespace game
{

class PatronShopChestDisplay;
class PatronShopItemDisplay;

// A patron's shop: his first five offers side by side, then a row for each of the others.
class PatronShopPanel : public PatronDialogPanel
{
public:
    explicit PatronShopPanel(Callback<void(PatronShopItemDef&)> purchase);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Refresh(); // after amounts have changed
    void PurchaseClicked(PatronShopItemDef& item);
    void ShowPurchased(PatronShopItemDef& item);
    void ScrollToItem(PatronShopItemDef& item); // shows it even if such ones are hidden
    void SliderSliding(bool isSliding); // the list stands still meanwhile
    Callback<void()> ScrollToItemOnLoad; // the dialog's, until its data have come

private:
    using Rows = engine::ScrollWindow<engine::Drawable*, engine::Drawable>;

    void FillRows();
    void ToggleHidden();
    PatronShopItemDisplay* FindRow(const PatronShopItemDef& item) const;
    Ref<engine::Drawable> Lend(engine::Drawable* row) { return row; }
    void TakeBack(engine::Drawable*) { }

    Callback<void(PatronShopItemDef&)> purchase;
    Ref<engine::Drawable> frame;
    Ref<Rows> rows;
    Ref<ShopCurrencySummaryDisplay> summary;
    Ref<PatronShopChestDisplay> firstItems;
    std::vector<Ref<PatronShopItemDisplay>> items; // those that are listed
    std::int32_t rowWidth = 0;
};

}
