/*
 * Lets a gamepad work the dialog, with gamepadState deciding which elements can be selected, what
 * the buttons do and which hints are shown. SetGamepadState changes that state and brings boxes,
 * hints and selection in line with it. PickUp starts a hover on the grid, and PutDown or TakeBack
 * ends it; both share Drop, heldPiece, heldFrom and the start square with dragging by mouse.
 * Whether a piece is held is asked of the grid, through IsConsoleDrag, and most buttons check it
 * first.
 */
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/console_overview_box.h"
#include "game/dialogs/automation/side_bar_item.h"
#include "game/dialogs/automation/tikkor_automation_display_box.h"
#include "game/dialogs/automation/tikkor_core_select_strip.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_dialog_chest_item.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory.h"
#include "game/dialogs/automation/tikkor_inventory_filter_tool.h"
#include "game/dialogs/automation/tikkor_inventory_item.h"
#include "game/game_text.h"

// In the overview the gamepad moves between the buttons, the inventory as a whole and the grid as a whole. A opens one
// of these two, B leads back. Pieces aren't dragged: A takes one up, it hovers above the chosen square, and A lays it
// down.
namespace game
{

namespace
{

constexpr std::int32_t zoomStep = 10;

// Null if nothing is selected or if the selected element is of another type, so callers can use it
// to ask what is selected.
template <class T>
T* Selected()
{
    return dynamic_cast<T*>(engine::GamepadManager::Instance().SelectedElement());
}

}

engine::GamepadElements TikkorDialog::GetAllGamepadElements() const
{
    switch (gamepadState) {
    case GamepadState::Inventory:
        return inventory->GetAllGamepadElements();
    case GamepadState::Grid: {
        const auto squares = grid->Squares();
        return {squares.begin(), squares.end()};
    }
    case GamepadState::Overview:
        break;
    }
    engine::GamepadElements all{gridBox, inventoryBox, coreStrip};
    // The box joins the selectable elements only while automation is enabled.
    if (automationEnabled)
        all.push_back(automationBox.Get());
    for (engine::DrawableButton* const button :
        {saveButton.Get(), loadButton.Get(), clearButton.Get(), flowToggle.Get(), tipToggle.Get(), autoButton.Get(),
            &componentPieces->Button(), &componentChests->Button(), &chestShop->BuyMoreButton()})
        all.push_back(button);
    return all;
}

engine::IGamepadElement* TikkorDialog::GetDefaultGamepadElement() const
{
    switch (gamepadState) {
    case GamepadState::Inventory:
        // Returns to the item that was selected when the inventory was left for the grid, or when
        // the filter was toggled.
        return lastInventoryItem ? lastInventoryItem.Get() : inventory->GetDefaultGamepadElement();
    case GamepadState::Grid:
        return CentralSquare();
    case GamepadState::Overview:
        break;
    }
    return gridBox;
}

TikkorGridSquare* TikkorDialog::CentralSquare() const
{
    TikkorGridSquare* const nearest = grid->GetClosestSquare(WorksOnScreen().Center());
    // GetClosestSquare marks the square it finds as hovered. Here only its place is wanted, so the
    // mark is taken off again.
    if (nearest)
        nearest->HoverAway();
    // With no square near the middle of the window the first one serves, which is null for a grid
    // without squares.
    return nearest ? nearest : grid->GetSquareAt(0, 0);
}

void TikkorDialog::SetGamepadState(GamepadState to)
{
    // Must run before the refresh below, while the selection is still the one from the inventory.
    if (to == GamepadState::Grid && Selected<TikkorInventoryItem>())
        lastInventoryItem = Selected<engine::IGamepadElement>();
    gamepadState = to;
    // Without a console the state is merely recorded; boxes, hints and selection stay as they are.
    if (!engine::IsConsole())
        return;
    // Upgrade mode belongs to the grid and doesn't survive leaving it.
    if (to != GamepadState::Grid && grid->Upgrading())
        ToggleUpgradeMode();
    for (const Ref<ConsoleOverviewBox>& box : {gridBox, inventoryBox}) {
        if (to == GamepadState::Overview)
            addChild(box);
        else
            box->RemoveFromParent();
    }
    ShowHints();
    // Comes last, so that elements asked for during the refresh already match the new state.
    engine::GamepadManager::Instance().RefreshOwner();
}

void TikkorDialog::ShowHints()
{
    if (!hints)
        return;
    const std::string back = game::Text("BACK_TEXT"_sym, "Back");
    std::string text;
    switch (gamepadState) {
    case GamepadState::Overview:
        text = base::Concat("[A] ", game::Text("select_section"_sym, "Select Section"));
        if (automationEnabled)
            text += base::Concat(" [RB] ", game::Text("automation_setup"_sym, "Automation"));
        text += base::Concat(" [R] ", game::Text("show_tool_tips"_sym, "Show Tool Tips"), " [X] ",
            game::Text("faq"_sym, "FAQ"), " [B] ", game::Text("EXIT_TEXT"_sym, "Exit"));
        break;
    case GamepadState::Inventory:
        text = base::Concat("[A] ", game::Text("grab"_sym, "Grab"), " [X] ",
            game::Text("TIKKORINVENTORY_FILTER_COMPONENTS_TEXT"_sym, "Filter Components"));
        if (automationEnabled)
            text += base::Concat(" [RB] ", game::Text("INSTANCEPREVIEWITEM_AUTOMATION_TEXT"_sym, "Automation"));
        text += base::Concat(" [Y] ", game::Text("dismantle"_sym, "Dismantle"), " [B] ", back);
        break;
    case GamepadState::Grid:
        text = grid->Upgrading()
            ? base::Concat("[A] ", game::Text("UPGRADE_TEXT"_sym, "Upgrade"), " [B] ", back)
            : base::Concat("[A] ", game::Text("grab"_sym, "Grab"), "/", game::Text("drop"_sym, "Drop"), " [B] ", back,
                  " [B] (", game::Text("while_grabbing"_sym, "While Grabbing"), ") ",
                  game::Text("return_to_inventory"_sym, "Return to Inventory"));
        text += base::Concat(" [LT]/[RT] ", game::Text("zoom"_sym, "Zoom"));
        break;
    }
    // An open choice of cores, or else an open filter, replaces the text built above, whatever the
    // state is.
    if (coreStrip->IsShowingChoices())
        text = base::Concat("[A] ", game::Text("choose_core"_sym, "Choose Core"), " [B] ", back);
    else if (inventory->FilterTool().AttachedToRoot())
        text = base::Concat("[B] ", back);
    hints->Init(engine::ConsoleButtonData(text, "Zhavarr18"));
    hints->Layout();
}

// --- Holding a piece

void TikkorDialog::PickUp()
{
    TikkorGridSquare* square = Selected<TikkorGridSquare>();
    if (gamepadState == GamepadState::Inventory) {
        const TikkorInventoryItem* const item = Selected<TikkorInventoryItem>();
        // An item may be listed with no free piece left; such an item can't be taken up.
        if (!item || inventory->FreeCount(item->PieceDef()->ID) <= 0)
            return;
        heldPiece = item->PieceDef();
        heldFrom = PieceOrigin::Inventory;
        // Switching first remembers the selected item and makes the grid's squares the selectable
        // elements. The piece then starts above the square nearest the middle of the window.
        SetGamepadState(GamepadState::Grid);
        square = CentralSquare();
    } else {
        if (!square || !square->HoldsPlacedPiece())
            return;
        heldPiece = square->PieceDef();
        heldFrom = PieceOrigin::Grid;
        // Drop finds the start square again by these. The piece itself stays on its square while
        // it hovers, just as a piece from the inventory isn't counted as used yet.
        dragColumn = square->GridX();
        dragRow = square->GridY();
    }
    grid->StartConsoleHover(*heldPiece);
    if (square)
        grid->ConsoleHoverOver(*square);
}

void TikkorDialog::PutDown()
{
    TikkorGridSquare* const square = Selected<TikkorGridSquare>();
    // Over a square that can't take a piece nothing happens, and the piece stays held.
    if (!square || !square->CanPlace())
        return;
    // The hover ends before the squares change. Drop still reads heldPiece, which is therefore
    // cleared after it.
    grid->EndConsoleHover();
    Drop(square);
    heldPiece = nullptr;
    grid->ShowToolTip(*square);
}

void TikkorDialog::TakeBack()
{
    grid->EndConsoleHover();
    // A piece from the inventory was never counted as used, so going back to the list is enough.
    if (heldFrom == PieceOrigin::Inventory)
        SetGamepadState(GamepadState::Inventory);
    else {
        // Without a target, Drop clears the start square and returns its piece to the inventory.
        Drop(nullptr);
        if (const TikkorGridSquare* const square = Selected<TikkorGridSquare>())
            grid->ShowToolTip(*square);
    }
    heldPiece = nullptr;
}

// --- Input that the selected element has left

bool TikkorDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    using enum engine::GamepadButton;
    // Only the press itself is handled here; other modes go to the base dialog.
    if (mode != engine::GamepadButtonMode::Down)
        return Dialog::OnGamepadOwnerButton(button, mode);
    const bool holds = grid->IsConsoleDrag();
    switch (button) {
    case A:
        if (holds)
            PutDown();
        else if (gamepadState != GamepadState::Overview)
            PickUp();
        return true;
    case B:
        // B undoes one step at a time: it gives back a held piece, then leads to the overview, and
        // from there the base dialog handles it.
        if (holds) {
            TakeBack();
            return true;
        }
        if (gamepadState == GamepadState::Overview)
            break;
        SetGamepadState(GamepadState::Overview);
        return true;
    case X:
        if (gamepadState == GamepadState::Inventory) {
            lastInventoryItem = Selected<engine::IGamepadElement>();
            inventory->ToggleFilterTool();
            // The toggle may just as well have closed the tool. Input is handed over only if it is
            // on screen now.
            if (inventory->FilterTool().HasParent())
                engine::GamepadManager::Instance().PushOwner(inventory->FilterTool());
        } else if (!holds) {
            ShowFAQDialog();
        }
        return true;
    case LeftBump:
        if (!holds)
            SetGamepadState(gamepadState == GamepadState::Inventory ? GamepadState::Grid : GamepadState::Inventory);
        return true;
    case RightBump:
        if (!holds)
            ShowAutoDialog();
        return true;
    case LeftTrigger:
    case RightTrigger: {
        const std::int32_t step = button == LeftTrigger ? -1 : 1;
        // In the overview the triggers step through the cores, one down or one up. On the grid
        // they zoom by 10 either way and repeat while held. In the inventory they do nothing, but
        // count as handled.
        if (gamepadState == GamepadState::Overview)
            LoadCore(step);
        else if (gamepadState == GamepadState::Grid) {
            engine::GamepadManager::Instance().RepeatWhileHeld();
            works->ZoomByGamepad(step * zoomStep);
        }
        return true;
    }
    case L3:
        inventory->ToggleShowUsable();
        // The toggle can change which items are listed, so the selection is brought up to date.
        engine::GamepadManager::Instance().RefreshOwner();
        return true;
    case R3:
        ToggleShowingToolTips();
        return true;
    default:
        break;
    }
    return Dialog::OnGamepadOwnerButton(button, mode);
}

bool TikkorDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The right stick moves the view in every state, also while a piece is held.
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain) {
        works->MoveByGamepad(stick);
        return true;
    }
    // The left stick is taken over only while a piece is held; otherwise the base dialog moves the
    // selection.
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse || !grid->IsConsoleDrag())
        return Dialog::OnGamepadOwnerAxis(axis, mode, stick);
    // The selection has to move first, since the piece then follows the newly selected square.
    engine::GamepadManager::Instance().Moved(stick, false);
    if (TikkorGridSquare* const square = Selected<TikkorGridSquare>())
        grid->ConsoleHoverOver(*square);
    return true;
}

}
