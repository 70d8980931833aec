#include "game/dialogs/framed_dialog.h"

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

}
