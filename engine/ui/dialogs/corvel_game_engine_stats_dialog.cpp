/*
 * Lays out a list of graphics beside a preview, with a button that empties the local cache. The
 * constructor wires the controls once: selecting an item in the list passes it to the preview's
 * SetGraphic. Show fetches the graphics anew, and Layout runs again when the screen changes size.
 */
#include "engine/ui/dialogs/corvel_game_engine_stats_dialog.h"

#include "engine/core/util/local_files.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/graphic_file_list.h"
#include "engine/ui/dialogs/graphic_preview_box.h"
#include "engine/ui/kit.h"

namespace engine
{

CorvelGameEngineStatsDialog::CorvelGameEngineStatsDialog(Drawable* parentClip)
    : Dialog(parentClip),
      closeButton(AddButton(*this, "UI_CloseButton", "")),
      clearButton(AddButton(*this, "UI_GenericRedButton", "Clear Local Cache", {160, 0})),
      files(New<GraphicFileList>()),
      preview(New<GraphicPreviewBox>())
{
    closeButton->OnClick = Bind<&CorvelGameEngineStatsDialog::CloseClicked>(this);
    clearButton->OnClick = Bind<&CorvelGameEngineStatsDialog::ClearLocalCacheClicked>(this);
    files->OnItemSelected = Bind<&GraphicPreviewBox::SetGraphic>(preview);
    addChild(files);
    addChild(preview);
}

void CorvelGameEngineStatsDialog::Show()
{
    Layout();
    // Fetched at each showing, since the same dialog can be shown again after the set of graphics
    // has changed.
    files->SetGraphics(GraphicFactory::Instance().AllGraphics());
    ShowDialog();
}

void CorvelGameEngineStatsDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Layout sets DialogWidth and DialogHeight first, so that the base class positions the dialog
    // by the new size.
    Layout();
    Dialog::ResolutionChanged(width, height);
}

void CorvelGameEngineStatsDialog::Layout()
{
    constexpr float listWidth = 260, previewWidth = 600, gap = 10;
    const Vector2 screen = EngineSettings::Instance().ScreenSize();
    DialogWidth = std::int32_t(screen.x);
    DialogHeight = std::int32_t(screen.y);
    files->SetSize(listWidth, screen.y);
    preview->SetSize(previewWidth, screen.y);
    // With a list of 260 and a gap of 10 the preview starts at 270.
    preview->SetX(listWidth + gap);
    const Vector2 button = closeButton->Background().Size();
    closeButton->SetPosition({screen.x - button.x, button.y});
}

void CorvelGameEngineStatsDialog::ClearLocalCacheClicked()
{
    const bool cleared = LocalFiles::Instance().ClearCache();
    DialogManager::Instance().ShowMessageBox(cleared ? "Cache Cleared!" : "Cache Not Cleared!", "OK", "Cool");
}

}
