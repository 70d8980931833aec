/*
 * Tells the player that the game exists in the language of the system and offers to switch to it.
 * Show marks the offer as seen and asks, and Answered stores the language and requests a restart.
 */
#include "game/dialogs/settings/localization_alert_dialog.h"

#include "base/text.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"

namespace game
{

namespace
{

// IDs count from 1, so 1 gives "English" and 7 "Chinese". An ID of 0 wraps round to a huge index
// and, like 8 and above, falls back to "English".
std::string_view NameOf(std::int32_t language)
{
    static constexpr std::string_view names[]{
        "English", "German", "Russian", "French", "Portuguese", "Spanish", "Chinese"};
    const std::size_t index = std::size_t(language) - 1;
    return names[index < std::size(names) ? index : 0];
}

}

void LocalizationAlertDialog::Show()
{
    UserOptions& options = UserOptions::Instance();
    options.SeenLocalizationLaunchDialog = true;
    // Saved before the question appears, so the offer counts as seen even if the game is closed
    // without an answer.
    UserData::Instance().SaveAccount({.Source = "localization_alert"});
    const std::string_view language = NameOf(options.SystemLanguageID());
    PrettyMessageBox::Show(base::Concat("We have detected that your language preference is ", language,
                               ". We have now fully released Quellane in ", language,
                               " and we welcome you to enjoy the translated experience.\n\nYou can change your "
                               "language at any time in the "
                               "new Languages Panel of the Settings."),
        base::Concat("Try ", language), "Later", Bind<&LocalizationAlertDialog::Answered>(this), {});
}

void LocalizationAlertDialog::Answered(bool wantsIt)
{
    if (!wantsIt)
        return;
    UserOptions& options = UserOptions::Instance();
    options.SetLanguageID(options.SystemLanguageID());
    GameDialogs::Instance().ShowPrettyMessageBox(
        "Please restart your game to apply the language change.", "Ok", {}, {}, {.overLayer = true});
}

}
