/*
 * Shows a core's grid in a view that can be moved and zoomed. The constructor fits the view in
 * below the title bar. Show lays the grid out, works out a zoom from its size and centres it, and
 * FinishHide switches the view off and empties the grid. While the dialog runs, Update drives the
 * view, and the right stick moves it.
 */
#include "game/dialogs/automation/tikkor_shop_preview_dialog.h"

#include "engine/display/pan_zoom_container.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 1024, height = 600, edge = 30, maskLayer = 20;

}

TikkorShopPreviewDialog::TikkorShopPreviewDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("preview"_sym, "Preview"), {width, height}),
      grid(New<TikkorGrid>()),
      view(New<engine::PanZoomContainer>())
{
    const float top = Frame().BottomOfTitleBar();
    viewSize = {width - 2 * edge, height - edge - top};
    addChild(view);
    view->SetMaskLayer(maskLayer);
    view->SetPosition({edge, top});
    view->SetSize(std::int32_t(viewSize.x), std::int32_t(viewSize.y));
}

void TikkorShopPreviewDialog::Show(TikkorCoreDef& core)
{
    grid->InitPreview(core);
    // Must come before Width and Height are read below, since the zoom is worked out from them.
    grid->Layout();
    view->SetContents(grid, nullptr, {.useOriginalScale = true, .useContentsSize = true});
    const Vector2 board{grid->Width(), grid->Height()};
    // The tighter direction decides, and a tenth is left free. If the board is twice as wide as
    // the view and that is the tighter side, whole is 0.9 * 0.5 = 0.45, with zoom limits of 0.225
    // and 0.9.
    const float whole = 0.9f * std::min(viewSize.x / board.x, viewSize.y / board.y);
    view->ForceZoomLevels(whole / 2, whole * 2);
    view->SetZoom(whole);
    view->ScaleToFit();
    view->CenterCameraOnPosition(board.x / 2, board.y / 2);
    view->SetEnabled(true);
    ShowDialog();
}

void TikkorShopPreviewDialog::FinishHide()
{
    view->SetEnabled(false);
    grid->Clear();
    FramedDialog::FinishHide();
}

void TikkorShopPreviewDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    view->Update();
}

bool TikkorShopPreviewDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Just a held right stick is taken here. Any other input goes on to the base class.
    if (axis != engine::GamepadAxis::RightStick || mode != engine::GamepadAxisMode::Sustain)
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    view->MoveByGamepad(stick);
    return true;
}

}
