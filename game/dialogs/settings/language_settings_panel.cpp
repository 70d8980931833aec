#include "game/dialogs/settings/language_settings_panel.h"

#include "game/app/game_settings.h"
#include "game/defs/language_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// For those who can't read any other.
std::string OwnName(const LanguageDef& language)
{
    static constexpr std::string_view names[]{
        "English", "Deutsch", "Русский", "Français", "Português", "Español", "中文"};
    const std::size_t index = std::size_t(language.ID) - 1;
    return index < std::size(names) ? std::string(names[index]) : language.Name;
}

}

LanguageSettingsPanel::LanguageSettingsPanel()
{
    AddTitle(game::Text("select_language_title"_sym, "Select Language"));
    for (const LanguageDef* const language : OstvarsGameDataSet::Instance().LanguageDefines())
        AddChoice(OwnName(*language),
            Bind(this, [id = language->ID] { return GameSettings::Instance().LanguageID() == id; }),
            Bind(this, [id = language->ID] { Choose(id); }));
}

void LanguageSettingsPanel::Choose(std::int32_t language)
{
    GameSettings::Instance().SaveLocalLanguage(language);
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("restart_language_text"_sym, "You must restart the app for language changes to take effect."),
        game::Text("ok_button"_sym, "Ok"), {}, {}, {.overLayer = true});
}

}
