/*
 * Puts the price of a patron's shop item on its buy button: either an amount of the patron's
 * currency with its icon, or the price of a premium item, with the usual price struck out above
 * the button while a deal is on sale. Init can be called again for another item, so it first
 * clears what the last one left. With a gamepad, the right stick is passed on to Amount while that
 * is visible, and selecting the button brings up a hint for it.
 */
#include "game/dialogs/patrons/patron_price_button.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

PatronPriceButton::PatronPriceButton(Vector2 size)
    : DrawableButton("Button_SimpleGreen", " "),
      size(size),
      usualPrice(engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::LighterGrey})),
      strike(engine::AddBox(*this, {}, UIConstants::Red)),
      discount(engine::AddLabel(*this, "", "Verdana12", {.outlined = true, .color = UIConstants::LightGreen}))
{
    MatchTextSize = false;
    SetDimensions(std::int32_t(size.x), std::int32_t(size.y));
    strike->SetMouseEnabled(false);
}

void PatronPriceButton::Init(PatronShopItemDef& of, const PatronDef& patron)
{
    item = &of;
    SetName("buy " + of.Name);
    SetEnabled(of.CanPurchase());
    // Hidden for every item at first; ShowSale brings them back only for a deal on sale.
    for (engine::Drawable* const part : {usualPrice.Get(), strike.Get(), discount.Get()})
        part->SetVisible(false);
    const bool isPremium = of.GetCost().IsPremium();
    RemoveIcon(); // a button places its label only while it has no icon
    TextOffsetX = isPremium ? 0 : 11;
    // Has to stand between removing and setting the icon, or the new label wouldn't be placed.
    ShowPrice();
    if (!isPremium) {
        SetIcon(patron.CurrencyGraphicID, 10);
        SetIconOffset(-28, 0);
    }
}

void PatronPriceButton::ShowPrice()
{
    const ShopCost& cost = item->GetCost();
    if (!cost.IsPremium()) {
        SetButtonText("x" + cost.PatronCurrencyString(), "Zhavarr14");
        return;
    }
    // A deal takes precedence over the item's definition in the data set; if neither is found, the
    // button gets the general shop text instead of a price.
    const PremiumItemDef* const deal
        = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(cost.PremiumItemID);
    const PremiumItemDef* const offer
        = deal ? deal : OstvarsGameDataSet::Instance().GetPremiumItemDefByID(cost.PremiumItemID);
    SetButtonText(offer ? offer->DisplayCost() : game::Text("SHOP_TEXT"_sym, "Shop"), "Zhavarr14");
    if (deal && deal->Sale())
        ShowSale(*deal);
}

bool PatronPriceButton::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return axis == engine::GamepadAxis::RightStick && Amount && Amount->Visible()
        && Amount->OnGamepadAxis(axis, mode, stick);
}

bool PatronPriceButton::OnGamepadSelectionChanged(bool selected)
{
    const bool choosesAmount = selected && Amount && Amount->Visible();
    // Made at the first need and only shown or hidden from then on. It stands in a square to the
    // right of the button: for a button of 160 by 48, from x 166 to 214.
    if (choosesAmount && !amountHint) {
        amountHint = New<engine::ConsoleButton>();
        amountHint->Init(engine::ConsoleButtonData("[RightStick]", "Zhavarr20"));
        addChild(amountHint);
        engine::Arrangement(amountHint).PlaceInMiddleOf({size.x + 6, 0, size.y, size.y});
    }
    if (amountHint)
        amountHint->SetVisible(choosesAmount);
    if (selected)
        Reason.Show();
    else
        Reason.Hide();
    return DrawableButton::OnGamepadSelectionChanged(selected);
}

void PatronPriceButton::ShowSale(const PremiumItemDef& deal)
{
    for (engine::Drawable* const part : {usualPrice.Get(), strike.Get(), discount.Get()})
        part->SetVisible(true);
    engine::ChangeText(*usualPrice, deal.DisplayBaseCost());
    engine::ChangeText(*discount, deal.DiscountText());
    const float height = std::ceil(usualPrice->TextHeight());
    // The negative y puts the row above the button: texts 15 high reach from -17 to -2.
    engine::Row(6, {usualPrice, discount}).PlaceInMiddleOf({0, -height - 2, size.x, height});
    // Comes after the text is set and the row arranged, since the line takes its width and
    // position from the label. For a height of 15 it lies 7 below the label's top.
    strike->Sprite().SetAsBox(std::int32_t(usualPrice->TextWidth()), 2, UIConstants::Red);
    strike->SetPosition(usualPrice->Position() + Vector2{0, std::floor(height / 2)});
}

}
