/*
 * Fills the screen with a dark blocker and the text of an exception; a click on the background
 * closes it. The layout is computed once, from the screen's size when the dialog is made.
 */
#include "engine/ui/dialogs/exception_log_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace engine
{

ExceptionLogDialog::ExceptionLogDialog(Drawable* parentClip) : Dialog(parentClip)
{
    const Vector2 size = EngineSettings::Instance().ScreenSize();
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    PlayDialogSounds = false;
    BlockerInfo = DialogBlockerInfo({0, 0, 0, 0.8f});
    text = AddLabel(*this, "", "Verdana14", {.at = size * 0.05f, .width = size.x * 0.9f});
    text->SetTextAreaHeight(size.y * 0.9f);
    text->SetMouseEnabled(true);
    SetClickBackgroundToClose(true);
}

void ExceptionLogDialog::Show(std::string_view exception)
{
    // Without this, parts of the exception's text could be taken for markup.
    ChangeText(*text, Drawable::WithoutMarkup(exception));
    ShowDialog();
}

}
