/*
 * Asks whether to end a completed adventure.
 */
#include "game/dialogs/game_dialogs.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT engine::Dialog& GameDialogs::ShowSoftResetReminderDialog(
    OstvarsGameController*, AdventureDef&, Callback<void()> confirm)
{
    // The callback holds its own copy of confirm, as the answer may come after this method
    // returns.
    return ShowPrettyMessageBox(
        "This adventure is complete. Do you want to end it?", "Complete", "Later", Bind(this, [confirm](bool ok) {
            if (ok)
                confirm();
        }));
}

}
