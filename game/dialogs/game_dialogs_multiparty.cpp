/*
 * Opens the preview of the party instances, which takes no arguments, on the Dialogs layer.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/multiparty/instances_preview_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

InstancesPreviewDialog& GameDialogs::ShowInstancesPreviewDialog()
{
    return OpenDialog<InstancesPreviewDialog>(engine::UseLayer::Dialogs);
}

}
