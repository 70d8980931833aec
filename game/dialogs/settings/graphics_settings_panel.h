/*
 * Declares the settings page for effects and the cache.
 */
#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class GraphicsSettingsPanel : public SettingsPanel
{
public:
    GraphicsSettingsPanel();

private:
    static void AskToClearCache();
};

}
