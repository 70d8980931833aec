/*
 * Lists potions as tiles in two columns and reports the ID of the one that is clicked. Init
 * collects the potions and hands them to the scroll window, which borrows tiles from a pool and
 * has FillItem set them up; Layout derives the width from the tiles and stacks title, line and
 * list from top to bottom. For the gamepad it acts as an owner of its own, offering the list's
 * elements and taking the button presses.
 */
#include "game/dialogs/automation/settings/buff_selector.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float edge = 8;
constexpr std::int32_t columns = 2;

}

BuffSelector::BuffSelector()
    : background(engine::AddPanel(*this, "BGStandard")),
      title(engine::AddLabel(*this, game::Text("TIKKORAUTOCONFIGBUFFPANEL_CHOOSE_BUFF_TEXT"_sym, "Choose Buff"),
          "Zhavarr14", {.width = 1, .align = "center"})),
      line(engine::AddGraphic(*this, "RedUnderlineShort")),
      list(New<engine::ScrollWindow<InventoryItemData, InventoryItem>>(4))
{
    addChild(list);
    list->RemoveScrollBar();
    // Tiles are reused, so a tooltip still open on one is hidden when the tile is given back.
    list->LendFromPool(Bind<&BuffSelector::FillItem>(this), [](InventoryItem& item) { item.HideToolTip(); });
}

void BuffSelector::Init(OstvarsGameController* of)
{
    // Stored before the list gets its items, because FillItem passes it to the tiles.
    controller = of;
    std::vector<InventoryItemData> potions;
    for (const Ref<BuffDef>& buff : UserData::Instance().BuffHandler().BuffsForTikkor())
        if (buff->Duration >= 1)
            potions.emplace_back(InventoryItemType::Buff, buff.Get(),
                double(UserData::Instance().BuffHandler().GetInventoryAmount(buff->ID)));
    list->SetItems(potions, InventoryItem::BaseWidth(), InventoryItem::BaseHeight());
    // Starts at the top again, wherever the list was scrolled to before.
    list->SetScrollPercent(0, true);
}

void BuffSelector::Layout(float height)
{
    // One edge beside each tile and one more at the end: tiles 50 wide would give 2 * 58 + 8 =
    // 124, and the list inside gets 108, just two tiles and the gap between them.
    const auto width = float(columns * (InventoryItem::BaseWidth() + std::int32_t(edge)) + std::int32_t(edge));
    background->SetWidth(width);
    background->SetHeight(height);
    title->SetTextAreaWidth(width);
    title->SetPosition({0, edge + 4});
    line->SetPosition({width / 2, title->Y() + title->TextHeight() + 6});
    // The list takes the height that title and line leave over, so a title that wraps makes it
    // shorter.
    const float top = line->Y() + 12;
    list->SetPosition({edge, top});
    list->Layout(std::int32_t(width - 2 * edge), std::int32_t(height - top - edge), columns, {edge, edge});
}

void BuffSelector::FillItem(InventoryItem& item, const InventoryItemData& data)
{
    item.ConsolePromptInside = true;
    item.Init(controller, data);
    item.Layout(InventoryItem::BaseWidth(), InventoryItem::BaseHeight());
    // Captures the ID by value, since the click comes long after the reference to the data has
    // ended.
    item.OverrideClickAction(Bind(this, [this, id = data.BuffDef->ID] { ClickAction(id); }));
}

engine::GamepadElements BuffSelector::GetAllGamepadElements() const
{
    return engine::GamepadManager::Instance().GetAllChildrenElements(*list);
}

engine::IGamepadElement* BuffSelector::GetDefaultGamepadElement() const
{
    const engine::GamepadElements elements = GetAllGamepadElements();
    // Without potions there is nothing to select, and callers get null.
    return elements.empty() ? nullptr : elements.front();
}

bool BuffSelector::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::B)
        OnBack();
    // Other presses are swallowed too, so that they don't act on what lies behind the open
    // selector; releases were passed on above.
    return true;
}

}
