#pragma once

#include "game/console/menu/console_modal_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class HeaderBar;

// The collections in the console's menu.
class ConsoleModalCollectionPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleModalCollectionPanel(ConsoleModalMenuDialog& menu);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    Ref<HeaderBar> header;
    Ref<StatPanel> panel;
};

}
