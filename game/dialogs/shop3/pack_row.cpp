/*
 * Shows one pack as a row: a click on the row reports the pack through OnPackClicked, while the
 * button takes it. Both use the stored pack, so Init must come first.
 */
#include "game/dialogs/shop3/pack_row.h"

#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"

namespace game
{

void PackRow::Init(PremiumItemDef& of, std::string_view title, std::int32_t graphicID, std::string_view contents)
{
    pack = &of;
    OnClick = Bind(this, [this] { OnPackClicked(*pack); });
    SetClickable(true);
    ShowText(title.empty() ? std::string_view(pack->Name) : title, "Zhavarr20");
    ShowContents(contents);
    if (graphicID > 0)
        ShowGraphic(graphicID);
    ShowTakeButton(*pack);
    price->Init(nullptr, pack, false);
}

void PackRow::PurchaseClicked()
{
    TakePack(PurchaseButton(), *pack, OnPurchased);
}

void PackRow::Clear()
{
    OptionRow::Clear();
    pack = nullptr;
    // Row and callbacks are reset together, so a reused row needs both set anew.
    OnPackClicked = nullptr;
    OnPurchased = nullptr;
}

}
