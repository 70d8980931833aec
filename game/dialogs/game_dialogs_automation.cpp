#include "game/dialogs/automation/tikkor_reset_warning_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

TikkorResetWarningDialog& GameDialogs::ShowTikkorResetWarningDialog(std::int32_t instanceID)
{
    return OpenDialog<TikkorResetWarningDialog>(engine::UseLayer::Dialogs, instanceID);
}

}
