/*
 * Draws a buff's graphic in a square box with its count in the corner; SetCount keeps number and
 * label in step, and the constructor uses it to write the first "x1".
 */
#include "game/dialogs/buff_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"

namespace game
{

BuffItem::BuffItem(BuffDef& buff) : def(&buff)
{
    engine::AddPanel(*this, "UI_EquipmentBox", {0, 0, FixedSize, FixedSize})
        ->gotoAndStop(std::int32_t(buff.RarityValue));
    engine::AddIcon(*this, "", {FixedSize - 10, FixedSize - 10}, {5, 5})->SetGraphicByID(buff.Graphic);
    countText = engine::AddLabel(*this, "", "Zhavarr12", {.at = {5, 5}, .outlined = true});
    SetCount(1);
}

void BuffItem::SetCount(std::int32_t to)
{
    count = to;
    engine::ChangeText(*countText, base::Concat("x", count));
}

}
