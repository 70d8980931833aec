/*
 * Builds the page of general options, with Twitch, account transfer and privacy parts where the
 * settings call for them. The choice of rows is made once, in the constructor, while each switch
 * reads its value through a function or a member of UserOptions. Most switches just store the new
 * value. The one for texture memory also tells the player to restart.
 */
#include "game/dialogs/settings/general_settings_panel.h"

#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/platform/razer_manager.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

GeneralSettingsPanel::GeneralSettingsPanel()
{
    const GameSettings& settings = GameSettings::Instance();
    AddTitle(game::Text("cinematic_speed"_sym, "Cinematic Speed"));
    AddCinematicSpeed();
    AddSwitches({&UserOptions::SkipCinematicsInFreeplay});
    // The option is stored as "hide" but offered as "show", so both functions turn it round:
    // switching on stores false. Change them together, or the switch would show the opposite of
    // what it stores.
    AddSwitch(
        game::Text("always_show_formation_circles"_sym, "Always show formation circles"),
        [] { return !UserOptions::Instance().HideFormationCircles; },
        [](bool on) { UserOptions::Instance().HideFormationCircles = !on; });
    AddSwitches({&UserOptions::ForceAutoProgressWhileOffline});
    AddSwitch(
        game::Text("random_familiars"_sym, "Choose Familiars at Random"),
        [] { return GameSettings::Instance().RandomFamiliars(); },
        [](bool on) { GameSettings::Instance().SetRandomFamiliars(on); });
    // Existing may give null, so the manager is tested before it is asked whether it wants a row
    // here.
    if (const RazerManager* const lighting = RazerManager::Existing(); lighting && lighting->ShowInSettingsPanel())
        AddSwitch(
            game::Text("razer_support"_sym, "Razer Support"), [] { return GameSettings::Instance().RazerSupport(); },
            [](bool on) { GameSettings::Instance().SetRazerSupport(on); });
    // Reads the setting directly but writes through SetLowMemoryTextures, which adds the message
    // about restarting.
    AddSwitch(
        game::Text("reduce_texture_memory"_sym, "Reduce Texture Memory Usage"),
        [] { return GameSettings::Instance().LowMemoryTextureResolution(); },
        Bind<&GeneralSettingsPanel::SetLowMemoryTextures>(this));
    AddSwitches({&UserOptions::EnemyInfoAlwaysOn});
    if (settings.ShowTwitchUI) {
        AddTitle(game::Text("SETTINGSPANEL_TWITCH_DROPS_TEXT"_sym, "Twitch Drops"));
        AddTwitch({.Link = game::Text("LINK_TEXT"_sym, "Link"),
            .Unlink = game::Text("UNLINK_TEXT"_sym, "Unlink"),
            .Stream = game::Text("STREAM_TEXT"_sym, "Stream"),
            .Stop = game::Text("STOP_TEXT"_sym, "Stop")});
    }
    if (settings.WebGLTransfersEnabled) {
        AddTitle(game::Text("SETTINGSPANEL_ACCOUNT_TRANSFER_TITLE"_sym, "WebGL Migration"));
        AddButton(game::Text("SETTINGSPANEL_ACCOUNT_TRANSFER_BUTTON"_sym, "Complete"),
            [] { GameDialogs::Instance().ShowAccountTransferDialog(); });
    }
    // No address, no title and no button. The address is read anew when the button is pressed.
    if (!settings.PrivacyURL.empty()) {
        AddTitle(game::Text("SETTINGSPANEL_PRIVACY_POLICY_TEXT"_sym, "Privacy Policy"));
        AddButton(
            game::Text("VIEW_TEXT"_sym, "View"), [] { Game::Instance().OpenURL(GameSettings::Instance().PrivacyURL); });
    }
}

// Stores the value first and then informs. The box has a single button and no handler, so it can't
// undo the choice, and it appears whether the switch went on or off.
void GeneralSettingsPanel::SetLowMemoryTextures(bool on)
{
    GameSettings::Instance().SetLowMemoryTextureResolution(on);
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("SETTINGSPANEL_MEMORY_USAGE_TEXT"_sym,
            "Memory usage will be reduced by lowering the quality and resolution of some textures. This will reduce "
            "cases where the game is force closed by the OS for reaching the memory limit. This may be required for "
            "devices with lower available memory. Please completely close and reopen the game to have the setting take "
            "effect."),
        game::Text("OK_TEXT"_sym, "Ok"), {}, {}, {.overLayer = true});
}

}
