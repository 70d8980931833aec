/*
 * Shows the player's inventory as a scrolling list of tiles with a description box beneath it.
 * Show resets the selection and calls Fill, which hands the items to the list; the list borrows
 * its tiles through Lend and gives them back through TakeBack. A tile that asks for its tooltip
 * ends up in Describe, which fills the box and records the tile's place in selected. Fill runs
 * again when an item is depleted or a chest dialog closes, and uses that place to keep the
 * selection where it was.
 */
#include "game/console/panels/inventory/console_modal_inventory_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog_shortcut_info.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

namespace
{

constexpr std::int32_t cellWidth = 120, cellHeight = 150, tileSize = 108; // the prompt stands below the tile
constexpr float gap = 15, titleHeight = 50, boxWidth = 1440, boxHeight = 262;

}

// The entry for codes is built once and kept, because Fill inserts it and TutorialOptionAdded
// later removes it by the same value. Lend and TakeBack are bound here, before Show can give the
// list its first items.
ConsoleModalInventoryPanel::ConsoleModalInventoryPanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      title(ConsoleLook::AddSectionTitle(*this, game::Text("INVENTORY_TEXT"_sym, "Inventory"))),
      potions(New<engine::ConsoleButton>()),
      list(New<List>()),
      box(engine::AddPanel(*this, "ConsoleBorder")),
      description(New<ColoredGameToolTip>()),
      tiles([] { return New<InventoryItem>("Zhavarr20"); }),
      codes(InventoryItemType::DialogShortcut,
          New<InventoryDialogShortcutInfo>(game::Text("unlock_locked_chest"_sym, "Unlock a Locked Chest"),
              game::Text("do_you_want_to_unlock"_sym, "Do you want to unlock a locked chest"),
              "CodeRedemptionChest_Store", Bind<&ConsoleModalInventoryPanel::AskForCode>(this)),
          1)
{
    addChild(potions);
    addChild(list);
    addChild(description);
    list->DisplayItemSource = Bind<&ConsoleModalInventoryPanel::Lend>(this);
    list->DisplayItemReturn = Bind<&ConsoleModalInventoryPanel::TakeBack>(this);
    potions->Init(engine::ConsoleButtonData(
        engine::GamepadButton::Y, "$ " + game::Text("open_buffs_manager"_sym, "Open Potion Manager")));
}

// --- Showing and hiding

void ConsoleModalInventoryPanel::Show()
{
    // A tutorial can forbid codes while the page is open, so its options are listened to until
    // Hide removes the handler.
    if (Controller().TutorialActive())
        Controller().GetTutorialEvents().OnTutorialOptionAdded.Add(
            Bind<&ConsoleModalInventoryPanel::TutorialOptionAdded>(this));
    description->SetVisible(false);
    // Both are reset before Fill, which reads them: OffersCodes may clear the flag again at once,
    // and selected decides which tile gets selected.
    mayOfferCodes = true;
    selected = 0;
    Fill();
    list->SetScrollPercent(0, true);
}

void ConsoleModalInventoryPanel::Hide()
{
    Controller().GetTutorialEvents().OnTutorialOptionAdded.Remove(
        Bind<&ConsoleModalInventoryPanel::TutorialOptionAdded>(this));
    list->Clear();
}

void ConsoleModalInventoryPanel::Layout(std::int32_t width, std::int32_t height)
{
    // A column takes 135 with its gap, and one more gap stays free at the left. A width of 1440
    // gives 1425 / 135, so 10 columns; the list is then 1335 wide, without a gap after the last
    // column, and starts at 52.
    const auto columns = std::int32_t((float(width) - gap) / (float(cellWidth) + gap));
    const float listWidth = (float(cellWidth) + gap) * float(columns) - gap;
    const float left = std::floor((float(width) - listWidth) / 2);
    title->SetPosition({left, 0});
    potions->SetPosition({left + listWidth - potions->Width(), (titleHeight - potions->Height()) / 2});
    list->SetPosition({left, titleHeight + gap});
    list->MaskExpand = {gap, 0, 0, 0};
    // The list gets what title, box and two gaps leave over: of a height of 800 that is 800 - 262
    // - 50 - 30 = 458.
    list->Layout(std::int32_t(listWidth), std::int32_t(float(height) - boxHeight - titleHeight - 2 * gap), columns,
        {gap, 0}, false);
    box->SetPosition({std::floor((float(width) - boxWidth) / 2), float(height) - boxHeight});
    box->SetWidth(boxWidth);
    box->SetHeight(boxHeight);
    description->SetPosition(box->Position());
}

// --- Tiles

// Makes all tiles anew. The one at the place of the selected tile gets selected, so that the player can use up one item
// after the other.
void ConsoleModalInventoryPanel::Fill()
{
    // Copied first, because Describe overwrites selected as soon as a tile is described while the
    // list is being rebuilt.
    const std::size_t place = selected;
    std::vector<InventoryItemData> items = UserData::Instance().GetInventoryItems();
    if (OffersCodes())
        items.insert(items.begin(), codes);
    list->SetItems(items, cellWidth, cellHeight);
    list->Refresh();
    if (items.empty()) // an empty list selects nothing that would fill the description
        return description->SetVisible(false);
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // If the last of five tiles is used up, place is 4 but only four items remain, so the tile at
    // 3 is taken. The subtraction is unsigned and relies on the return for an empty list above.
    InventoryItem* const tile = list->ScrollPane().Items()[std::min(place, items.size() - 1)]->Clip();
    // The selection is stored for the menu even while something else has the gamepad. In that case
    // RefreshOwner would not concern this menu, so the tile is told directly and the description
    // still gets filled.
    gamepads.SetOwnerSelectedElement(Menu(), tile);
    if (gamepads.ActiveOwner() == &Menu())
        gamepads.RefreshOwner();
    else if (tile) // below a tutorial, for example
        tile->OnGamepadSelectionChanged(true);
}

void ConsoleModalInventoryPanel::AskForCode()
{
    // Two dialogs may follow one another: the refill waits for the lockbox to finish hiding, then
    // for the chest dialog if one is open by then. Without a chest dialog the list stays as it is.
    engine::Dialog& lockbox = GameDialogs::Instance().ShowCodeRedemptionLockbox(&Controller(), nullptr);
    lockbox.OnHideFinish.Add(Bind(this, [this] {
        if (OpenChestDialog* const chests = OpenChestDialog::FindOpen()) // shows what the code brought
            chests->OnHideFinish.Add(Bind<&ConsoleModalInventoryPanel::Fill>(this));
    }));
}

bool ConsoleModalInventoryPanel::OffersCodes()
{
    // Asking also remembers the answer: once the option is found, mayOfferCodes stays false until
    // the next Show, even if the tutorial ends before that.
    if (Controller().TutorialActive() && Controller().GetTutorialController()->Option("no_chest_codes"_sym))
        mayOfferCodes = false;
    return mayOfferCodes && GameSettings::Instance().NewCodeRedemption;
}

void ConsoleModalInventoryPanel::TutorialOptionAdded(Symbol option)
{
    if (option != "no_chest_codes"_sym)
        return;
    // The flag keeps later calls of Fill from inserting the entry again; the list itself loses
    // just this one tile, without a rebuild.
    mayOfferCodes = false;
    list->RemoveItemByValue(codes);
}

Ref<InventoryItem> ConsoleModalInventoryPanel::Lend(const InventoryItemData& item)
{
    // The tile comes from the pool and may have served another item, so whatever depends on the
    // item is set anew.
    const Ref<InventoryItem> tile = tiles.GetNextObject();
    tile->Init(&Controller(), item);
    // A reused tile could still carry the counter of an earlier chest, so -1 is set first and
    // replaced only for items with a chest definition.
    tile->PityTimer = -1;
    if (item.ChestDef) {
        const auto& counters = UserData::Instance().StatHandler().ForcedWinCounter;
        tile->PityTimer
            = counters.Get(base::Concat("forced_win_counter_", item.ChestDef->ID), item.ChestDef->FirstForcedWin);
    }
    tile->OnDeplete = tile->OnChestDialogClose = Bind<&ConsoleModalInventoryPanel::Fill>(this);
    // The callback is stored in the tile itself, so it captures a plain pointer; a Ref would make
    // the tile hold on to itself.
    tile->ShowTooltipOverride = Bind(this, [this, shown = tile.Get()](ToolTipData& data) { Describe(*shown, data); });
    tile->Layout(tileSize, tileSize);
    return tile;
}

void ConsoleModalInventoryPanel::TakeBack(InventoryItem* tile)
{
    // The tile is deselected while it still has its item. The callbacks go before Clear, so that
    // clearing cannot start another Fill, and the tile returns to the pool last.
    tile->OnGamepadSelectionChanged(false);
    tile->OnDeplete = tile->OnChestDialogClose = nullptr;
    tile->Clear();
    tiles.ReturnObject(tile);
}

// In the screen's pixels, since the texts of tooltips depend on its size.
void ConsoleModalInventoryPanel::Describe(const InventoryItem& tile, ToolTipData& data)
{
    // Tiles are compared by address, since equal items could stand in the list twice. If the tile
    // is not in the list, selected keeps its value.
    const auto items = list->ScrollPane().Items();
    if (const auto item = std::ranges::find(items, &tile, [](const auto* each) { return each->Clip(); });
        item != items.end())
        selected = std::size_t(item - items.begin());
    const float scale = ConsoleLook::Scale();
    // The tooltip is built at screen size and then scaled back to fit the box. At a scale of 0.5
    // it is laid out as 720 by 131 and enlarged twofold to 1440 by 262.
    description->Init(
        data, {.width = boxWidth * scale, .height = boxHeight * scale, .hideBackground = true, .reduceSpacing = true});
    description->SetScale(1 / scale);
    description->SetVisible(true);
}

// --- Gamepad

engine::GamepadElements ConsoleModalInventoryPanel::GetAllGamepadElements() const
{
    // The tiles themselves are the gamepad elements, in the order in which the list reports them.
    const std::vector<InventoryItem*> shown = list->ShownRows();
    return {shown.begin(), shown.end()};
}

engine::IGamepadElement* ConsoleModalInventoryPanel::GetDefaultGamepadElement() const
{
    const std::vector<InventoryItem*> shown = list->ShownRows();
    return shown.empty() ? nullptr : shown.front();
}

bool ConsoleModalInventoryPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::Y || mode != engine::GamepadButtonMode::Down)
        return false;
    // Holding Y down must not open the dialog again and again; the repeats still count as handled.
    if (!engine::GamepadManager::Instance().IsRepeatedButtonHold())
        GameDialogs::Instance().ShowPotionManagerDialog();
    return true;
}

// Left and right go on in the next row.
bool ConsoleModalInventoryPanel::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return true;
    // The larger part of the stick's movement decides. A step sideways goes to the neighbour in
    // list order, which is how it crosses row ends; a vertical or exactly diagonal one is left to
    // the manager's search by direction. Other axis events are reported as handled too, without
    // doing anything.
    if (std::abs(stick.x) > std::abs(stick.y))
        gamepads.ShiftElement(stick.x > 0 ? 1 : -1, false);
    else
        gamepads.Moved(stick, false);
    return true;
}

}
