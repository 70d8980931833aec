#include "game/dialogs/settings/sound_settings_panel.h"

namespace game
{

SoundSettingsPanel::SoundSettingsPanel()
{
    AddSound();
}

}
