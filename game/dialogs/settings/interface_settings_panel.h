/*
 * Declares the settings page that can rearrange a running battle's screen.
 */
#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class InterfaceSettingsPanel : public SettingsPanel
{
public:
    InterfaceSettingsPanel();

private:
    static void LayoutBattleScreen();
};

}
