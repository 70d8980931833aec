#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"

namespace game
{

class TikkorGridSquare;
class TikkorInventory;
class TikkorPieceGraphic;

// The pieces of one automation core, and what flows through them. In the dialog they can be moved; the core's record
// follows each change at once, the server is told by the dialog.
//
// Its sources: tikkor_grid.cpp (squares and pieces), tikkor_grid_flow.cpp (flow), tikkor_grid_tips.cpp (tooltips).
class TikkorGrid : public engine::Drawable
{
public:
    static constexpr std::int32_t Pitch = 65; // from square to square

    TikkorGrid();
    void Init(OstvarsGameController* controller, TikkorDialog& dialog, TikkorCoreDef& core);
    void InitPreview(TikkorCoreDef& core); // only to look at
    void Clear(); // hands its squares back and stops all movement
    void Layout();
    float Width() const override; // of the board
    float Height() const override;

    // --- Squares

    std::span<const Ref<TikkorGridSquare>> Squares() const { return squares; } // row by row
    TikkorGridSquare* GetSquareAt(std::int32_t column, std::int32_t row) const; // none outside
    // The square for a piece that is held at this place of the screen, or none. The square is marked.
    TikkorGridSquare* GetClosestSquare(Vector2 onScreen) const;
    bool IsInView(const TikkorGridSquare& square, Vector2 point) const; // a point of the square

    // Only what the player placed; all else is 0. What was saved and can't be shown stays: pieces without a definition,
    // and a grid of another size until he places something.
    std::vector<std::vector<std::int32_t>> GetTileIDArray() const;
    // As far as the inventory has the pieces. A layout of another size is ignored.
    void LoadGridFromLayoutSave(TikkorInventory& inventory, const std::vector<std::vector<std::int32_t>>& layout);
    void ClearGridToInventory(TikkorInventory& inventory);

    // --- Flow

    void DoFlowFromInput(); // after each change
    Callback<void(bool)> OnAutoTask; // whether the flow reaches a piece that automates something

    // --- Upgrading: only what can become better stays bright, and a press asks for it

    bool Upgrading() const { return cover->HasParent(); }
    bool ToggleUpgradeMode(); // whether it is on now

    // --- For its squares

    void ShowToolTip(const TikkorGridSquare& square);
    void HideToolTip();
    void HideToolTip(const TikkorGridSquare& of); // not that of another one, which may have been pressed meanwhile
    void Pressed(TikkorGridSquare& square);

    // --- The gamepad holds a piece

    void StartConsoleHover(TikkorPieceDef& piece);
    void ConsoleHoverOver(TikkorGridSquare& square);
    void EndConsoleHover();
    bool IsConsoleDrag() const;

private:
    bool HasSize(const std::vector<std::vector<std::int32_t>>& grid) const;
    void BuildSquares(std::int32_t coreLevel);
    void ReturnPieces(TikkorInventory& inventory);
    void LoadUserGrid(const std::vector<std::vector<std::int32_t>>& saved);
    void PointerMoved(Vector2 to);

    // tikkor_grid_flow.cpp
    void ShowNextRing();
    void SumUpEffects();

    // tikkor_grid_tips.cpp
    void Describe(const TikkorGridSquare& square);
    void DescribeOutput(const TikkorGridSquare& square);
    std::string DescribeInput(const TikkorPieceDef& source) const;

    OstvarsGameController* controller = nullptr;
    TikkorDialog* dialog = nullptr; // owner of the grid; none in a preview
    TikkorCoreDef* core = nullptr;
    std::int32_t columns = 0;
    std::int32_t rows = 0;
    std::vector<Ref<TikkorGridSquare>> squares;
    std::vector<std::vector<std::int32_t>> loaded; // as saved
    Ref<engine::Drawable> board; // round the squares
    Ref<engine::Drawable> cover;

    std::int32_t nextRing = 0; // of the flow, to be shown
    engine::SimpleTimer ringTimer;
    Dictionary<std::string, std::vector<Quad>> effectSummary; // descriptions with the amounts that they get

    Ref<ToolTipData> toolTip;
    const TikkorGridSquare* described = nullptr; // by the tooltip that is shown
    Ref<TikkorPieceGraphic> heldPiece;
};

}
