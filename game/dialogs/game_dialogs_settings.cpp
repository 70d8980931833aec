/*
 * Opens the settings, the localization alert and the language choice. The first two go on the
 * DialogsOver layer, the language choice on Dialogs. Only the settings dialog needs the
 * controller, which is passed on without a null check.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/settings/localization_alert_dialog.h"
#include "game/dialogs/settings/select_language_dialog.h"
#include "game/dialogs/settings/settings_dialog.h"

namespace game
{

using engine::UseLayer;

SettingsDialog& GameDialogs::ShowSettingsDialog(OstvarsGameController* controller)
{
    return OpenDialog<SettingsDialog>(UseLayer::DialogsOver, controller);
}

LocalizationAlertDialog& GameDialogs::ShowLocalizationAlertDialog()
{
    return OpenDialog<LocalizationAlertDialog>(UseLayer::DialogsOver);
}

SelectLanguageDialog& GameDialogs::ShowSelectLanguageDialog()
{
    return OpenDialog<SelectLanguageDialog>(UseLayer::Dialogs);
}

}
