/*
 * Couples the card of one shop item with the view beside it: a choice on the card clears the view
 * and fills it again, and a purchase goes from the card to the view and then to the owner. Init
 * must come before a Layout with a positive width, since both layout steps read the shown item.
 * Layout keeps size and scale, so that a later choice can lay out its part without the owner.
 */
#include "game/dialogs/shop3/purchase_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/dialogs/shop3/view_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"

namespace game
{

namespace
{

constexpr Vector2 backSize{48, 96};
constexpr float largestCard = 1.5f; // of its size on the shelf
constexpr float leastCard = 0.65f; // in less, texts can't be read
constexpr float cardPlace = 0.1f; // of the width

}

PurchasePanel::PurchasePanel() : view(New<ViewDisplay>()), card(New<ItemDisplay>())
{
    addChild(view);
    addChild(card);
    backButton = engine::AddButton(*this, "Button_Blue", "", backSize);
    backButton->SetName("back");
    backButton->OnClick = Bind(this, [this] { OnBackClicked(); });
    backButton->SetIcon("Icon_ScrollArrow", 8);
    if (engine::IsConsole()) {
        backButton->SetConsoleButton(engine::GamepadButton::B);
        backButton->OnGamepadSelectionChanged(false); // hides the prompt: the menu's upper edge shows the same one
    }
}

bool PurchasePanel::IsBackAllowed() const
{
    return backButton->Enabled();
}

// The callbacks are in place before the card's Init, so that a choice reported from there already
// reaches this panel.
void PurchasePanel::Init(ShopDisplayItemDef& to)
{
    shown = &to;
    card->OnChestLootClicked = Bind<&PurchasePanel::ShowLoot>(this);
    card->OnPackClicked = Bind<&PurchasePanel::ShowPack>(this);
    card->OnChestsStartPurchase = Bind<&PurchasePanel::PurchaseStarts>(this);
    card->OnPurchased = Bind<&PurchasePanel::Purchased>(this);
    card->Init(to);
    backButton->SetEnabled(!to.DisableBackButton && !to.Item->DisableBackButton);
    // A flash sale fills the view at once, without a choice on the card.
    if (to.Item->Type == "flash_sale")
        view->InitWildOfferDisplay(to);
}

void PurchasePanel::ShowLoot(ChestLootDetails& loot)
{
    if (shown->ShowPackItems) {
        // New details may change the card's height, so it is fitted and centred again.
        card->SetDetails(loot);
        LayoutCard();
    }
    view->Clear();
    view->OnViewItem = OnViewItem;
    view->Init(loot, *shown, nullptr);
    LayoutView();
}

void PurchasePanel::ShowPack(PremiumItemDef& pack)
{
    view->Clear();
    view->OnViewItem = OnViewItem;
    view->Init(*shown, pack);
    LayoutView();
}

void PurchasePanel::PurchaseStarts(ChestTypeDef& chest, std::int32_t amount)
{
    purchasedChest = &chest;
    purchasedAmount = amount;
}

void PurchasePanel::Purchased(const ChestLootList& loot)
{
    // The exchange empties both fields: a second report without a new start gives the view null
    // and 0. The owner comes last, as its callback may clear this panel.
    view->Purchased(std::exchange(purchasedChest, nullptr), std::exchange(purchasedAmount, 0));
    OnPurchased(loot);
}

void PurchasePanel::Clear()
{
    purchasedChest = nullptr;
    purchasedAmount = 0;
    card->Clear();
    view->Clear();
}

// --- Layout

void PurchasePanel::Layout(float width, float height, float toScale)
{
    scale = toScale;
    size = {width, height};
    LayoutCard();
    LayoutView();
    // The button stands in the middle of the strip left of the card: a width of 1000 at scale 1
    // leaves 100, so a button 48 wide starts at 26.
    const float cardX = cardPlace * width, wide = backSize.x * scale;
    backButton->SetDimensions(std::int32_t(wide), std::int32_t(backSize.y * scale));
    backButton->SetPosition({(cardX - wide) / 2, (height - backSize.y * scale) / 2});
}

void PurchasePanel::LayoutCard()
{
    // Before the first layout there is nothing to fit into, and a choice on the card can come that
    // early.
    if (size.x <= 0)
        return;
    const auto layout = [this](float cardScale) {
        const Vector2 usual = shown->GetSize() * cardScale;
        card->Layout(usual.x, usual.y, cardScale);
    };
    layout(largestCard * scale);
    // The height is known only after a layout at full size. At scale 1, a card 800 high in 600
    // gets 1.5 * 0.75 = 1.125; one 1800 high would need 0.5 but stops at 0.65 and sticks out
    // evenly above and below.
    if (card->Height() > size.y)
        layout(largestCard * scale * std::max(size.y / card->Height(), leastCard / largestCard));
    card->SetPosition({cardPlace * size.x, (size.y - card->Height()) / 2});
}

void PurchasePanel::LayoutView()
{
    if (size.x <= 0)
        return;
    // With width 1000, scale 1 and an item 200 wide, the view starts at 100 + 300 = 400 and gets
    // the other 600.
    const float x = card->X() + shown->GetSize().x * largestCard * scale; // wherever a tall card ends
    view->Layout(size.x - x, size.y, scale);
    view->SetPosition({x, 0});
}

// --- Gamepad

engine::GamepadElements PurchasePanel::GetAllGamepadElements() const
{
    return card->GetAllGamepadElements();
}

engine::IGamepadElement* PurchasePanel::GetDefaultGamepadElement() const
{
    return card->GetDefaultGamepadElement();
}

bool PurchasePanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The first that takes the button ends the chain; back is asked only while it is enabled.
    return view->OnGamepadButton(button, mode) || (IsBackAllowed() && backButton->OnGamepadButton(button, mode))
        || card->OnGamepadOwnerButton(button, mode);
}

bool PurchasePanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return card->OnGamepadOwnerAxis(axis, mode, stick);
}

}
