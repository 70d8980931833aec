#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class LeftRightButtons;
}

namespace game
{

class InventoryPanel;

class InventoryDialog : public engine::Dialog
{
public:
    explicit InventoryDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Close() { Hide(); }
    void TurnPage(bool right);
    void ShowPage();
    void Layout();

    Ref<GenericDialogBackground> frame;
    Ref<InventoryPanel> panel;
    Ref<engine::LeftRightButtons> arrows;
    Ref<engine::Drawable> pageText;
};

}
