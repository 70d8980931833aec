#pragma once

#include "engine/ui/dialogs/dialog_manager.h"

namespace game
{

// A T that isn't open, shown with these arguments: OpenDialog<StreamDialog>(engine::UseLayer::Dialogs). What the main
// menu or another dialog of the layer DialogsOver opens belongs there too, else it is hidden behind them.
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
