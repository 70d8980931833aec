#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Shows one panel of a dialog at a time. The dialog owns the panels, and hands the holder the gamepad, Update, and
// Close in FinishHide.
class PanelHolder : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }
    void Show(DialogPanel& panel); // the last one hides first; the same one is filled anew
    void Refresh();
    void Close();
    DialogPanel* Shown() const { return shown; }
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
    Callback<void(DialogPanel&)> OnShown;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    Ref<DialogPanel> shown;
    Vector2 size; // nothing until the first layout
};

}
