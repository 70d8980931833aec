/*
 * Declares the settings page for play options and account matters.
 */
#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class GeneralSettingsPanel : public SettingsPanel
{
public:
    GeneralSettingsPanel();

private:
    void SetLowMemoryTextures(bool on);
};

}
