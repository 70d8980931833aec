#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

// Covers the screen with the text of an error, and reports it. A click closes it.
class LoadingExceptionDialog : public engine::Dialog
{
public:
    explicit LoadingExceptionDialog(engine::Drawable* parentClip);
    void Show(std::string_view exception);

private:
    Ref<engine::Drawable> explanation;
    Ref<engine::Drawable> text;
};

}
