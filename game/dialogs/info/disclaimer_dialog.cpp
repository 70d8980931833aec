/*
 * Shows a fixed notice in a message dialog with a corner button that closes it. Show sets the
 * message before it lays out the dialog, and opens it last.
 */
#include "game/dialogs/info/disclaimer_dialog.h"

#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

DisclaimerDialog::DisclaimerDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {800, 600}, .font = "Zhavarr36", .align = "center"}),
      closeButton(engine::AddButton(*this, "CornerCloseButton", "", {42, 42}))
{
    closeButton->OnClick = Bind<&DisclaimerDialog::Close>(this);
}

void DisclaimerDialog::Show()
{
    SetMessage(game::Text("DISCLAIMERDIALOG_DISCLAIMER_BUILD_TEXT"_sym,
        "Disclaimer!\n\nThis build is in active development.\n\nMany features are incomplete, missing, or represented "
        "by placeholders.\n\nAll content is currently confidential.\n\n Do not share!"));
    // The spring takes up the free width and so pushes the button to the right end of the row.
    Layout(engine::Row(0, {engine::Spring(), closeButton}), nullptr);
    ShowDialog();
}

}
