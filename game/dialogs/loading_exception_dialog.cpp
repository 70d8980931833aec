/*
 * Fills the screen with an error's text below a fixed explanation, and hands the same text to the
 * server. The layout is made once, from the screen size when the dialog is constructed; each
 * showing only changes the lower label.
 */
#include "game/dialogs/loading_exception_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/server/server_requests.h"

namespace game
{

LoadingExceptionDialog::LoadingExceptionDialog(engine::Drawable* parentClip) : Dialog(parentClip)
{
    const Vector2 size = engine::EngineSettings::Instance().ScreenSize();
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    PlayDialogSounds = false;
    BlockerInfo = engine::DialogBlockerInfo({0, 0, 0, 0.9f});
    explanation = engine::AddLabel(*this,
        "An error has occur. \n\n This error has been automatically reported to us.\n\n Click to dismiss this dialog. "
        "\n\nYou may have to restart your game to continue.\n\n Carry on nothing to see here <.<.",
        "Zhavarr16", {.at = {size.x * 0.05f, 25}, .width = 600});
    text = engine::AddLabel(*this, "", "Verdana14", {.width = size.x * 0.9f});
    text->SetPosition({explanation->X(), explanation->Y() + explanation->TextHeight() + 60});
    SetClickBackgroundToClose(true);
}

void LoadingExceptionDialog::Show(std::string_view exception)
{
    // Only the label loses its markup; the report below keeps the exception as it came.
    engine::ChangeText(*text, engine::Drawable::WithoutMarkup(exception));
    ServerRequests::Instance().ReportException("exception", exception, {});
    ShowDialog();
}

}
