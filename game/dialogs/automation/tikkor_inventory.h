#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorGridSquare;
class TikkorInventoryFilterTool;
class TikkorInventoryItem;
class TitledCheckbox;

// The pieces that lie on no grid: what the account owns without what is on the grids of all its cores. It keeps its own
// count of them while the player builds.
class TikkorInventory : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    TikkorInventory();
    base::Object& AsObject() override { return *this; }
    void Init(TikkorDialog& dialog);
    void Layout(float width, float height);
    float Width() const override { return width; }
    float VisibleHeight() const; // to the end of the list
    void EnableScroll(bool on);

    std::int32_t FreeCount(std::int32_t pieceID) const;
    bool UsePiece(std::int32_t pieceID); // false when none is free
    void ReturnPiece(std::int32_t pieceID);
    void UpdatePieceCount(std::int32_t pieceID, std::int32_t available, std::int32_t owned);
    void Consumed(std::int32_t pieceID, std::int32_t count); // pieces were taken apart
    void TryUpgradeSquare(TikkorGridSquare& square);

    void ToggleFilterTool();
    TikkorInventoryFilterTool& FilterTool() const { return *filterTool; }
    void ToggleShowUsable();
    Drawable& Background() const { return *background; }

    engine::GamepadElements GetAllGamepadElements() const override; // the listed pieces
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    using PieceList = engine::ScrollWindow<Ref<TikkorPieceData>, TikkorInventoryItem>;
    struct Upgrade {
        TikkorPieceDef* piece;
        std::int32_t core, column, row;
        bool operator==(const Upgrade&) const = default;
    };

    void FillItem(TikkorInventoryItem& item, const Ref<TikkorPieceData>& piece);
    void ListPieces();
    void ListChosen();
    void ShowCount(std::int32_t pieceID);
    void ShowTrashDialog(TikkorPieceDef& piece);
    void Dismantle(std::int32_t pieceID, std::int32_t count);
    void DismantlingAnswered(std::int32_t pieceID, const Json& answer);
    void SendNextUpgrade();
    TikkorPieceDef* UpgradeAnswered(const Json& answer, const TikkorPieceDef& before); // what it became, or none
    void ChestOpened();

    TikkorDialog* dialog = nullptr; // owns it
    Dictionary<std::int32_t, Ref<TikkorPieceData>> pieces; // with the free count of each
    std::vector<Upgrade> upgrades; // the server is asked for the first
    Dictionary<std::int32_t, std::int32_t> dismantled; // by piece: the server hasn't answered yet, and none is free
    bool hidingNonUsable = true;
    float width = 260;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<TitledCheckbox> showPlaced;
    Ref<engine::DrawableButton> filterButton;
    Ref<PieceList> list;
    Ref<TikkorInventoryFilterTool> filterTool; // a child while it is open
};

}
