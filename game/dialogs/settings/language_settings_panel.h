#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

// A language counts from the next start on.
class LanguageSettingsPanel : public SettingsPanel
{
public:
    LanguageSettingsPanel();

private:
    static void Choose(std::int32_t language);
};

}
