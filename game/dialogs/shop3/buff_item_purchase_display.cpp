/*
 * Fills a single row with the buff of a shop item, lets a slider set the amount and buys it once
 * the player confirms. The display's Init passes its callbacks to the row, fills it and clicks it
 * at once. PurchaseClicked then asks for confirmation, Buy sends the order to the shop handler and
 * Purchased takes the result. The pointer buff serves as the mark of what the row shows: each
 * answer is compared with it before the row is touched.
 */
#include "game/dialogs/shop3/buff_item_purchase_display.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/cost.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/widgets/slider.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t mostAtOnce = 50; // without a stock

}

// --- The row

void BuffOptionRow::Init(ShopItemDef& of)
{
    item = nullptr;
    // The first loot entry names the buff. For another type, no loot or an unknown buff the row
    // stays without an item, and PurchaseClicked does nothing.
    buff = of.Type != "corrupted_gem" || of.LootDetails.empty()
        ? nullptr
        : OstvarsGameDataSet::Instance().GetBuffDefByID(of.LootDetails.front()->AddBuffID);
    HideSlider();
    if (!buff)
        return;
    item = &of;
    OnClick = Bind(this, [this] { OnItemClicked(*item->LootDetails.front()); });
    SetClickable(true);
    ShowGraphic(buff->Graphic);
    ShowText(buff->Name);
    if (item->Prices.empty())
        return;
    const Cost& cost = *item->Prices.front();
    price->Init(&cost, nullptr, false);
    ShowBuyButton(cost);
    const std::int32_t stock = item->UserRemainingStock < 1 ? mostAtOnce : item->UserRemainingStock;
    // What the user can pay for, limited by the stock: 100 at a price of 30 gives 3, and 1000
    // gives 33, which a stock of 5 cuts to 5. A price of 0 isn't divided by and gives 1.
    const std::int32_t most
        = cost.Amount > 0 ? std::int32_t(std::min(cost.UserAmount() / cost.Amount, Quad(stock))) : 1;
    amount = 1;
    if (most < 2)
        return;
    Slider& slider = ShowSlider();
    slider.SetShowValue(true); // nothing else tells how many are wanted
    slider.Init(amount, 1, most, {}, true);
}

void BuffOptionRow::SliderChanged(std::int32_t to)
{
    amount = to;
    price->Init(item->Prices.front(), nullptr, false, amount);
}

void BuffOptionRow::PurchaseClicked()
{
    if (!item)
        return;
    // Stays disabled until the player declines or the purchase is answered, so the same order
    // can't be started twice meanwhile.
    PurchaseButton().SetEnabled(false);
    GameDialogs::Instance().ShowConfirmPurchaseDialog(buff->InventoryGraphic, buff->Name, item->Prices.front(),
        Bind(this,
            [this, wanted = buff, id = item->TypeID](bool yes, std::int32_t count) {
                if (yes)
                    Buy(*wanted, id, count);
                else if (buff == wanted)
                    PurchaseButton().SetEnabled(true);
            }),
        amount);
}

// The row may show something else by the time of an answer, since the shop lends its rows again.
void BuffOptionRow::Buy(BuffDef& wanted, std::int32_t itemID, std::int32_t count)
{
    UserData::Instance().ShopHandler().PurchaseCorruptedGemShopItem(itemID, count,
        Bind(this,
            [this, bought = &wanted](bool success, const ChestLootList& loot) { Purchased(*bought, success, loot); }));
}

void BuffOptionRow::Purchased(const BuffDef& bought, bool success, const ChestLootList& loot)
{
    if (buff != &bought) // the player has left it, and sees no cards
        return UserData::Instance().LootHandler().CreditUnshown(loot);
    PurchaseButton().SetEnabled(true);
    if (!success)
        return;
    const Callback<void(const ChestLootList&)> purchased = OnPurchased; // a copy: the callback may clear this row
    // Works out the limits again after the purchase; the slider may appear or go, hence the new
    // layout. Init sets the pointer item to null, but its argument refers to the definition itself
    // and stays valid.
    Init(*item);
    Layout(Width(), Height(), rowScale);
    purchased(loot);
}

void BuffOptionRow::Clear()
{
    OptionRow::Clear();
    item = nullptr;
    buff = nullptr;
    OnItemClicked = nullptr;
    OnPurchased = nullptr;
}

// --- The display

BuffItemPurchaseDisplay::BuffItemPurchaseDisplay() : row(New<BuffOptionRow>())
{
    addChild(row);
}

void BuffItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    // Must come after Clear, which drops both callbacks, and before the click below, which uses
    // the first.
    row->OnItemClicked = OnItemClicked;
    row->OnPurchased = OnPurchased;
    row->SetRowTint(ShopDisplayItemDef::RarityColors(shown.Item->GetRarity()));
    row->Init(*shown.Item);
    row->ClickOnHover = engine::IsConsole();
    // Comes last, since the click reports the first loot entry of the item that Init has just set.
    row->Clicked();
}

void BuffItemPurchaseDisplay::Layout(float width, float scale)
{
    row->Layout(width, 100 * scale, scale);
    height = row->Height();
}

void BuffItemPurchaseDisplay::Clear()
{
    row->Clear();
}

engine::GamepadElements BuffItemPurchaseDisplay::GetAllGamepadElements() const
{
    return {row};
}

}
