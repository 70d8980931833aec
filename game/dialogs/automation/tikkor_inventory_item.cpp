/*
 * Shows one piece with its count and passes presses on to its owner. The constructor builds the
 * children and binds the mouse once; Init and UpdatePieceCount then fill the item and can do so
 * again for another piece. The count sets the opacity and decides whether a press on the piece
 * gets through, while the trash button works regardless of it.
 */
#include "game/dialogs/automation/tikkor_inventory_item.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float dimmed = 0.75f, idleTrash = 0.8f, edge = 4;

}

TikkorInventoryItem::TikkorInventoryItem()
    : graphic(New<TikkorPieceGraphic>()),
      tip(graphic->MainGraphic(), ToolTipPosition::Right)
{
    addChild(graphic);
    // Right-aligned in 64 - 4 = 60, so the text ends 4 short of the right side.
    countText
        = engine::AddLabel(*this, "", "Zhavarr16", {.width = BaseSize - edge, .align = "right", .outlined = true});
    trashButton = engine::AddGraphic(*this, "TikkorAuto_BreakDownButton", {2, 2});
    TrashLeft();
    graphic->MainGraphic().Events().MouseDown.Add(Bind<&TikkorInventoryItem::Pressed>(this));
    engine::DrawableEventDispatcher& trash = trashButton->Events();
    trash.MouseClick.Add(Bind<&TikkorInventoryItem::TrashPressed>(this));
    trash.MouseEnter.Add(Bind<&TikkorInventoryItem::TrashEntered>(this));
    trash.MouseExit.Add(Bind<&TikkorInventoryItem::TrashLeft>(this));
    // Reads the piece when the tip opens: it is still null here, and Init can change it later.
    tip.OnShow = Bind(this, [this](ToolTipData& data) { data.BuildFrom(*piece); });
}

void TikkorInventoryItem::Init(TikkorPieceDef& shown)
{
    piece = &shown;
    graphic->Init(piece);
    // A reused item could still have the bright button of its last piece.
    TrashLeft();
}

void TikkorInventoryItem::UpdatePieceCount(std::int32_t available, std::int32_t owned, bool onlyAvailable)
{
    count = available;
    // With 3 free of 5 owned this reads "3" or "3/5".
    engine::ChangeText(*countText, onlyAvailable ? base::Concat(count) : base::Concat(count, "/", owned));
    // Placed after the text is changed, because the position depends on the text's height.
    countText->SetPosition({0, BaseSize - countText->TextHeight() - 1});
    SetAlpha(count > 0 ? 1 : dimmed);
}

void TikkorInventoryItem::Pressed()
{
    if (count <= 0)
        return;
    tip.Hide();
    MouseDownAction();
}

void TikkorInventoryItem::TrashLeft()
{
    trashButton->SetAlpha(idleTrash);
}

bool TikkorInventoryItem::OnGamepadSelectionChanged(bool selected)
{
    if (!selected)
        tip.Hide();
    return false;
}

bool TikkorInventoryItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::Y || mode != engine::GamepadButtonMode::Down)
        return false;
    TrashIconAction();
    return true;
}

}
