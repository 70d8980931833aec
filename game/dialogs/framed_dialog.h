#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A dialog in the frame of the large ones: the frame's cross, B and a click beside it close it.
class FramedDialog : public engine::Dialog
{
public:
    FramedDialog(engine::Drawable* parentClip, std::string_view title, Vector2 size);

protected:
    GenericDialogBackground& Frame() const { return *frame; }
    void Resize(Vector2 size); // also its first size
    void Close() { Hide(); } // for buttons

private:
    Ref<GenericDialogBackground> frame;
};

}
