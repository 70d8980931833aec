/*
 * Opens the journal on the Dialogs layer, passing it the controller it was given.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/journal/journal_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

JournalDialog& GameDialogs::ShowJournalDialog(OstvarsGameController* controller)
{
    return OpenDialog<JournalDialog>(engine::UseLayer::Dialogs, controller);
}

}
