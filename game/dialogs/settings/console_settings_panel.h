#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

// All options that somebody with a gamepad needs, in one column.
class ConsoleSettingsPanel : public SettingsPanel
{
public:
    ConsoleSettingsPanel();

private:
    void AddGame();
    void AddQuestSorting();
    void AskToLeaveGamepadMode();
};

}
