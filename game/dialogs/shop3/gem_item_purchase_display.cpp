/*
 * Shows one shop item with its icon, price and buy button, and sends the purchase to the user
 * handler that fits the item's type. Init fills the children and comes before Layout, which stacks
 * them downwards by their measured heights. A click disables the button and starts a request; the
 * answer reaches Bought, which checks that the same item is still shown before it hands the loot
 * to OnPurchased. Clear sets `item` to null, and both buying methods test for that.
 */
#include "game/dialogs/shop3/gem_item_purchase_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

constexpr float iconSize = 128;
constexpr Vector2 buttonSize{128, 56};

}

GemItemPurchaseDisplay::GemItemPurchaseDisplay()
    : heading(New<engine::ScalingText>()),
      icon(New<Box>()),
      price(New<PriceDisplay>()),
      missing(New<engine::ScalingText>()),
      buyButton(engine::AddButton(*this, "Button_Green", "", buttonSize))
{
    addChild(heading);
    addChild(icon);
    addChild(price);
    addChild(missing);
    buyButton->SetName("buy");
    buyButton->OnClick = Bind<&GemItemPurchaseDisplay::BuyClicked>(this);
}

void GemItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    item = shown.Item;
    // A key that is empty or only blanks gives way to the item's type, such as "hero". The item's
    // name is the default text for either key.
    const std::string& key = base::Trim(shown.GemItemTopTextKey).empty() ? item->Type : shown.GemItemTopTextKey;
    heading->SetText(game::Text(Symbol(key), item->Name), "Zhavarr22", "center");
    icon->SetBackgroundTint(shown.BorderColor());
    icon->SetUniformGraphicByID(item->IconGraphicID > 0 ? item->IconGraphicID : item->GraphicID);
    // Only the first price counts, and null means there is none. A hero for 500 gems that also has
    // an entry in UserItems shows the 500; with a fiat price or none, the first entry of UserItems
    // sets what is shown.
    const Cost* const cost = item->Prices.empty() ? nullptr : item->Prices.front().Get();
    const bool isThere = !IsAwaitedGift(*item);
    // A hero may also come in packs, which are sold elsewhere: the button takes what the hero costs.
    if (!isThere)
        price->Init(AwaitedGiftText());
    else if (item->UserItems.empty() || (cost && cost->Type != CostType::Fiat && cost->Amount > 0))
        price->Init(cost, nullptr, false);
    else
        price->Init(nullptr, item->UserItems.front(), false);
    buyButton->SetButtonText(
        item->Type == "free_claim" ? TakeText() : game::Text("buy_now_button"_sym, "Buy"), "Zhavarr22");
    if (engine::IsConsole())
        buyButton->SetConsoleButton(engine::GamepadButton::A); // shows the prompt again, which selections hide
    // An item without a cost has nothing to meet, so it can be taken unless it is an awaited gift
    // or was already bought.
    buyButton->SetEnabled(isThere && !item->IsPurchased && (!cost || cost->Met()));
    if (cost && !item->IsPurchased)
        PriceDisplay::ShowMissing(*missing, *cost);
    // The first piece of loot is reported as clicked at once, without waiting for the player to
    // choose one.
    if (!item->LootDetails.empty())
        OnItemClicked(*item->LootDetails.front());
}

// `y` is the top of the next child. With a width of 300 and a scale of 1, the icon and the button
// are both 128 wide and start at x = 86; the heading and the missing text use the whole width.
void GemItemPurchaseDisplay::Layout(float width, float scale)
{
    const float gap = 8 * scale, picture = iconSize * scale;
    const Vector2 button = buttonSize * scale;
    heading->LayoutLine(width, scale, 1, "center");
    float y = heading->TextHeight() + gap;
    icon->Layout(picture, picture, scale);
    icon->SetPosition({(width - picture) / 2, y});
    y += picture + 2 * gap;
    price->Layout(scale);
    price->SetPosition({(width - price->Width()) / 2, y});
    y += price->Height() + gap;
    // Without this text neither its line nor its gap is reserved, and the button moves up.
    if (!missing->Text().empty()) {
        missing->LayoutLine(width, scale, 1, "center");
        missing->SetPosition({0, y});
        y += missing->TextHeight() + gap;
    }
    buyButton->SetDimensions(std::int32_t(button.x), std::int32_t(button.y));
    buyButton->SetPosition({(width - button.x) / 2, y});
    height = y + button.y;
}

void GemItemPurchaseDisplay::Clear()
{
    item = nullptr;
    heading->Clear();
    icon->Clear();
    price->Clear();
    missing->Clear();
}

engine::IGamepadElement* GemItemPurchaseDisplay::BuyButton() const
{
    return buyButton;
}

bool GemItemPurchaseDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return buyButton->OnGamepadButton(button, mode);
}

// --- Buying

void GemItemPurchaseDisplay::BuyClicked()
{
    if (!item)
        return;
    // Disabled before the request goes out, so that a second click can't buy the item twice.
    // Bought decides whether it works again.
    buyButton->SetEnabled(false);
    UserData& user = UserData::Instance();
    // The key is captured now, because `item` may be null or point to another item when the answer
    // comes.
    const Callback<void(const ChestLootList&)> bought
        = Bind(this, [this, key = item->Key()](const ChestLootList& loot) { Bought(key, loot); });
    const std::int32_t id = item->TypeID;
    // The type selects the handler, and each request ends in the same callback. For corrupted gems
    // the success flag is dropped, since Bought goes by whether the loot is empty.
    if (item->Type == "hero")
        user.HeroHandler().BuyHero(id, bought);
    else if (item->Type == "skin")
        user.HeroHandler().BuyHeroSkin(id, bought);
    else if (item->Type == "familiar")
        user.FamiliarHandler().BuyFamiliar(id, bought);
    else if (item->Type == "familiar_skin")
        user.FamiliarHandler().BuyFamiliarSkin(id, bought);
    else if (item->Type == "click_skin")
        user.ClickSkinHandler().BuyClickSkin(id, bought);
    else if (item->Type == "corrupted_gem")
        user.ShopHandler().PurchaseCorruptedGemShopItem(
            id, 1, Bind(this, [bought](bool, const ChestLootList& loot) { bought(loot); }));
    else if (item->Type == "free_claim")
        user.ShopHandler().ClaimFreeItem(id, bought);
}

void GemItemPurchaseDisplay::Bought(std::string_view key, const ChestLootList& loot)
{
    if (!item || item->Key() != key) // the player has left it, and sees no cards
        return UserData::Instance().LootHandler().CreditUnshown(loot);
    // Empty loot means that nothing was bought, so the player may try again. Items for corrupted
    // gems can be bought repeatedly, but a hero that was just bought leaves the button disabled.
    // Either way the first price must still be met after the purchase.
    const bool mayBuyAgain = loot.empty() || item->Type == "corrupted_gem";
    buyButton->SetEnabled(mayBuyAgain && (item->Prices.empty() || item->Prices.front()->Met()));
    const Callback<void(const ChestLootList&)> purchased = OnPurchased; // a copy: the callback may clear this display
    if (!loot.empty())
        purchased(loot);
}

}
