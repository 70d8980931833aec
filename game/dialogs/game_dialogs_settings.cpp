#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/settings/settings_dialog.h"

namespace game
{

using engine::UseLayer;

SettingsDialog& GameDialogs::ShowSettingsDialog(OstvarsGameController* controller)
{
    return OpenDialog<SettingsDialog>(UseLayer::DialogsOver, controller);
}

}
