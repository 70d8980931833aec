#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"

namespace game
{

class DialogPanel;

// Shows one panel of a dialog at a time. The dialog hands it the gamepad, Update, and Close in FinishHide.
class PanelHolder : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    void Show(DialogPanel& panel); // the last one hides first; the same one is filled anew
    void Refresh();
    void Close();
    DialogPanel* Shown() const;
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
    Callback<void(DialogPanel&)> OnShown;
};

}
