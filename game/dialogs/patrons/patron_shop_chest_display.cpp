/*
 * Keeps one card per offer in a row, reusing the cards from one Init to the next, and divides the
 * width evenly among them.
 */
#include "game/dialogs/patrons/patron_shop_chest_display.h"

#include "game/dialogs/patrons/patron_shop_chest_item_display.h"

namespace game
{

namespace
{

constexpr std::int32_t gap = 8;

}

PatronShopChestDisplay::PatronShopChestDisplay()
{
    IsGamepadTraversible = true;
}

void PatronShopChestDisplay::Init(
    std::span<PatronShopItemDef* const> items, PatronDef& patron, Callback<void(PatronShopItemDef&)> onButton)
{
    // Cards go and come only at the end, because each is built for its index and keeps the frame
    // chosen by it.
    while (itemDisplays.size() > items.size()) {
        itemDisplays.back()->RemoveFromParent();
        itemDisplays.pop_back();
    }
    while (itemDisplays.size() < items.size())
        addChild(itemDisplays.emplace_back(New<PatronShopChestItemDisplay>(std::int32_t(itemDisplays.size()))));
    for (std::size_t i = 0; i < items.size(); ++i) {
        itemDisplays[i]->SliderSliding = SliderSliding;
        itemDisplays[i]->Init(*items[i], patron, onButton);
    }
}

void PatronShopChestDisplay::Layout(std::int32_t width, std::int32_t height)
{
    const auto count = std::int32_t(itemDisplays.size());
    if (count == 0)
        return;
    // Three cards in a width of 500 get (500 - 16) / 3 = 161 each and start at 0, 169 and 338. The
    // return above prevents a division by zero.
    const std::int32_t itemWidth = (width - gap * (count - 1)) / count;
    for (std::int32_t i = 0; i < count; ++i) {
        PatronShopChestItemDisplay& item = *itemDisplays[std::size_t(i)];
        item.Layout(itemWidth, height - gap);
        item.SetPosition({float(i * (itemWidth + gap)), gap});
    }
}

}
