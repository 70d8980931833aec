/*
 * Shows one item of a patron's shop as a wide tile: picture, name and description, price or
 * checkmark, and an arrow. Init stores the item and whether it is bought, and ShowPrice and
 * Clicked decide by these two. Layout works from both ends towards the middle and gives the words
 * what is left. A click on the background and the A button both end in Clicked, which opens the
 * item's dialog.
 */
#include "game/dialogs/collections/patron_shop_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_box_background.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float padding = 16, currencySize = 36, checkSize = 48;
constexpr Vector2 arrowSize{24, 40};
constexpr float arrowAlpha = 0.4f, hoveredArrowAlpha = 0.8f;

}

PatronShopItem::PatronShopItem()
    : background(New<CollectionBoxBackground>(CollectionColors::BoxItemBlue, CollectionColors::BoxItemHighlightBlue)),
      frame(New<SimpleSquare>()),
      checkmark(New<Checkmark>(std::int32_t(checkSize)))
{
    addChild(background);
    background->SetFlagVisible(false);
    background->OnClick = Bind<&PatronShopItem::Clicked>(this);
    background->OnMouseIn = Bind<&PatronShopItem::Entered>(this);
    background->OnMouseOut = Bind<&PatronShopItem::Left>(this);
    addChild(frame);
    picture = engine::AddIcon(*this, "", {});
    name = engine::AddLabel(*this, "", "Zhavarr24", {.width = 1});
    description
        = engine::AddLabel(*this, "", "Verdana14", {.width = 1, .color = CollectionColors::BoxItemHighlightBlue});
    currency = engine::AddIcon(*this, "", {});
    price = engine::AddLabel(*this, "", "Verdana16", {.color = CollectionColors::TextOrange});
    addChild(checkmark);
    arrow = engine::AddIcon(*this, "CollectionsArrowLarge", arrowSize);
    // The background takes the clicks and the hovering, so these parts above it must let the mouse
    // through.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{frame, picture, currency, checkmark, arrow}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

void PatronShopItem::Init(PatronShopItemDef& shown, bool bought)
{
    // Only the address is kept, so the definition has to outlive its use here. Both fields are set
    // before ShowPrice, which reads them.
    item = &shown;
    isBought = bought;
    picture->Clear();
    picture->SetGraphicByID(shown.GraphicID);
    engine::ChangeText(*name, shown.Name);
    engine::ChangeText(*description, shown.Description);
    checkmark->SetVisible(bought);
    arrow->SetVisible(!bought);
    ShowPrice();
    // A tile that is filled again must not keep the highlight of the item before.
    Hover(false);
}

// There are two kinds of price. A premium item shows the cost of its deal, without an icon; any
// other shows an amount of the patron's currency, with that currency's icon if the patron is
// found.
void PatronShopItem::ShowPrice()
{
    const ShopCost& cost = item->GetCost();
    const PatronDef* const patron = UserData::Instance().PatronHandler().GetPatronByID(item->PatronID);
    currency->SetVisible(!isBought && !cost.IsPremium() && patron);
    price->SetVisible(!isBought);
    // The checkmark stands for the price of a bought item, so the old text may stay in the hidden
    // label.
    if (isBought)
        return;
    if (cost.IsPremium()) {
        const PremiumItemDef* const deal
            = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(cost.PremiumItemID);
        // Without a matching deal the price is left blank, which also clears that of an item shown
        // before.
        return engine::ChangeText(*price, deal ? deal->DisplayCost() : "");
    }
    if (patron)
        currency->SetGraphicByID(patron->CurrencyGraphicID);
    engine::ChangeText(*price, base::Concat("x", cost.PatronCurrencyString()));
}

void PatronShopItem::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    // The picture's frame is a square as high as the tile allows: 80 in a tile 112 high at full
    // size. The picture then has an inset of 8 and is 64 wide.
    const float side = height - 2 * edge;
    frame->SetSize(std::int32_t(side), std::int32_t(side));
    frame->SetPosition({edge, edge});
    const float inset = std::floor(side * 0.1f);
    picture->SetSize(side - 2 * inset, side - 2 * inset, 2);
    picture->SetPosition({edge + inset, edge + inset});

    // Sized before it is placed, as its position depends on its width, and the price area depends
    // on that position in turn.
    arrow->SetSize(arrowSize.x * scale, arrowSize.y * scale);
    arrow->SetPosition({width - edge - arrow->MaxWidth(), (height - arrow->MaxHeight()) / 2});
    DataSummaryUtils::ScaleFont(*price, "Verdana16");
    currency->SetSize(currencySize * scale, currencySize * scale);
    checkmark->SetSize(std::int32_t(checkSize * scale));
    // The price area is as wide as the picture's frame. In a tile of 600 by 112 at full size, with
    // the arrow at 560, it starts at 560 - 16 - 80 = 464.
    const Rect priceArea{arrow->X() - edge - side, 0, side, height};
    engine::Column(2, {currency, price, checkmark}, engine::Across::Middle).PlaceInMiddleOf(priceArea);

    const float textX = 2 * edge + side;
    // In the same tile the words start at 112 and get 464 - 16 - 112 = 336. The width stays at
    // least 1 if the tile is too narrow for them.
    for (engine::Drawable* const text : {name.Get(), description.Get()})
        text->SetTextAreaWidth(std::max(priceArea.x - edge - textX, 1.f));
    DataSummaryUtils::ScaleFont(*name, "Zhavarr24");
    DataSummaryUtils::ScaleFont(*description, "Verdana14");
    // Built after the widths and fonts are set, since the height to be centred depends on both.
    const engine::Arrangement words = engine::Column(2, {name, description});
    words.PlaceAt({textX, std::floor((height - words.Size().y) / 2)});
}

void PatronShopItem::Hover(bool isOver)
{
    background->SetHighlighted(isOver);
    arrow->SetAlpha(isOver ? hoveredArrowAlpha : arrowAlpha);
}

void PatronShopItem::Clicked()
{
    // There is no item before the first Init, and one that is bought can't be opened again.
    if (!item || isBought)
        return;
    GameDialogs::Instance().ShowPatronShopItem(Game::Instance().ActiveValdrunsInstance()->Controller(), *item);
}

bool PatronShopItem::OnGamepadSelectionChanged(bool selected)
{
    Hover(selected);
    return true; // the usual ring shows it
}

bool PatronShopItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only pressing A counts; its release and the other buttons are reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    // Handled even if Clicked did nothing because the item is already bought.
    return true;
}

}
