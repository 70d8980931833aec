#include "game/dialogs/framed_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "game/dialogs/generic_dialog_background.h"

namespace game
{

FramedDialog::FramedDialog(engine::Drawable* parentClip, std::string_view title, Vector2 size)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          title, std::int32_t(size.x), std::int32_t(size.y), Bind<&FramedDialog::Close>(this)))
{
    addChild(frame);
    SetClickBackgroundToClose(true);
    Resize(size);
}

void FramedDialog::Resize(Vector2 size)
{
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    frame->Layout(DialogWidth, DialogHeight);
}

void FramedDialog::FitOnConsole(Vector2 size)
{
    constexpr float ofScreen = 0.86f; // the rest is for the prompts
    Resize(size);
    LayoutBottomContextMenu();
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const float scale = ofScreen * std::min(float(screen.ScreenHeight) / size.y, float(screen.ScreenWidth) / size.x);
    SetScale(scale);
    scaleAfterTransition = {scale, scale};
    DialogWidth = std::int32_t(scale * size.x);
    DialogHeight = std::int32_t(scale * size.y);
}

}
