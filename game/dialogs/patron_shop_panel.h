#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"
#include "game/names.h"

namespace game
{

class PatronShopPanel : public PatronDialogPanel
{
public:
    explicit PatronShopPanel(Callback<void(PatronShopItemDef&)> purchase);
    void Refresh();
    void ScrollToItem(PatronShopItemDef&);
    void ShowPurchased(PatronShopItemDef&);
    void PurchaseClicked(PatronShopItemDef&);
    void SliderSliding(bool);
    Callback<void()> ScrollToItemOnLoad;
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
};

}
