/*
 * Shows the stock left of a shop item and, if part of it runs out of time, a countdown underneath.
 * Init decides whether the countdown is a child of this node, and Layout reads that as its only
 * sign that there is one. Height is right only after Layout.
 */
#include "game/dialogs/shop3/decor/remaining_stock_display.h"

#include "engine/display/scaling_text.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"

namespace game
{

RemainingStockDisplay::RemainingStockDisplay() : text(New<engine::ScalingText>()), expiry(New<LimitedTimeDisplay>())
{
    addChild(text);
}

void RemainingStockDisplay::Init(const ShopDisplayItemDef& shown)
{
    const ShopItemDef& item = *shown.Item;
    // A stock of -1 means that there is no limit.
    const std::string stock = item.UserRemainingStock == -1 ? game::Text("unlimited"_sym, "Unlimited")
                                                            : base::Concat(item.UserRemainingStock);
    text->SetTint({1, 1, 0.5f, 1});
    text->SetText(game::Text("remaining_stock"_sym, "Remaining Stock: $num", {{"$num", stock}}), "Verdana20", "center");
    // Taken off first, so that a countdown from an earlier item doesn't stay when this one has
    // none.
    expiry->RemoveFromParent();
    if (!item.Expiry.HasExpiry)
        return;
    const std::int32_t count = item.Expiry.ExpiryQuantity;
    // A quantity below 1 stands for the whole stock and so has a title without a number.
    const std::string title = count < 1
        ? game::Text("all_expiring_in"_sym, "ALL EXPIRING IN:")
        : game::Text("amount_expiring_in"_sym, "$amount EXPIRING IN:", {{"$amount", count}});
    expiry->Init(item.Expiry.TimeRemaining, title, LimitedTimeDisplay::Title::Verbatim);
    addChild(expiry);
}

void RemainingStockDisplay::Layout(float width, float scale)
{
    text->LayoutLine(width, scale, 1, "center");
    const float line = text->TextHeight();
    height = line;
    if (!expiry->HasParent())
        return;
    expiry->Layout(LimitedTimeDisplay::BaseHeight, 1);
    // One empty line lies between text and countdown. With a line of 20 and a countdown 30 high,
    // it starts at 40 and the whole is 70 high.
    expiry->SetPosition({(width - expiry->Width()) / 2, 2 * line});
    height += expiry->Height() + line;
}

void RemainingStockDisplay::Clear()
{
    text->Clear();
    expiry->Clear();
}

}
