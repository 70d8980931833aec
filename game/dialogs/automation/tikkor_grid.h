#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorGridSquare;
class TikkorInventory;

class TikkorGrid : public engine::Drawable
{
public:
    void Init(OstvarsGameController* controller, TikkorDialog& dialog, TikkorCoreDef& core);
    void InitPreview(TikkorCoreDef& core); // only to look at
    void Layout();
    TikkorGridSquare* GetSquareAt(std::int32_t column, std::int32_t row) const;
    std::vector<std::vector<std::int32_t>> GetTileIDArray() const;
    void ClearGridToInventory(TikkorInventory& inventory);
    bool Upgrading() const;
};

class TikkorGridSquare : public engine::Drawable
{
public:
    TikkorPieceDef* PieceDef() const;
    bool CanPlace() const;
    bool CanUpgrade() const;
    TikkorPieceDef* ClearSquare(); // the piece that lay there
    void SetPiece(TikkorPieceDef* piece);
};

}
