/*
 * Builds the panel's parts once in the constructor, takes the chest's icon and the button's state
 * from Init, and leaves every position to Layout, which can run again for a new size.
 */
#include "game/dialogs/automation/tikkor_dialog_chest_item.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 8, buttonHeight = 26;

}

TikkorDialogChestItem::TikkorDialogChestItem()
{
    background = engine::AddPanel(*this, "RoundBorderGold");
    background->SetTint(Color::FromHex(0xf2c063));
    constexpr std::array<std::string_view, 4> corners{"StarFlairTL", "StarFlairTR", "StarFlairBL", "StarFlairBR"};
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i] = engine::AddGraphic(*this, corners[i]);
    icon = engine::AddIcon(*this, "", {});
    caption = engine::AddLabel(*this, game::Text("TIKKORCHESTITEM_COMPONENT_CHEST_TEXT"_sym, "Component Chest Shop"),
        "Zhavarr14", {.align = "center"});
    button = engine::AddButton(*this, "Button_SimpleGreen", game::Text("buy_chests"_sym, "Buy Chests"));
}

void TikkorDialogChestItem::Init(ChestTypeDef* chest, bool isSold)
{
    // Without a chest the icon keeps its previous graphic, and the button below is disabled even
    // if isSold is true.
    if (chest)
        icon->SetGraphicByID(chest->InventoryGraphicID);
    button->SetEnabled(chest && isSold);
}

void TikkorDialogChestItem::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // Odd indices go right and the first two go on top, matching the order of corners in the
    // constructor: index 2 lands at (0, height).
    for (std::size_t i = 0; i < stars.size(); ++i)
        stars[i]->SetPosition({i % 2 ? size.x : 0, i < 2 ? 0 : size.y});
    // The icon is square, so left equals the height: at 300 by 80, side is 64, left 80 and room
    // 212.
    const float side = size.y - 2 * edge, left = side + 2 * edge, room = size.x - left - edge;
    icon->SetSize(side, side);
    icon->SetPosition({edge, edge});
    // Set before TextHeight is read below, since wrapping depends on the width.
    caption->SetTextAreaWidth(room);
    button->SetDimensions(std::int32_t(room), std::int32_t(buttonHeight));
    // Equal space above, between and below: height 80 with text 24 high gives 10, so the button
    // starts at 44.
    const float gap = (size.y - caption->TextHeight() - buttonHeight) / 3;
    caption->SetPosition({left, gap});
    button->SetPosition({left, size.y - gap - buttonHeight});
}

}
