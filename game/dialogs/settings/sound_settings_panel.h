/*
 * A settings page that adds all its rows when constructed.
 */
#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class SoundSettingsPanel : public SettingsPanel
{
public:
    SoundSettingsPanel();
};

}
