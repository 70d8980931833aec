/*
 * Shows one offer as a row of icon, text lines and price button. Init writes the text of every
 * line and hides those that don't apply to the offer, so a row can be given another offer without
 * old text coming back. Layout then sets the widths before it arranges the parts. A click passes
 * the offer straight to the callback, without a question.
 */
#include "game/dialogs/patrons/patron_shop_item_display.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/patrons/patron_price_button.h"
#include "game/game_text.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/float_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 8;
constexpr Vector2 buttonSize{104, 50};

}

PatronShopItemDisplay::PatronShopItemDisplay()
    : panel(engine::AddPanel(*this, "ContainerBox2")),
      limitedFrame(engine::AddPanel(*this, "RoundBorderGold")),
      icon(engine::AddIcon(*this, "", {96, 96})),
      name(engine::AddLabel(*this, "", "Zhavarr16", {.outlined = true})),
      limited(engine::AddLabel(*this, "", "Verdana14", {.color = UIConstants::LightYellow})),
      description(engine::AddLabel(*this, "", "Verdana14")),
      reason(engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::Orange})),
      remaining(engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::LightYellow})),
      purchaseButton(New<PatronPriceButton>(buttonSize)),
      plusOne(New<FloatText>())
{
    IsGamepadTraversible = true;
    limitedFrame->SetTint(UIConstants::LightYellow);
    addChild(purchaseButton);
    purchaseButton->OnClick = Bind<&PatronShopItemDisplay::PurchaseClicked>(this);
}

void PatronShopItemDisplay::Init(
    PatronShopItemDef& item, PatronDef& patron, Callback<void(PatronShopItemDef&)> purchase)
{
    shopItem = &item;
    onPurchase = std::move(purchase);
    icon->SetGraphicByID(item.GraphicID);
    engine::ChangeText(*name, item.Name);
    engine::ChangeText(*description, item.Description);
    // A limit of 0 means that there is none to tell. This one and the weekly limit below both show
    // the same available amount.
    limited->SetVisible(item.MaxPurchases > 0);
    limitedFrame->SetVisible(item.MaxPurchases > 0 && !engine::IsConsole());
    engine::ChangeText(*limited,
        base::Concat(game::Text("PATRONSHOPPANEL_LIMITED_STOCK_TEXT"_sym, "Limited Stock"), " ", item.AvailableAmount));
    remaining->SetVisible(item.MaxPerWeek > 0);
    engine::ChangeText(*remaining,
        base::Concat(game::Text("PATRONSHOPPANEL_REMAINING_PURCHASES_TEXT"_sym, "Remaining purchases this week"), ": ",
            item.AvailableAmount));
    // The row tells the reason itself, so the button's hover tip isn't filled here.
    reason->SetVisible(!item.Available);
    engine::ChangeText(*reason, item.ReasonText(patron));
    purchaseButton->Init(item, patron);
}

void PatronShopItemDisplay::Layout(std::int32_t width, std::int32_t height)
{
    for (engine::Drawable* const frame : {panel.Get(), limitedFrame.Get()}) {
        frame->SetWidth(float(width));
        frame->SetHeight(float(height));
    }
    // At the usual ItemHeight of 120 the icon is 96 wide and high.
    const float iconSize = float(height) - 3 * padding;
    icon->SetSize(iconSize, iconSize);
    // A width of 600 leaves 600 - 96 - 104 - 40 = 360 for the texts.
    const float inside = float(width) - iconSize - buttonSize.x - 5 * padding;
    // Has to precede the row, since the width decides how the lines wrap and so how high the
    // column gets.
    for (engine::Drawable* const line : {name.Get(), limited.Get(), description.Get(), reason.Get(), remaining.Get()})
        line->SetTextAreaWidth(inside);
    // The spring takes up the spare width and pushes the button to the right end, 12 short of the
    // panel's edge.
    engine::Row(1.5f * padding,
        {icon, engine::Column(2, {name, limited, description, reason, remaining}), engine::Spring(),
            engine::Arrangement(purchaseButton)})
        .PlaceIn({padding, 0, float(width) - 2.5f * padding, float(height)});
}

void PatronShopItemDisplay::ShowPlusOne()
{
    // Starts at the middle of the button's upper edge.
    plusOne->Play("+1", BattleText::Healing, purchaseButton->Position() + Vector2{buttonSize.x / 2, 0}, {}, *this);
}

}
