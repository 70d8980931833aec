/*
 * Shows buffs as a grid of equally large cards over a stretched background. Init replaces the
 * cards and Layout then sizes and places them, so Layout has to follow each Init; Width and Height
 * report the background and are up to date only after it.
 */
#include "game/hud/topbar/active_buffs_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/hud/topbar/active_buffs_panel_item.h"

namespace game
{

namespace
{

constexpr float itemWidth = 340, gap = 8;

}

ActiveBuffsPanel::ActiveBuffsPanel() : background(engine::AddPanel(*this, "ContainerBox1"))
{
    background->SetNineRect(CenterNineRect);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void ActiveBuffsPanel::Init(std::span<const Ref<BuffDef>> buffs, OstvarsGameController& controller, bool isCompact)
{
    for (ActiveBuffsPanelItem* const item : items)
        item->RemoveFromParent();
    items.clear();
    for (BuffDef* const buff : buffs) {
        items.push_back(New<ActiveBuffsPanelItem>(*buff, controller, isCompact));
        addChild(items.back());
    }
}

void ActiveBuffsPanel::Layout(float mostHeight)
{
    float itemHeight = 0;
    for (ActiveBuffsPanelItem* const item : items)
        itemHeight = std::max(itemHeight, std::floor(item->HeightFor(itemWidth)));
    // An empty list counts as one card, so columns is at least 1 and can be divided by.
    const auto count = std::max<std::int32_t>(std::int32_t(items.size()), 1);
    // The height limits the rows, and the columns follow from them. With mostHeight 300,
    // itemHeight 60 and 10 cards, 292 / 68 allows 4 rows, which makes 3 columns and 4 rows.
    const auto mostRows = std::max(std::int32_t((mostHeight - gap) / (itemHeight + gap)), 1);
    const std::int32_t columns = (count + mostRows - 1) / mostRows, rows = (count + columns - 1) / columns;
    for (std::int32_t i = 0; i < std::int32_t(items.size()); ++i) {
        items[std::size_t(i)]->Layout(itemWidth, itemHeight);
        items[std::size_t(i)]->SetPosition(
            {float(i % columns) * (itemWidth + gap) + gap, float(i / columns) * (itemHeight + gap) + gap});
    }
    background->SetWidth(float(columns) * (itemWidth + gap) + gap);
    background->SetHeight(float(rows) * (itemHeight + gap) + gap);
}

}
