/*
 * Builds one row of a tooltip: the buff's icon and name at the left, the area's number in a circle
 * at the right. The constructor fills the row, and Layout then places everything for the width it
 * is given.
 */
#include "game/hud/topbar/tikkor_tooltip_buff_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

TikkorTooltipBuffItem::TikkorTooltipBuffItem(BuffDef& buff, std::int32_t area)
    : icon(engine::AddIcon(*this, "", {IconSize, IconSize})),
      name(engine::AddLabel(*this, buff.Name, "Verdana9")),
      noneAvailable(engine::AddLabel(*this, game::Text("TIKKORBUFFITEM_NONE_AVAILABLE_TEXT"_sym, "( None Available )"),
          "Verdana9", {.color = UIConstants::RedText})),
      circle(engine::AddIcon(*this, "MultiPlay_AreaIcon", {IconSize, IconSize})),
      areaText(engine::AddLabel(*this, base::Concat(area), "Verdana12", {.outlined = true}))
{
    icon->SetGraphicByID(buff.Graphic);
    // The stock is read just once, here, so a row that is kept does not follow later changes.
    noneAvailable->SetVisible(buff.InventoryAmount() < 1);
}

void TikkorTooltipBuffItem::Layout(std::int32_t width)
{
    // Both lines are centred as one block: at 12 high each, the name starts at (30 - 24) / 2 = 3,
    // or at 9 when it stands alone.
    const float lines = name->TextHeight() + (noneAvailable->Visible() ? noneAvailable->TextHeight() : 0);
    name->SetPosition({IconSize + 10, (IconSize - lines) / 2});
    noneAvailable->SetPosition({IconSize + 10, name->Y() + name->TextHeight()});
    circle->SetX(float(width) - IconSize);
    areaText->SetPosition(
        {circle->X() + (IconSize - areaText->TextWidth()) / 2 + 2, (IconSize - areaText->TextHeight()) / 2});
}

}
