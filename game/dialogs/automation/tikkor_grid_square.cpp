/*
 * Shows one cell of the grid and passes on to the grid what pointer and gamepad do there. Squares
 * are reused: Begin sets one up for its place and End cuts it off from the grid, while the pointer
 * handlers stay bound from the constructor on and therefore check the grid first. Changes of the
 * piece go through SetPiece, which renews the possible upgrade and the picture along with it. A
 * flow result is stored by SetSimulation but drawn by Visited, so the grid can choose the moment.
 */
#include "game/dialogs/automation/tikkor_grid_square.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

TikkorGridSquare::TikkorGridSquare() : graphic(New<TikkorPieceGraphic>())
{
    addChild(graphic);
    mark = engine::AddGraphic(*this, "TikkorAuto_Tile_Target");
    // The mark is added after the piece's graphic and would otherwise catch the pointer in its
    // place.
    mark->SetMouseEnabled(false);
    engine::DrawableEventDispatcher& pointer = graphic->MainGraphic().Events();
    pointer.MouseDown.Add(Bind<&TikkorGridSquare::Pressed>(this));
    pointer.MouseEnter.Add(Bind<&TikkorGridSquare::Entered>(this));
    pointer.MouseExit.Add(Bind<&TikkorGridSquare::Left>(this));
}

// Puts back what the last use may have left behind: flow, mark, alpha and level label. The kind
// must be set before SetPiece, which chooses the picture by it.
void TikkorGridSquare::Begin(TikkorGrid& of, std::int32_t atColumn, std::int32_t atRow, SquareKind is,
    TikkorPieceDef* holds, std::int32_t unlockLevel)
{
    grid = &of;
    column = atColumn;
    row = atRow;
    kind = is;
    flow = nullptr;
    HoverAway();
    graphic->SetAlpha(1);
    if (levelText)
        levelText->RemoveFromParent();
    levelText = nullptr;
    SetPiece(holds);
    // A locked square that already holds a piece of the core keeps the picture from SetPiece and
    // gets no level label.
    if (kind != SquareKind::Locked || piece)
        return;
    graphic->OverrideGraphic("TikkorAuto_Tile_Locked");
    graphic->SetAlpha(0.6f);
    levelText = engine::AddLabel(*this,
        base::Concat(game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), " ", unlockLevel),
        GameSettings::Instance().Language() == GameLanguage::Russian ? "Zhavarr9" : "Zhavarr10",
        {.at = {0, 41}, .width = FixedSize, .align = "center", .color = Color::FromHex(0x9c8fb4)});
}

void TikkorGridSquare::End()
{
    graphic->StopMotion();
    RemoveFromParent();
    flow = nullptr;
    grid = nullptr;
}

// --- Its piece

PlugType TikkorGridSquare::GetPlugType() const
{
    // Plugs are for pieces of the core with a single port. A result other than Not therefore also
    // means that there is a piece.
    if (CanPlace() || !piece || piece->PortCount != 1)
        return PlugType::Not;
    return piece->InputPower > 0 ? PlugType::Input : PlugType::Output;
}

void TikkorGridSquare::SetPiece(TikkorPieceDef* to)
{
    piece = to;
    upgrade = piece ? UserData::Instance().TikkorHandler().LookUpNextUpgrade(*piece) : nullptr;
    graphic->Init(piece, TikkorPieceGraphic::Motion::Lively);
    // Order matters, as a later override replaces an earlier one: an automation piece of the core
    // first gets the blocked picture, then the special one.
    if (kind == SquareKind::Blocked || (kind != SquareKind::Open && piece))
        graphic->OverrideGraphic("TikkorAuto_Tile_Blocked");
    if (piece && piece->IsAutomationPiece() && !CanPlace())
        graphic->OverrideGraphic("TikkorAuto_Tile_BlockedSpecial");
    if (const PlugType plug = GetPlugType(); plug != PlugType::Not)
        graphic->SetupPlug(plug);
}

// The inventory isn't told. The caller has to return the piece there, or it goes on counting as
// used.
TikkorPieceDef* TikkorGridSquare::ClearSquare()
{
    TikkorPieceDef* const before = piece;
    SetPiece(nullptr);
    return before;
}

// Either square may be empty, which makes this a plain move. Flow results stay with their places
// until the flow is run again.
void TikkorGridSquare::SwapSquares(TikkorGridSquare& other)
{
    TikkorPieceDef* const mine = piece;
    SetPiece(other.piece);
    other.SetPiece(mine);
    HoverAway();
}

// --- Flow

void TikkorGridSquare::SetSimulation(Ref<SimulatedTile> to)
{
    flow = std::move(to);
}

void TikkorGridSquare::Visited()
{
    if (flow)
        graphic->ShowFlow(*flow);
}

void TikkorGridSquare::ResetFlowGraphics()
{
    graphic->ShowNoFlow();
}

// --- Pointer and gamepad

void TikkorGridSquare::HoverNear()
{
    if (CanPlace())
        mark->SetVisible(true);
}

void TikkorGridSquare::HoverAway()
{
    mark->SetVisible(false);
}

void TikkorGridSquare::Pressed()
{
    if (grid)
        grid->Pressed(*this);
}

void TikkorGridSquare::Entered()
{
    // With the button held something may be dragged, and a tooltip would be in the way. On a
    // console the mouse state doesn't count.
    const bool isDragging = engine::MouseUpdater::Instance().IsMouseDown() && !engine::IsConsole();
    if (grid && !isDragging)
        grid->ShowToolTip(*this);
}

void TikkorGridSquare::Left()
{
    if (grid)
        grid->HideToolTip(*this);
}

bool TikkorGridSquare::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        Entered();
    else
        Left();
    return false;
}

bool TikkorGridSquare::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // The triggers only put the tooltip away; the press is still reported as not handled.
    if (button == engine::GamepadButton::LeftTrigger || button == engine::GamepadButton::RightTrigger)
        Left();
    if (button != engine::GamepadButton::A || !grid || !grid->Upgrading())
        return false;
    Pressed();
    return true;
}

bool TikkorGridSquare::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2)
{
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain)
        Left();
    return false;
}

}
