/*
 * Forwards layout, updates and gamepad calls to the panel it holds, and gives empty answers while
 * it holds none. Show closes the held panel before it takes the next one. The size from the last
 * Layout is kept for panels that come later.
 */
#include "game/dialogs/panel_holder.h"

#include "game/dialogs/dialog_panel.h"

namespace game
{

void PanelHolder::Show(DialogPanel& panel)
{
    Close();
    shown = &panel;
    panel.Show();
    if (size.x > 0)
        panel.Layout(std::int32_t(size.x), std::int32_t(size.y));
    addChild(&panel);
    OnShown(panel);
}

void PanelHolder::Refresh()
{
    // The extra Ref holds the panel while Close, called by Show, empties shown.
    if (shown)
        Show(*Ref(shown));
}

void PanelHolder::Close()
{
    // shown is emptied before Hide, so a call back into the holder from there finds no panel.
    if (const Ref<DialogPanel> last = std::exchange(shown, nullptr)) {
        last->Hide();
        last->RemoveFromParent();
    }
}

void PanelHolder::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    if (shown)
        shown->Layout(width, height);
}

void PanelHolder::Update(float elapsed)
{
    if (shown)
        shown->Update(elapsed);
}

// --- Gamepad

engine::GamepadElements PanelHolder::GetAllGamepadElements() const
{
    return shown ? shown->GetAllGamepadElements() : engine::GamepadElements();
}

engine::IGamepadElement* PanelHolder::GetDefaultGamepadElement() const
{
    return shown ? shown->GetDefaultGamepadElement() : nullptr;
}

bool PanelHolder::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return shown && shown->OnGamepadOwnerButton(button, mode);
}

bool PanelHolder::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return shown && shown->OnGamepadOwnerAxis(axis, mode, stick);
}

}
