/*
 * Declares the language page, shared by SettingsDialog and SelectLanguageDialog.
 */
#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class LanguageSettingsPanel : public SettingsPanel
{
public:
    LanguageSettingsPanel();
};

}
