/*
 * Puts the two volume sliders above the switches for muting.
 */
#include "game/dialogs/settings/sound_settings_panel.h"

#include "game/game_text.h"

namespace game
{

SoundSettingsPanel::SoundSettingsPanel()
{
    AddVolumes(game::Text("sfx"_sym, "SFX"), game::Text("music_no_colon"_sym, "Music"));
    AddMuting();
}

}
