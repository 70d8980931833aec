/*
 * Shows the play history in a framed window with a title. The history panel is created with the
 * dialog and kept, and each Show initialises it for the given controller before the dialog opens.
 */
#include "game/dialogs/journal/journal_dialog.h"

#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/journal/play_history_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 1000, height = 600;
constexpr float top = 34; // of the tabs, below the title

}

JournalDialog::JournalDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("JOURNAL_TEXT"_sym, "Journal"), width, height, Bind(this, [this] { Hide(); }))),
      history(New<PlayHistoryPanel>())
{
    addChild(frame);
    // The panel gives up the 34 units of the title: it is 566 high and ends level with the frame.
    history->Layout(width, height - std::int32_t(top));
    history->SetPosition({0, top});
    addChild(history);
    DialogWidth = width;
    DialogHeight = height;
}

void JournalDialog::Show(OstvarsGameController* controller)
{
    history->Init(controller);
    ShowDialog();
}

void JournalDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    // The panel gets its time from here, after the dialog's own update.
    history->Update(elapsed);
}

}
