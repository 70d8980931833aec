/*
 * Builds an icon, an amount and a mark for each cost, then spreads them over the given area. Init
 * decides the colours and marks once, so it has to run again when what the account can pay
 * changes, and Layout has to follow it.
 */
#include "game/dialogs/patrons/cost_display.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/widgets/ui_constants.h"

namespace game
{

void CostDisplay::Init(std::span<const Cost> costs)
{
    // The children and the items describe the same widgets, so both are emptied before a rebuild.
    RemoveAllChildren();
    items.clear();
    for (const Cost& cost : costs) {
        const bool canPay = cost.Met();
        const Item& item = items.emplace_back(engine::AddIcon(*this, "", {56, 56}),
            engine::AddLabel(*this, base::Concat("x", cost.String()), "Verdana14",
                {.color = canPay ? UIConstants::LightYellow : UIConstants::LightGrey}),
            engine::AddIcon(*this, canPay ? "CheckIcon" : "CrossIcon", {24, 24}));
        item.icon->SetGraphicByID(cost.GraphicID());
        item.icon->SetGreyscale(!canPay);
    }
}

void CostDisplay::Layout(std::int32_t width, std::int32_t height)
{
    std::vector<engine::Arrangement> columns;
    for (const Item& item : items)
        columns.push_back(engine::Column(4, {item.icon, item.text}, engine::Across::Middle));
    engine::Spread(std::move(columns)).PlaceIn({0, 0, float(width), float(height)});
    // Marks are placed last because they follow their icon's final position. On a 56 wide icon a
    // 24 wide mark at 44 sticks out 12 to the right, and 8 above.
    for (const Item& item : items)
        item.mark->SetPosition(item.icon->Position() + Vector2{44, -8});
}

}
