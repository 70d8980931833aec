#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/names.h"

namespace game
{

class ConsoleSettingsPanel;

// The settings of the consoles' menu. It scrolls to what the gamepad selects.
class ConsoleSettingsScrollWindow : public engine::ScrollWindow<ConsoleSettingsPanel*, engine::Drawable>
{
public:
    ConsoleSettingsScrollWindow();
    void Init(); // whenever it is shown
    void Layout(std::int32_t width, std::int32_t height);

protected:
    Ref<engine::Drawable> GetItem(ConsoleSettingsPanel* const&) override;
    void ReturnItem(engine::Drawable*) override { }

private:
    void SelectionChanged(engine::IGamepadElementOwner*, engine::IGamepadElement* from, engine::IGamepadElement* to);

    const Ref<ConsoleSettingsPanel> panel;
};

}
