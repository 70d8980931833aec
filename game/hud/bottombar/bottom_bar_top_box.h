#pragma once

#include "engine/display/drop_shadow_text.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/hud/bottombar/battle_gamepad.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
}

namespace game
{

// A corner above the bottom bar of consoles: the bumper of its side chooses a mode, the trigger does something else.
// Base of the left and the right one. Nothing in the game makes one yet.
class BottomBarTopBox : public engine::Drawable
{
public:
    void Layout(std::int32_t width, std::int32_t height);
    void Select() { SetSelected(true); } // its mode is on
    void Deselect() { SetSelected(false); }
    bool Enabled() const { return enabled; }
    void SetEnabled(bool);

protected:
    // Right: mirrored.
    enum class Side { Left, Right };
    BottomBarTopBox(OstvarsGameController* controller, Side, engine::GamepadButton mode, std::string_view modeName,
        engine::GamepadButton trigger);
    virtual std::string TriggerName(bool selected) const = 0;
    void SetSelected(bool);

private:
    void GamepadChanged() { SetEnabled(gamepad.Active()); }
    void Arrange();

    const Side side;
    BattleGamepad gamepad;
    const std::string modeName;
    Ref<engine::ConsoleButton> modeButton;
    Ref<engine::DropShadowText> modeText;
    Ref<engine::ConsoleButton> triggerButton;
    Ref<engine::DropShadowText> triggerText;
    Vector2 size{355, 97};
    bool selected = false;
    bool enabled = true;
};

}
