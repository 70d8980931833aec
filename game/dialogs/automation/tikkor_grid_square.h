#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorGrid;
class TikkorPieceGraphic;

enum class SquareKind : std::uint8_t {
    Open, // for the player's pieces
    Fixed, // belongs to the core
    Locked, // opens when the core has learnt enough
    Blocked // never holds anything
};

// A cell of an automation core's grid, with or without a piece. Its grid takes it from a pool.
class TikkorGridSquare : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr float FixedSize = 64;

    TikkorGridSquare();
    base::Object& AsObject() override { return *this; }
    float Width() const override { return FixedSize; }
    float Height() const override { return FixedSize; }

    void Begin(TikkorGrid& grid, std::int32_t column, std::int32_t row, SquareKind kind, TikkorPieceDef* piece,
        std::int32_t unlockLevel);
    void End(); // goes back to the pool

    std::int32_t GridX() const { return column; }
    std::int32_t GridY() const { return row; }
    TikkorPieceDef* PieceDef() const { return piece; } // or none
    TikkorPieceDef* UpgradeDef() const { return upgrade; } // what it may become, or none
    bool CanPlace() const { return kind == SquareKind::Open; }
    bool CanUpgrade() const { return CanPlace() && piece && upgrade; }
    bool HoldsPlacedPiece() const { return CanPlace() && piece; }
    PlugType GetPlugType() const;

    void SetPiece(TikkorPieceDef* to);
    TikkorPieceDef* ClearSquare(); // the piece that lay there
    void SwapSquares(TikkorGridSquare& other);

    const SimulatedTile* Simulation() const { return flow; } // none: nothing flows there
    void SetSimulation(Ref<SimulatedTile> to); // shown by Visited
    void Visited();
    void ResetFlowGraphics();

    void HoverNear(); // a piece is held above it
    void HoverAway();

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 vector) override;

private:
    void Pressed();
    void Entered();
    void Left();

    TikkorGrid* grid = nullptr; // while it is in use
    std::int32_t column = -1;
    std::int32_t row = -1;
    SquareKind kind{};
    TikkorPieceDef* piece = nullptr;
    TikkorPieceDef* upgrade = nullptr;
    Ref<SimulatedTile> flow;
    Ref<TikkorPieceGraphic> graphic;
    Ref<engine::Drawable> mark; // round the one that a held piece would go to
    Ref<engine::Drawable> levelText; // of locked ones
};

}
