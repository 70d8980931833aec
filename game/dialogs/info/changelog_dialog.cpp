#include "game/dialogs/info/changelog_dialog.h"

#include "base/text.h"
#include "game/defs/features/change_log_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 720, height = 560, edge = 28, top = 64;

}

ChangelogDialog::ChangelogDialog(engine::Drawable* parentClip) : Dialog(parentClip), entries(New<ScrollingTextBox>())
{
    addChild(New<GenericDialogBackground>(
        game::Text("change_log_dialog_title"_sym, "Change Log"), width, height, Bind<&ChangelogDialog::Close>(this)));
    addChild(entries);
    entries->SetPosition({edge, top});
    DialogWidth = width;
    DialogHeight = height;
    SetClickBackgroundToClose(true);
}

void ChangelogDialog::Show(UserData& user)
{
    const auto& all = OstvarsGameDataSet::Instance().ChangeLogDefines();
    std::vector<const ChangeLogDef*> newestFirst(all.begin(), all.end());
    std::ranges::stable_sort(newestFirst, std::greater(), &ChangeLogDef::Timestamp);
    const std::string version = game::Text("change_log_dialog_item_version"_sym, "Version");
    std::string text;
    for (const ChangeLogDef* const entry : newestFirst)
        text += base::Concat(text.empty() ? "" : "\n\n\n", version, " ", entry->Version, "    ", entry->Date, "\n",
            entry->Title, "\n\n", base::Replace(entry->Content, "\r", ""));
    entries->Init(text, width - 2 * edge, height - top - edge, "Verdana16");
    ShowDialog();
    if (newestFirst.empty())
        return;
    user.SetLastChangelogSeen(newestFirst.front()->ID);
    user.EventDispatcher().FireOpenedChangeLog();
}

}
