#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorGridSquare;

// The pieces that lie on no grid.
class TikkorInventory : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    void Init(TikkorDialog& dialog);
    void Layout(float width, float height);
    float VisibleHeight() const;
    void EnableScroll(bool on);
    bool UsePiece(std::int32_t pieceID); // false when none is free
    void ReturnPiece(std::int32_t pieceID);
    void UpdatePieceCount(std::int32_t pieceID, std::int32_t available, std::int32_t owned);
    void TryUpgradeSquare(TikkorGridSquare& square);
    void ToggleFilterTool();
    void ToggleShowUsable();
};

}
