/*
 * Builds the page of options for effects and drawing, and the button that clears the local cache.
 * The first group is tied to members of UserOptions, while UI caching goes through a getter and
 * setter of GameSettings.
 */
#include "game/dialogs/settings/graphics_settings_panel.h"

#include "engine/core/util/local_files.h"
#include "game/app/game_settings.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

GraphicsSettingsPanel::GraphicsSettingsPanel()
{
    AddSwitches(
        {&UserOptions::DisableBlood, &UserOptions::DisableFlashingEffects, &UserOptions::AnimateFamiliarsRealtime,
            &UserOptions::DisableScreenShake, &UserOptions::DisableAsyncGraphicLoading,
            &UserOptions::EnableBouncyDamageText, &UserOptions::EnableDamageTextDistanceMerging});
    AddSwitch(
        game::Text("ui_caching"_sym, "UI Caching"), [] { return GameSettings::Instance().UICaching(); },
        [](bool on) { GameSettings::Instance().SetUICaching(on); });
    AddTitle(game::Text("SETTINGSPANEL_CLEAR_LOCAL_TEXT"_sym, "Clear Local Cache"));
    AddButton(game::Text("clear"_sym, "Clear"), &GraphicsSettingsPanel::AskToClearCache);
}

// Asks first, and clears only after a "yes". It uses nothing of the panel, so it is static and can
// be handed to AddButton without binding an object.
void GraphicsSettingsPanel::AskToClearCache()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("clear_local_cache"_sym, "Clear All Downloaded Locally Cached Files?"),
        game::Text("CLEAR_TEXT"_sym, "CLEAR"), game::Text("cancel_button"_sym, "Cancel"),
        [](bool ok) {
            if (ok)
                engine::LocalFiles::Instance().ClearCache({{"localSettings.json"}});
        },
        {.overLayer = true});
}

}
