/*
 * Shows the language page alone in a small dialog. The constructor fits the dialog's height to the
 * page, and Show prepares the page again each time before opening.
 */
#include "game/dialogs/settings/select_language_dialog.h"

#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/settings/language_settings_panel.h"
#include "game/game_text.h"

namespace game
{

SelectLanguageDialog::SelectLanguageDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      languages(New<LanguageSettingsPanel>())
{
    constexpr std::int32_t width = 500;
    // Starts with a height of 0, as the real one depends on the page, which in turn sits below
    // this title bar. The last line lays it out again with the sum.
    const auto background = New<GenericDialogBackground>(
        game::Text("select_language_title"_sym, "Select Language"), width, 0, Bind<&SelectLanguageDialog::Close>(this));
    addChild(background);
    addChild(languages);
    languages->SetY(background->BottomOfTitleBar());
    languages->Layout(width);
    DialogWidth = width;
    DialogHeight = std::int32_t(languages->Y() + languages->Height() + background->BorderSize());
    background->Layout(DialogWidth, DialogHeight);
}

void SelectLanguageDialog::Show()
{
    languages->Init();
    ShowDialog();
}

}
