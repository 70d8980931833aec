#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/stream/stream_dialog.h"

namespace game
{

StreamDialog& GameDialogs::ShowStreamDialog()
{
    return OpenDialog<StreamDialog>(engine::UseLayer::Dialogs);
}

}
