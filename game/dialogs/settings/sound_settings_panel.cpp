#include "game/dialogs/settings/sound_settings_panel.h"

#include "game/game_text.h"

namespace game
{

SoundSettingsPanel::SoundSettingsPanel()
{
    AddTitle(game::Text("sfx"_sym, "SFX"));
    AddVolume(&UserOptions::Sound);
    AddTitle(game::Text("music_no_colon"_sym, "Music"));
    AddVolume(&UserOptions::Music);
    AddSwitch(
        game::Text("mute"_sym, "Mute"), [] { return bool(UserOptions::Instance().Muted); },
        [](bool on) {
            UserOptions::Instance().Muted = on;
            UserOptions::Instance().SetVolumes();
        });
    AddSwitches({&UserOptions::MuteFamiliarAttacks});
}

}
