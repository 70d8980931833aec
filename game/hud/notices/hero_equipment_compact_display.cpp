/*
 * Lays out a hero's items in a row of boxes, one per slot, and shows a tooltip for the box under
 * the pointer. The boxes report entering and leaving through callbacks that EnableToolTips binds
 * and DisableToolTips takes away. One ToolTipData serves all boxes, and toolTipActive remembers
 * whether it is up, so that hiding is done and reported once.
 */
#include "game/hud/notices/hero_equipment_compact_display.h"

#include "game/defs/items/loot_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/notices/hero_equipment_compact_display_item.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

HeroEquipmentCompactDisplay::HeroEquipmentCompactDisplay()
    : HeroEquipmentCompactDisplay([] { return New<HeroEquipmentCompactDisplayItem>(); })
{
}

HeroEquipmentCompactDisplay::HeroEquipmentCompactDisplay(MakeBox makeBox)
{
    SetName("HeroEquipmentCompactDisplay");
    for (Ref<HeroEquipmentCompactDisplayItem>& box : boxes) {
        box = makeBox();
        addChild(box);
    }
    EnableToolTips();
}

// Box i takes the first item whose SlotID is i + 1; items of other slots are neither shown nor
// counted. The pointers in worn must not be null, as the search reads SlotID through them.
void HeroEquipmentCompactDisplay::Init(std::span<LootDef* const> worn)
{
    lootCount = 0;
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        const auto found = std::ranges::find(worn, std::int32_t(i) + 1, &LootDef::SlotID);
        boxes[i]->Init(found == worn.end() ? nullptr : *found);
        lootCount += found != worn.end();
    }
}

void HeroEquipmentCompactDisplay::Layout(float width, float height, float padding)
{
    const auto count = float(boxes.size());
    float size = (width - padding * (count + 1)) / count;
    if (height >= 0)
        size = std::min(size, height);
    // Spreads what the boxes leave free over the gaps between them, so the last box ends at the
    // right edge. With width 200, padding 4 and height 20, size falls from 28.7 to 20 and step is
    // 20 + 80 / 5 = 36: the last box starts at 180.
    const float step = size + (width - size * count) / (count - 1);
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        boxes[i]->Layout(std::floor(size), std::floor(size));
        boxes[i]->SetPosition({step * float(i), 0});
    }
}

void HeroEquipmentCompactDisplay::SetDisplayPigments(std::uint32_t bits)
{
    for (HeroEquipmentCompactDisplayItem* const box : boxes)
        box->SetDisplayPigments(bits);
}

// --- Tooltips

void HeroEquipmentCompactDisplay::EnableToolTips()
{
    for (HeroEquipmentCompactDisplayItem* const box : boxes) {
        box->MouseEnter = Bind<&HeroEquipmentCompactDisplay::MouseEntered>(this);
        box->MouseExit = Bind<&HeroEquipmentCompactDisplay::MouseLeft>(this);
    }
}

void HeroEquipmentCompactDisplay::DisableToolTips()
{
    // Closes an open tooltip first, since without the callbacks no box could do it later.
    MouseLeft();
    for (HeroEquipmentCompactDisplayItem* const box : boxes) {
        box->MouseEnter = nullptr;
        box->MouseExit = nullptr;
    }
}

void HeroEquipmentCompactDisplay::MouseEntered(HeroEquipmentCompactDisplayItem& box)
{
    if (!box.GetLoot())
        return;
    toolTip.Clear();
    toolTip.BuildFrom(*box.GetLoot());
    GameDialogs::Instance().InitColoredToolTip(toolTip);
    GameDialogs::Instance().ShowColoredToolTip(box.ScreenBounds(), ToolTipPosition::Above, 0, ToolTipAlignment::Center);
    toolTipActive = true;
    OnToolTipChange(true);
}

void HeroEquipmentCompactDisplay::MouseLeft()
{
    if (!std::exchange(toolTipActive, false))
        return;
    GameDialogs::Instance().HideColoredToolTip(toolTip);
    OnToolTipChange(false);
}

}
