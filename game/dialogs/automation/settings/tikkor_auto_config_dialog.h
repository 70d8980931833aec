#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/user/forward.h"

namespace game
{

class TikkorAutoConfigPanel;

// The settings of a core's automatic tasks. It saves the core when it closes.
class TikkorAutoConfigDialog : public FramedDialog
{
public:
    explicit TikkorAutoConfigDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, std::int32_t coreID);
    void Hide(bool instant = false) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void SelectionChanged(engine::IGamepadElementOwner*, engine::IGamepadElement* from, engine::IGamepadElement* to);

    std::array<Ref<TikkorAutoConfigPanel>, 3> panels;
    Ref<TikkorCoreData> core; // while it is open
};

}
