#include "game/debug/admin_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

AdminDialog& GameDialogs::ShowAdminDialog()
{
    return OpenDialog<AdminDialog>(engine::UseLayer::Dialogs);
}

}
