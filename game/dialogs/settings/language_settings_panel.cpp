/*
 * Builds the language page: a title above the choices that AddLanguages makes.
 */
#include "game/dialogs/settings/language_settings_panel.h"

#include "game/game_text.h"

namespace game
{

LanguageSettingsPanel::LanguageSettingsPanel()
{
    AddTitle(game::Text("select_language_title"_sym, "Select Language"));
    AddLanguages();
}

}
