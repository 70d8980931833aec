#pragma once

#include "engine/ui/dialogs/dialog_manager.h"

namespace game
{

// For the sources of GameDialogs: a T that isn't open, shown with these arguments.
template <class T, class... Arguments>
T& OpenDialog(engine::UseLayer layer, Arguments&&... arguments)
{
    T& dialog = engine::DialogManager::Instance().GetDialog<T>(layer);
    dialog.Show(std::forward<Arguments>(arguments)...);
    return dialog;
}

template <class T>
void HideDialog()
{
    if (T* const open = engine::DialogManager::Instance().GetActiveDialog<T>())
        open->Hide();
}

}
