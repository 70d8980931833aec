/*
 * Builds and arranges one row of a side bar: a square panel with a picture and a count on the
 * left, a name in the middle and a button on the right. The constructor creates the parts without
 * measures, and Layout gives them their places. Counts may arrive before or after that, because
 * both paths end in PlaceCounter.
 */
#include "game/dialogs/automation/side_bar_item.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"

namespace game
{

namespace
{

constexpr float gap = 6, inset = 4;

}

SideBarItem::SideBarItem(
    std::string_view graphic, std::string_view shownName, std::string_view buttonGraphic, std::string_view buttonText)
{
    box = engine::AddPanel(*this, "ContainerBox1_NoShadow");
    icon = engine::AddIcon(*this, graphic, {});
    name = engine::AddLabel(*this, shownName, "Verdana16");
    counter = engine::AddLabel(*this, "", "Zhavarr14", {.align = "right", .outlined = true});
    button = engine::AddButton(*this, buttonGraphic, buttonText);
}

void SideBarItem::InitChest(ChestTypeDef& chest, std::int32_t amount)
{
    icon->SetGraphicByID(chest.InventoryGraphicID);
    UpdateCount(amount);
}

void SideBarItem::UpdateCount(std::int32_t amount)
{
    engine::ChangeText(*counter, "x" + engine::Utils::FormatBigNumber(amount, false, 5));
    PlaceCounter();
}

void SideBarItem::PlaceCounter()
{
    counter->FitTextOnLines(1, {"Zhavarr14", "Zhavarr12", "Zhavarr11", "Zhavarr10"});
    // The position depends on the text's height, so the font has to be chosen first. Before the
    // first Layout size is zero and this place is provisional; Layout calls PlaceCounter again.
    counter->SetPosition({0, size.y - counter->TextHeight() - 1});
}

void SideBarItem::Layout(std::int32_t width, std::int32_t height, std::int32_t buttonWidth)
{
    size = {float(width), float(height)};
    // The row's height is also the side of the square. At 300 by 60 with a button of 120, the icon
    // is 52 wide, the button is 48 high at (180, 6), and the name gets 300 - 120 - 60 - 12 = 108
    // from x 66.
    const float side = size.y;
    box->SetWidth(side);
    box->SetHeight(side);
    icon->SetSize(side - 2 * inset, side - 2 * inset, 2);
    icon->SetPosition({inset, inset});
    counter->SetTextAreaWidth(side - inset);
    PlaceCounter();
    button->SetDimensions(buttonWidth, std::int32_t(side * 0.8f));
    button->SetPosition({size.x - float(buttonWidth), std::floor(side * 0.1f)});
    name->ScaleTextToFit(size.x - float(buttonWidth) - side - 2 * gap, side,
        {"Verdana16", "Verdana12", "Verdana11", "Verdana10"}, false);
    name->SetPosition({side + gap, (side - name->TextHeight()) / 2});
}

}
