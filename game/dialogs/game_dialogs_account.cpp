#include "game/dialogs/account/account_transfer_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

AccountTransferDialog& GameDialogs::ShowAccountTransferDialog()
{
    return OpenDialog<AccountTransferDialog>(UseLayer::DialogsOver);
}

}
