/*
 * Shows the player's inventory in a framed window: a grid of tiles with a pager below it. Page
 * turns from the arrows and the gamepad bumpers go down to the panel, which holds the current
 * page; its OnPageChanged comes back up and refreshes the page text and the arrows. Show hands the
 * panel its controller before the window appears.
 */
#include "game/dialogs/inventory/inventory_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/inventory/inventory_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 7, rows = 4;
constexpr float margin = 24, gap = 16;
constexpr float pagerWidth = 260, arrowWidth = 30, arrowHeight = 40;

}

InventoryDialog::InventoryDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("INVENTORY_TEXT"_sym, "Inventory"), {700, 500}),
      panel(New<InventoryPanel>(columns, rows)),
      arrows(New<engine::LeftRightButtons>())
{
    addChild(panel);
    addChild(arrows);
    pageText = engine::AddLabel(*this, "", "Zhavarr20", {.width = pagerWidth, .align = "center", .outlined = true});
    panel->OnPageChanged = Bind<&InventoryDialog::ShowPage>(this);
    panel->OnDialogChange = Bind<&InventoryDialog::Close>(this);
    arrows->SetSize(arrowWidth, arrowHeight);
    arrows->OnButtonClicked = Bind<&InventoryDialog::TurnPage>(this);
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] { TurnPage(false); }));
    SetButtonAction(engine::GamepadButton::RightBump, Bind(this, [this] { TurnPage(true); }));
    Layout();
}

// Works from the top down: the pager's place follows from the panel's height, and the dialog's
// size from both. Centring reads DialogWidth, so it comes after Resize; a width of 608 gives
// floor((608 - 260) / 2) = 174.
void InventoryDialog::Layout()
{
    const float top = Frame().BottomOfTitleBar() + gap;
    panel->SetPosition({margin, top});
    const float pagerTop = top + panel->Height() + gap;
    Resize({panel->Width() + 2 * margin, pagerTop + arrowHeight + gap});
    const float left = std::floor((float(DialogWidth) - pagerWidth) / 2);
    arrows->Layout(pagerWidth);
    arrows->SetPosition({left, pagerTop});
    pageText->SetPosition({left, pagerTop + 8});
}

void InventoryDialog::Show(OstvarsGameController* controller)
{
    panel->Init(controller);
    ShowDialog();
}

void InventoryDialog::TurnPage(bool right)
{
    panel->TurnPage(right ? 1 : -1);
}

void InventoryDialog::ShowPage()
{
    const std::int32_t page = panel->ActivePage(), pages = panel->PageCount();
    engine::ChangeText(
        *pageText, base::Concat(game::Text("INVENTORYDIALOG_PAGE_TEXT"_sym, "Page"), " ", page, "/", pages));
    // Pages count from 1: on page 1 of 3 the left arrow is off and the right one on.
    arrows->SetLeftButtonEnabled(page > 1);
    arrows->SetRightButtonEnabled(page < pages);
}

}
