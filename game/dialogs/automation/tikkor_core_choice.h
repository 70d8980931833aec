/*
 * Declares a square of fixed size that offers one core to the mouse and the gamepad alike; both
 * ways end in Clicked, which passes the core to OnSelect.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// An automation core to choose, or none.
class TikkorCoreChoice : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr float FixedWidth = 48, FixedHeight = 48;

    explicit TikkorCoreChoice(TikkorCoreDef* core);
    base::Object& AsObject() override { return *this; }
    Callback<void(TikkorCoreDef*)> OnSelect;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked() { OnSelect(core); }

    // Null is a valid value and means the choice of no core.
    TikkorCoreDef* core;
    Ref<engine::Drawable> box;
};

}
