#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorGrid;
class TikkorInventory;

enum class PieceOrigin { Inventory, Grid };

class TikkorDialog : public engine::Dialog
{
public:
    explicit TikkorDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, std::int32_t coreID);
    TikkorGrid& GetTikkorGrid();
    TikkorInventory& Inventory();
    TikkorCoreDef* CurrentDef() const;
    // None: the piece that lies there.
    void BeginDrag(PieceOrigin origin, TikkorPieceDef* piece, std::int32_t column, std::int32_t row);
    void SaveGrid();
    void DoFlow();
    void ShowOverHeatWarning();
    void HideOverHeatWarning();
    bool ShowingToolTips() const;
    void UpdateTikkorComponentPieceCount();
    void ProcessConsumeResult(const Json& answer);
    void GoToShop(ChestTypeDef& chest);
    void TikkorCoreSwapped(std::int32_t partyID, std::int32_t coreID);
};

}
