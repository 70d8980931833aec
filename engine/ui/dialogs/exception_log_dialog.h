#pragma once

#include "engine/ui/dialogs/dialog.h"

namespace engine
{

// The text of an exception over the whole screen. DialogManager::ShowExceptionLog shows it.
// Nothing in the game makes one yet.
class ExceptionLogDialog : public Dialog
{
public:
    explicit ExceptionLogDialog(Drawable* parentClip);
    void Show(std::string_view exception);

private:
    Ref<Drawable> text;
};

}
