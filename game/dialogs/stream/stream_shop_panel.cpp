/*
 * Stacks a week's wares in rows that are kept and filled again for the next week, with the surplus
 * hidden. Init sets the count that Layout divides the height by, so it has to run first.
 */
#include "game/dialogs/stream/stream_shop_panel.h"

#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_shop_item.h"

namespace game
{

StreamShopPanel::StreamShopPanel()
{
    IsGamepadTraversible = true;
}

void StreamShopPanel::Init(const StreamWeekDef& week)
{
    count = week.ShopItems.size();
    while (items.size() < count) {
        items.push_back(New<StreamShopItem>());
        addChild(items.back());
    }
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->SetVisible(i < count);
        if (i < count)
            items[i]->Init(*week.ShopItems[i]);
    }
}

void StreamShopPanel::Layout(float width, float height)
{
    constexpr float gap = 8, highest = 140;
    // Five rows in a height of 600 get 113 each, two get the highest, 140. An empty week must not
    // reach the division.
    const float each = count ? std::min(std::floor((height + gap) / float(count)) - gap, highest) : 0;
    for (std::size_t i = 0; i < count; ++i) {
        items[i]->SetPosition({0, float(i) * (each + gap)});
        items[i]->Layout(width, each);
    }
}

}
