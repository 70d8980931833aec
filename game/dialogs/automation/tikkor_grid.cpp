/*
 * Builds the board of a core, keeps the pieces on its squares and answers which square lies at a
 * place or near a point. Init makes the squares first and then puts the saved pieces on them;
 * GetTileIDArray turns them back into ids. Loading a layout or clearing the grid moves pieces
 * through the inventory so that its counts stay right, and ends with DoFlowFromInput. The squares
 * come from a shared pool and are replaced at each build, so they are better remembered by column
 * and row than by pointer.
 */
#include "game/dialogs/automation/tikkor_grid.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/automation/tikkor_inventory.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

using SquarePool = engine::SharedPool<TikkorGridSquare>;
constexpr Vector2 middle{TikkorGridSquare::FixedSize / 2, TikkorGridSquare::FixedSize / 2};
// A lone square attracts a point less than 70 from its middle; where several are within reach, the
// limit is 120.
constexpr float boardEdge = 11, near = 70, nearSeveral = 120, raisedBy = 12;

}

TikkorGrid::TikkorGrid()
    : board(engine::AddPanel(*this, "TikkorAuto_Board")),
      cover(New<Drawable>()),
      toolTip(New<ToolTipData>()),
      heldPiece(New<TikkorPieceGraphic>())
{
    cover->SetAlpha(0.7f);
    heldPiece->SetScale(0.75f);
    // The held piece hovers above the squares and must not catch the pointer in their place.
    heldPiece->SetMouseEnabled(false);
    heldPiece->SetMouseChildren(false);
}

void TikkorGrid::Init(OstvarsGameController* party, TikkorDialog& parent, TikkorCoreDef& shown)
{
    controller = party;
    dialog = &parent;
    core = &shown;
    const UserTikkorHandler& handler = UserData::Instance().TikkorHandler();
    BuildSquares(handler.GetTikkorSaveLevel(core->ID));
    // The squares must exist by now, and BuildSquares has emptied what was loaded before.
    LoadUserGrid(handler.GetTikkorSaveGrid(core->ID));
}

void TikkorGrid::InitPreview(TikkorCoreDef& shown)
{
    // Without a dialog every square counts as in view, and a press does no more than show the tool
    // tip.
    controller = nullptr;
    dialog = nullptr;
    core = &shown;
    BuildSquares(1);
}

void TikkorGrid::Clear()
{
    HideToolTip();
    ringTimer.Stop();
    // Still goes through the squares, so it has to come before they are given back.
    EndConsoleHover();
    cover->RemoveFromParent();
    for (const Ref<TikkorGridSquare>& square : squares) {
        square->End();
        // A square is ended before it returns to the pool, where the next build may pick it up.
        SquarePool::Instance().ReturnObject(square);
    }
    squares.clear();
    loaded.clear();
    columns = rows = 0;
}

void TikkorGrid::BuildSquares(std::int32_t coreLevel)
{
    Clear();
    rows = std::int32_t(core->GridBase.size());
    // The first row sets the width for all.
    columns = rows > 0 ? std::int32_t(core->GridBase[0].size()) : 0;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Yields 0 outside the table, so short rows give open squares, and missing levels count as
    // unlocked from the start.
    const auto valueAt = [](const std::vector<std::vector<std::int32_t>>& grid, std::int32_t row, std::int32_t column) {
        return std::size_t(row) < grid.size() && std::size_t(column) < grid[std::size_t(row)].size()
            ? grid[std::size_t(row)][std::size_t(column)]
            : 0;
    };
    for (std::int32_t row = 0; row < rows; ++row)
        for (std::int32_t column = 0; column < columns; ++column) {
            const std::int32_t pieceID = valueAt(core->GridBase, row, column);
            const std::int32_t unlockLevel = valueAt(core->GridLevels, row, column);
            // The first match wins. A square with piece 7 and unlock level 3 is locked at core
            // level 2 and fixed from level 3 on, while a negative id is blocked at any level.
            const SquareKind kind = pieceID < 0 ? SquareKind::Blocked
                : unlockLevel > coreLevel       ? SquareKind::Locked
                : pieceID > 0                   ? SquareKind::Fixed
                                                : SquareKind::Open;
            const Ref<TikkorGridSquare> square = SquarePool::Instance().GetNextObject();
            square->Begin(*this, column, row, kind, definitions.GetTikkorPieceDefByID(pieceID), unlockLevel);
            addChild(square);
            // Row after row: GetSquareAt relies on this order. With 5 columns, column 2 of row 1
            // is square 7.
            squares.push_back(square);
        }
}

void TikkorGrid::Layout()
{
    for (const Ref<TikkorGridSquare>& square : squares)
        square->SetPosition({float(Pitch * square->GridX()), float(Pitch * square->GridY())});
    board->SetPosition({-boardEdge, -boardEdge});
    board->SetWidth(Width() + 2 * boardEdge);
    board->SetHeight(Height() + 2 * boardEdge);
    cover->Sprite().SetAsBox(std::int32_t(Width()), std::int32_t(Height()), Color::Black);
}

float TikkorGrid::Width() const
{
    // One less than the full pitch, because nothing follows the last column. An empty grid gives
    // 0, not -1.
    return float(std::max(0, Pitch * columns - 1));
}

float TikkorGrid::Height() const
{
    return float(std::max(0, Pitch * rows - 1));
}

// --- Squares

TikkorGridSquare* TikkorGrid::GetSquareAt(std::int32_t column, std::int32_t row) const
{
    return column >= 0 && column < columns && row >= 0 && row < rows
        ? squares[std::size_t(row * columns + column)].Get()
        : nullptr;
}

bool TikkorGrid::IsInView(const TikkorGridSquare& square, Vector2 point) const
{
    return !dialog || dialog->WorksOnScreen().Contains(square.LocalToGlobal(point));
}

// Also moves the hover mark: it is taken from every square and given to the one returned, if any.
TikkorGridSquare* TikkorGrid::GetClosestSquare(Vector2 onScreen) const
{
    const Vector2 at = GlobalToLocal(onScreen);
    TikkorGridSquare* closest = nullptr;
    float least = nearSeveral;
    std::int32_t around = 0;
    for (const Ref<TikkorGridSquare>& square : squares) {
        square->HoverAway();
        // Tests the square's upper left corner, so a square cut off there isn't found.
        if (!IsInView(*square, {}))
            continue;
        const float distance = (square->Position() + middle - at).Length();
        around += distance < nearSeveral;
        if (distance < least) {
            least = distance;
            closest = square;
        }
    }
    // A lone square at 90 is refused, but with a second one at 100 the first is returned. This
    // bridges the gaps between squares without drawing in points outside the board.
    if (least >= near && around <= 1)
        return nullptr;
    if (closest)
        closest->HoverNear();
    return closest;
}

std::vector<std::vector<std::int32_t>> TikkorGrid::GetTileIDArray() const
{
    const bool fits = HasSize(loaded);
    // The saved grid has another size than the core now has. As long as no piece is placed it is
    // handed back unchanged, so that saving doesn't wipe it.
    if (!fits && !loaded.empty() && std::ranges::none_of(squares, &TikkorGridSquare::HoldsPlacedPiece))
        return loaded;
    // Starts from the saved ids where the size fits, so that an id without a piece definition is
    // kept on a square with no placed piece.
    auto ids = fits ? loaded : std::vector(std::size_t(rows), std::vector<std::int32_t>(std::size_t(columns)));
    for (const Ref<TikkorGridSquare>& square : squares) {
        std::int32_t& id = ids[std::size_t(square->GridY())][std::size_t(square->GridX())];
        if (square->HoldsPlacedPiece())
            id = square->PieceDef()->ID;
        else if (OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(id))
            id = 0; // it was taken out
    }
    return ids;
}

bool TikkorGrid::HasSize(const std::vector<std::vector<std::int32_t>>& grid) const
{
    return std::ssize(grid) == rows
        && std::ranges::all_of(grid, [&](const auto& row) { return std::ssize(row) == columns; });
}

// The inventory counts these pieces as used already.
void TikkorGrid::LoadUserGrid(const std::vector<std::vector<std::int32_t>>& saved)
{
    loaded = saved;
    // Pieces from a grid of another size aren't placed, but loaded still keeps their ids.
    if (HasSize(saved))
        for (const Ref<TikkorGridSquare>& square : squares)
            if (const std::int32_t id = saved[std::size_t(square->GridY())][std::size_t(square->GridX())];
                id > 0 && square->CanPlace())
                square->SetPiece(OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(id));
    DoFlowFromInput();
}

void TikkorGrid::LoadGridFromLayoutSave(
    TikkorInventory& inventory, const std::vector<std::vector<std::int32_t>>& layout)
{
    // Checked before anything is returned, so an unsuitable layout leaves the grid as it was.
    if (!HasSize(layout))
        return;
    // Returned first, so that the pieces now on the grid can be used for the layout too.
    ReturnPieces(inventory);
    for (const Ref<TikkorGridSquare>& square : squares) {
        const std::int32_t id = layout[std::size_t(square->GridY())][std::size_t(square->GridX())];
        TikkorPieceDef* const piece
            = id > 0 && square->CanPlace() ? OstvarsGameDataSet::Instance().GetTikkorPieceDefByID(id) : nullptr;
        // A piece the inventory can't supply leaves its square empty, and the rest is still
        // loaded.
        if (piece && inventory.UsePiece(id))
            square->SetPiece(piece);
    }
    DoFlowFromInput();
}

void TikkorGrid::ClearGridToInventory(TikkorInventory& inventory)
{
    ReturnPieces(inventory);
    DoFlowFromInput();
}

void TikkorGrid::ReturnPieces(TikkorInventory& inventory)
{
    // Forgets the saved ids too; otherwise GetTileIDArray could bring back a grid that was just
    // emptied.
    loaded.clear();
    for (const Ref<TikkorGridSquare>& square : squares)
        if (square->HoldsPlacedPiece())
            inventory.ReturnPiece(square->ClearSquare()->ID);
}

// --- Upgrading

bool TikkorGrid::ToggleUpgradeMode()
{
    HideToolTip();
    // The cover is the mode's only marker. If it could be removed the mode was on, and the result
    // tells whether it is on now.
    if (cover->RemoveFromParent())
        return false;
    addChild(cover);
    // Squares that can be upgraded are put above the dark cover, and the others stay beneath it.
    for (const Ref<TikkorGridSquare>& square : squares)
        if (square->CanUpgrade())
            setChildIndex(square, -1);
    return true;
}

// --- For its squares

void TikkorGrid::Pressed(TikkorGridSquare& square)
{
    if (!Upgrading())
        ShowToolTip(square); // a finger doesn't point at it first
    if (!dialog || !square.HoldsPlacedPiece())
        return;
    TikkorPieceDef& piece = *square.PieceDef();
    if (!Upgrading()) {
        // With dragging locked, a press still shows the tool tip but moves nothing.
        if (!GameSettings::Instance().DragLocked)
            dialog->BeginDrag(PieceOrigin::Grid, nullptr, square.GridX(), square.GridY());
        return;
    }
    if (piece.RarityValue == Rarity::Epic || !square.CanUpgrade())
        return;
    HideToolTip();
    // By its place: a new level of the core makes the squares anew.
    GameDialogs::Instance().ShowTikkorUpgradeConfirmDialog(piece, *square.UpgradeDef(), piece.UpgradeCost,
        Bind(this, [this, &piece, column = square.GridX(), row = square.GridY()](bool yes) {
            // The answer may come after the board has changed. It counts only if the same piece
            // still lies at that place.
            TikkorGridSquare* const asked = GetSquareAt(column, row);
            if (yes && asked && asked->PieceDef() == &piece)
                dialog->Inventory().TryUpgradeSquare(*asked);
        }));
}

// --- The gamepad holds a piece

void TikkorGrid::StartConsoleHover(TikkorPieceDef& piece)
{
    heldPiece->Init(&piece);
    // Being a child of the grid is what marks the piece as held; IsConsoleDrag asks for nothing
    // else.
    addChild(heldPiece);
}

void TikkorGrid::ConsoleHoverOver(TikkorGridSquare& square)
{
    for (const Ref<TikkorGridSquare>& other : squares)
        other->HoverAway();
    square.HoverNear();
    // Centred across the square and raised by 12, so that it seems to float above it.
    heldPiece->SetPosition(
        {square.X() + (TikkorGridSquare::FixedSize - heldPiece->Width()) / 2, square.Y() - raisedBy});
}

void TikkorGrid::EndConsoleHover()
{
    heldPiece->RemoveFromParent();
    for (const Ref<TikkorGridSquare>& square : squares)
        square->HoverAway();
}

bool TikkorGrid::IsConsoleDrag() const
{
    return heldPiece->HasParent();
}

}
