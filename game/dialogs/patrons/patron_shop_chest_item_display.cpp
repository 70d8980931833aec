/*
 * Sells one offer from a card, singly or in an amount set with a slider. That amount lives in the
 * offer's own cost, where the slider writes it and the purchase reads it. Init resets it, fills
 * the card and lets InitSlider decide whether the slider takes the place of the description. A
 * purchase of more than one asks for confirmation before the callback gets the offer.
 */
#include "game/dialogs/patrons/patron_shop_chest_item_display.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/patrons/patron_price_button.h"
#include "game/dialogs/shop/banner_highlight.h"
#include "game/dialogs/widgets/border_flair.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/float_text.h"

namespace game
{

using engine::Utils::Replace;

namespace
{

constexpr float padding = 8, bannerHeight = 30;
constexpr Vector2 buttonSize{120, 42};
constexpr float focusRing = 9; // room for it round the button
constexpr std::int32_t mostAtOnce = 100, sliderHeight = 32;

}

PatronShopChestItemDisplay::PatronShopChestItemDisplay(std::int32_t index)
    : panel(engine::AddPanel(*this, "ContainerBox2")),
      frame(engine::AddPanel(*this, "PatronChestBackground")),
      icon(engine::AddIcon(*this, "", {72, 72})),
      banner(engine::AddPanel(*this, "Shop2ButtonBanner")),
      highlight(New<BannerHighlight>()),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .outlined = true})),
      description(engine::AddLabel(*this, "", "Verdana11", {.align = "center"})),
      stars(New<BorderFlair>()),
      topStar(engine::AddGraphic(*this, "SpecialStarFlairT")),
      purchaseButton(New<PatronPriceButton>(buttonSize)),
      plusText(New<FloatText>())
{
    IsGamepadTraversible = true;
    frame->SetVisible(index > 0 && !engine::IsConsole());
    // Indexes 1 to 4 use sequences 0 to 3, and later ones stay at 3. The first card's frame is
    // hidden.
    frame->SetSequence(std::min(index, 4) - 1);
    banner->SetTint(Color::FromHex(0x3f6cae));
    // Directly above the banner in the child order, and so still below the name, which was added
    // after it.
    addChildAt(highlight, getChildIndex(banner) + 1);
    stars->SetVisible(index >= 3 && !engine::IsConsole());
    topStar->SetVisible(index >= 4 && !engine::IsConsole());
    // At index 3 the flair shows without these corners.
    if (index >= 4)
        stars->Init("SpecialStarFlairTL", "SpecialStarFlairTR", "SpecialStarFlairBL", "SpecialStarFlairBR");
    addChild(stars);
    addChild(purchaseButton);
    purchaseButton->OnClick = Bind<&PatronShopChestItemDisplay::PurchaseClicked>(this);
}

void PatronShopChestItemDisplay::Init(
    PatronShopItemDef& item, PatronDef& patron, Callback<void(PatronShopItemDef&)> purchase)
{
    shopItem = &item;
    onPurchase = std::move(purchase);
    icon->SetGraphicByID(item.GraphicID);
    engine::ChangeText(*name, item.Name);
    engine::ChangeText(*description, item.Description);
    // An amount set by an earlier slider would otherwise still stand in the cost.
    item.GetCost().CurrentAmount = 1;
    purchaseButton->Init(item, patron);
    purchaseButton->Reason.SetText(item.ReasonText(patron));
    InitSlider(patron);
}

void PatronShopChestItemDisplay::InitSlider(const PatronDef& patron)
{
    const double price = shopItem->GetCost().PatronCurrency;
    // How many the patron's currency pays for: 450 at a price of 100 gives 4.5, which becomes 4
    // for the slider. Free and premium offers give 0 and so never get one.
    double most = price > 0 && !shopItem->GetCost().IsPremium() ? patron.CurrencyCurrentAmount / price : 0;
    most = std::min<double>(most, mostAtOnce);
    // The available amount counts only where the offer has a limit.
    if (shopItem->MaxPerWeek > 0 || shopItem->MaxPurchases > 0)
        most = std::min<double>(most, shopItem->AvailableAmount);
    // Below 2 there is nothing to choose: 1.9 still buys just one.
    const bool isShown = most >= 2 && shopItem->CanPurchase();
    description->SetVisible(!isShown);
    if (amount)
        amount->SetVisible(isShown);
    if (!isShown)
        return;
    const std::int32_t before = amount ? amount->Value() : 1;
    // Made when first needed, then kept and only hidden or shown, so its callbacks are bound once.
    if (!amount) {
        amount = New<Slider>();
        // The gamepad selection stays on the purchase button, which moves the slider through its
        // weak reference.
        amount->TakesFocus = false;
        purchaseButton->Amount = amount;
        addChild(amount);
        amount->OnChange = Bind<&PatronShopChestItemDisplay::AmountChanged>(this);
        amount->OnSliderClicked = Bind<&PatronShopChestItemDisplay::AmountPressed>(this);
        amount->OnRelease = Bind<&PatronShopChestItemDisplay::AmountReleased>(this);
    }
    amount->Init(before, 1, std::int32_t(most));
}

void PatronShopChestItemDisplay::AmountChanged(std::int32_t to)
{
    shopItem->GetCost().CurrentAmount = to;
    // Comes after the new amount is stored, as the button is told only that it has changed, not to
    // what.
    purchaseButton->ShowPrice();
}

void PatronShopChestItemDisplay::PurchaseClicked()
{
    // Taken at the click, so that ShowPlusOne tells this amount even if the slider moves later.
    lastAmount = shopItem->GetCost().CurrentAmount;
    if (lastAmount <= 1) {
        onPurchase(*shopItem);
        return;
    }
    const PatronDef* const patron = UserData::Instance().PatronHandler().GetPatronByID(shopItem->PatronID);
    std::string question = game::Text("really_spend_patron_currency"_sym, "Buy $count for $amount $currency?");
    question = Replace(question, "$amount", shopItem->GetCost().PatronCurrencyString());
    question = Replace(question, "$count", lastAmount);
    // The lookup may find no patron; the question then goes without a currency name.
    question = Replace(question, "$currency", patron ? patron->CurrencyNamePlural : "");
    GameDialogs::Instance().ShowGenericConfirmationDialog(question,
        {.yesText = game::Text("YES_TEXT"_sym, "Yes"),
            .noText = game::Text("NO_TEXT"_sym, "No"),
            // The card may show another patron's offer by then.
            .confirm = Bind(this, [this, item = Ref(shopItem), count = lastAmount] {
                // The slider or another Init may have changed the amount while the dialog was
                // open. The count that was confirmed is put back, and the captured Ref keeps the
                // offer alive until then.
                item->GetCost().CurrentAmount = count;
                onPurchase(*item);
            })});
}

void PatronShopChestItemDisplay::Layout(std::int32_t width, std::int32_t height)
{
    for (engine::Drawable* const each : {panel.Get(), frame.Get()}) {
        each->SetWidth(float(width));
        each->SetHeight(float(height));
    }
    stars->Layout(float(width), float(height));
    topStar->SetX(float(width) / 2);
    const float inside = float(width) - 2 * padding;
    engine::Arrangement(icon).PlaceInMiddleOf({0, padding, float(width), icon->MaxHeight()});
    // With an icon 72 high the banner takes 88 to 118.
    const Rect bannerArea{padding, icon->MaxHeight() + 2 * padding, inside, bannerHeight};
    banner->SetPosition(bannerArea.Position());
    banner->SetWidth(inside);
    banner->SetHeight(bannerHeight);
    highlight->SetPosition(bannerArea.Position());
    highlight->Layout(inside, bannerHeight);
    name->SetTextAreaWidth(inside);
    name->FitTextOnLines(1, {"Zhavarr14", "Zhavarr12", "Zhavarr10"});
    engine::Arrangement(name).PlaceInMiddleOf(bannerArea);

    const float buttonTop = float(height) - buttonSize.y - padding, middle = bannerArea.y + bannerHeight;
    engine::Arrangement(purchaseButton).PlaceInMiddleOf({0, buttonTop, float(width), buttonSize.y});
    description->SetTextAreaWidth(inside);
    // What lies between banner and button: at a height of 260 the button starts at 210, which
    // leaves 92, or 83 on consoles after the ring's share.
    float room = buttonTop - middle;
    if (engine::IsConsole()) { // read from a sofa
        room -= focusRing;
        description->ScaleTextToFit({}, room, {"Verdana16", "Verdana14", "Verdana11"});
    }
    engine::Arrangement(description).PlaceInMiddleOf({padding, middle, inside, room});
    // A slider first created by a later Init has no size or place until the next Layout.
    if (amount) {
        constexpr std::int32_t valueWidth = 40;
        amount->Layout(std::int32_t(inside) - valueWidth, sliderHeight);
        // Centred in the whole space, without the ring's deduction: 118 + (92 - 32) / 2 = 148 in
        // the example above.
        amount->SetPosition({padding, middle + std::floor((buttonTop - middle - sliderHeight) / 2)});
    }
}

void PatronShopChestItemDisplay::ShowPlusOne()
{
    // Rises from the middle of the icon.
    plusText->Play(base::Concat("+", lastAmount), BattleText::Healing,
        icon->Position() + Vector2{icon->MaxWidth(), icon->MaxHeight()} / 2, {}, *this);
}

}
