/*
 * Declares the window around the inventory panel: callers create it on a clip and call Show, while
 * paging stays private, driven by the arrows, bumpers and panel callbacks set in the constructor.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace engine
{
class LeftRightButtons;
}

namespace game
{

class InventoryPanel;

class InventoryDialog : public FramedDialog
{
public:
    explicit InventoryDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);

private:
    void TurnPage(bool right);
    void ShowPage();
    void Layout();

    Ref<InventoryPanel> panel;
    Ref<engine::LeftRightButtons> arrows;
    Ref<engine::Drawable> pageText;
};

}
