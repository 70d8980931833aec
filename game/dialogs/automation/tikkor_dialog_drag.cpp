/*
 * Drags a piece with the mouse or a finger from the inventory or a square to another square.
 * BeginDrag starts listening to the pointer, MouseMoved shows the clip and keeps dragTarget at the
 * closest square, and MouseReleased hands that target to Drop, which changes grid and inventory.
 * Neither is changed before Drop, so an abandoned drag needs no more than StopDragging.
 */
#include "engine/display/mouse_updater.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"

namespace game
{

namespace
{

constexpr float dragBegins = 15, belowFinger = 30;

}

void TikkorDialog::BeginDrag(PieceOrigin origin, TikkorPieceDef* piece, std::int32_t column, std::int32_t row)
{
    // Ends an earlier drag first, so that its listeners and target don't outlive it.
    StopDragging();
    dragColumn = column;
    dragRow = row;
    const TikkorGridSquare* const start = grid->GetSquareAt(column, row);
    // A drag from the grid passes no piece; the one on the start square is taken then.
    heldPiece = piece || !start ? piece : start->PieceDef();
    if (!heldPiece)
        return;
    heldFrom = origin;
    dragClip->Init(heldPiece);
    works->SetEnabled(false);
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    pressedAt = pointer.MousePos;
    pointer.MouseMove.Add(Bind<&TikkorDialog::MouseMoved>(this));
    pointer.MouseUp.Add(Bind<&TikkorDialog::MouseReleased>(this));
}

void TikkorDialog::MouseMoved(Vector2 to)
{
    // Having a parent marks a real drag. A move of (9, 12) is 15 long and still counts as a press;
    // (12, 12), about 17, brings up the clip.
    if (!dragClip->HasParent()) {
        if ((to - pressedAt).Length() <= dragBegins)
            return;
        grid->HideToolTip();
        engine::DialogManager::Instance().GetDialogLayer()->addChild(dragClip);
    }
    PlaceDragClip(to);
    dragTarget = grid->GetClosestSquare(to);
}

void TikkorDialog::PlaceDragClip(Vector2 pointer)
{
    const Vector2 size = dragClip->Size();
    dragClip->SetPosition(
        GameSettings::Instance().IsMobileDevice() ? pointer + Vector2{0, belowFinger} : pointer - size / 2);
}

void TikkorDialog::MouseReleased()
{
    // These three are read before StopDragging, which removes the clip and clears target and
    // piece. Drop needs the piece, so it is set again.
    const bool dragged = dragClip->HasParent();
    TikkorGridSquare* const onto = dragTarget.Get();
    TikkorPieceDef* const piece = heldPiece;
    StopDragging();
    heldPiece = piece;
    if (dragged)
        Drop(onto);
    heldPiece = nullptr;
}

// Two squares change places. A piece that is dropped beside the grid goes back to the others.
void TikkorDialog::Drop(TikkorGridSquare* onto)
{
    TikkorGridSquare* const start = grid->GetSquareAt(dragColumn, dragRow);
    if (onto && onto->CanPlace()) {
        if (heldFrom == PieceOrigin::Grid) {
            if (start)
                onto->SwapSquares(*start);
        } else if (inventory->FreeCount(heldPiece->ID) > 0) {
            // The piece that lay here goes back before the new one is counted as used.
            if (onto->HoldsPlacedPiece())
                inventory->ReturnPiece(onto->ClearSquare()->ID);
            inventory->UsePiece(heldPiece->ID);
            onto->SetPiece(heldPiece);
        }
    } else if (heldFrom == PieceOrigin::Grid && start && start->HoldsPlacedPiece()) {
        inventory->ReturnPiece(start->ClearSquare()->ID);
    }
    grid->DoFlowFromInput();
}

void TikkorDialog::StopDragging()
{
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    pointer.MouseMove.Remove(Bind<&TikkorDialog::MouseMoved>(this));
    pointer.MouseUp.Remove(Bind<&TikkorDialog::MouseReleased>(this));
    dragClip->RemoveFromParent();
    if (dragTarget)
        dragTarget->HoverAway();
    dragTarget = {};
    heldPiece = nullptr;
    works->SetEnabled(true);
    inventory->EnableScroll(true);
}

}
