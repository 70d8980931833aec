/*
 * Makes both looks, the loot boxes and the chest icon with its amount, once in the constructor.
 * Each Init then fills one look and hides the other. Layout places both without asking which one
 * shows, but it centres the amount by its text, so it has to run again after the number of chests
 * changes.
 */
#include "game/dialogs/package_deals/package_deal_multi_item.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/dialogs/package_deals/package_deal_loot_box.h"

namespace game
{

namespace
{

constexpr std::int32_t goldChestGraphic = 758;
constexpr float boxSide = 32, boxStep = 35;

}

PackageDealMultiItem::PackageDealMultiItem()
    : goldChestIcon(engine::AddIcon(*this, "", {boxSide, boxSide})),
      goldChestAmount(engine::AddLabel(*this, "", "Zhavarr19", {.outlined = true}))
{
    IsGamepadTraversible = true;
    goldChestIcon->SetGraphicByID(goldChestGraphic);
    for (Ref<PackageDealLootBox>& box : lootIcons) {
        box = New<PackageDealLootBox>();
        addChild(box);
    }
}

void PackageDealMultiItem::Init(std::span<const LootDef* const> items)
{
    // Items past the sixth are not shown, and boxes without an item are hidden: four items leave
    // boxes 4 and 5 invisible.
    for (std::size_t i = 0; i < lootIcons.size(); ++i) {
        lootIcons[i]->SetVisible(i < items.size());
        if (i < items.size())
            lootIcons[i]->Init(*items[i], PackageDealLootBox::Name::Hidden);
    }
    goldChestIcon->SetVisible(false);
    goldChestAmount->SetVisible(false);
}

void PackageDealMultiItem::Init(std::int32_t chests)
{
    for (const Ref<PackageDealLootBox>& box : lootIcons)
        box->SetVisible(false);
    goldChestIcon->SetVisible(true);
    goldChestAmount->SetVisible(true);
    goldChestAmount->SetText(base::Concat("x", chests), "Zhavarr19");
}

void PackageDealMultiItem::Layout(float width, float height)
{
    for (std::size_t i = 0; i < lootIcons.size(); ++i) {
        // The boxes start at the left edge whatever the width is: six of them reach 5 * 35 + 32 =
        // 207.
        lootIcons[i]->SetPosition({boxStep * float(i), std::floor((height - boxSide) / 2)});
        lootIcons[i]->Layout(boxSide, boxSide, 2);
    }
    goldChestIcon->SetSize(height, height);
    engine::Row(3, {goldChestIcon, goldChestAmount}).PlaceInMiddleOf({0, 0, width, height});
}

}
