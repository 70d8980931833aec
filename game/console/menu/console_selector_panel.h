#pragma once

#include "game/console/menu/console_modal_panel.h"

namespace game
{

class ConsoleSelector;

// A page with a list in its left quarter, and beside it, in a frame, what the selected row stands for. A enters that, B
// and the bumpers leave it.
class ConsoleSelectorPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleSelectorPanel(ConsoleModalMenuDialog& menu, std::int32_t rowHeight = 105);
    void Enter();
    void Leave();
    bool Entered() const { return isEntered; }
    void Hide() override; // leaves; overriding methods must call it
    void Layout(std::int32_t width, std::int32_t height) override;

    engine::GamepadElements GetAllGamepadElements() const final;
    engine::IGamepadElement* GetDefaultGamepadElement() const final;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) final;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) final;

protected:
    ConsoleSelector& List() const { return *list; }
    virtual void RowSelected(std::int32_t) { }
    virtual void LayoutContent(const Rect&) { } // inside the frame
    virtual engine::GamepadElements ContentElements() const { return {}; } // while it is entered; the first is selected
    virtual bool MayEnter() const { return true; }
    virtual void Entering() { } // its first element is selected, and in the middle of its list
    virtual void Leaving() { } // once, on every way out; here what was bought is sent
    // Before the page's own, whether it is entered or not.
    virtual bool ContentButton(engine::GamepadButton, engine::GamepadButtonMode) { return false; }
    // The left stick only while it is entered.
    virtual bool ContentAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) { return false; }

private:
    const Ref<ConsoleSelector> list;
    const Ref<engine::Drawable> frame;
    bool isEntered = false;
};

}
