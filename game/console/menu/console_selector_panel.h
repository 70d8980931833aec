#pragma once

#include "engine/ui/forward.h"
#include "game/console/forward.h"
#include "game/console/menu/console_modal_panel.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleSelector;

// A page with a list in its left quarter, and beside it what the selected row stands for. A enters that, B and the
// bumpers leave it.
class ConsoleSelectorPanel : public ConsoleModalPanel
{
public:
    explicit ConsoleSelectorPanel(ConsoleModalMenuDialog& menu, std::int32_t rowHeight = 100);
    void Enter();
    void Leave();
    bool Entered() const;
    void Layout(std::int32_t width, std::int32_t height);

protected:
    ConsoleSelector& List();
    virtual void RowSelected(std::int32_t row);
    virtual void LayoutContent(const Rect& area);
    virtual std::vector<engine::IGamepadElement*> ContentElements() const; // while it is entered
    virtual bool MayEnter() const;
    virtual void Leaving(); // on every way out; here what was bought is sent, once
    virtual bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    // Before the page's own.
    virtual bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick);
};

}
