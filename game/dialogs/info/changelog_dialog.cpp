/*
 * Shows the change log in a framed dialog and records how far the player has read. Show lays out
 * the list, opens the dialog, then stores the newest entry's ID for the user and announces it.
 */
#include "game/dialogs/info/changelog_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/defs/features/change_log_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/info/changelog_list.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 720, height = 560, edge = 28, top = 64;

}

ChangelogDialog::ChangelogDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("change_log_dialog_title"_sym, "Change Log"), {width, height}),
      entries(New<ChangelogList>())
{
    addChild(entries);
    entries->SetPosition({edge, top});
    if (engine::IsConsole()) {
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
        LayoutBottomContextMenu();
    }
}

void ChangelogDialog::Show(UserData& user)
{
    // Leaves the title space above and the edge on the other sides: 720 - 2 * 28 = 664 wide and
    // 560 - 64 - 28 = 468 high.
    entries->Layout(width - 2 * edge, height - top - edge);
    ShowDialog();
    const auto& all = OstvarsGameDataSet::Instance().ChangeLogDefines();
    // With no entries there is no newest one to dereference, so nothing is stored or announced.
    if (all.empty())
        return;
    // The newest is found by timestamp, so the order of the definitions doesn't matter; of equal
    // timestamps the first one counts.
    user.SetLastChangelogSeen((*std::ranges::max_element(all, {}, &ChangeLogDef::Timestamp))->ID);
    user.EventDispatcher().FireOpenedChangeLog();
}

bool ChangelogDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // The list gets a held stick first; other modes, and a stick the list doesn't use, go on to
    // the base class.
    return (mode == engine::GamepadAxisMode::Sustain && entries->ScrollByGamepad(stick))
        || FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
}

}
