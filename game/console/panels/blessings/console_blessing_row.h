#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class ConsoleProgressBar;
class UniformScaledGraphic;
}

namespace game
{

// A blessing, its levels, and what the next one costs. A asks for it, and goes on while it is held.
class ConsoleBlessingRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr float RowHeight = 124;

    ConsoleBlessingRow(ResetUpgradeDef& blessing, Callback<void(ResetUpgradeDef&)> onBuy);
    base::Object& AsObject() override { return *this; }
    void Layout(float width);
    void Refresh(bool isTierOpen); // after amounts or levels changed
    void Animate(float elapsed);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Place();

    ResetUpgradeDef& blessing;
    const Callback<void(ResetUpgradeDef&)> onBuy;
    const Ref<engine::Drawable> box;
    const Ref<engine::Drawable> name, bonus, effects;
    const Ref<engine::ConsoleProgressBar> levels;
    const Ref<engine::ConsoleButton> buyPrompt;
    const Ref<engine::UniformScaledGraphic> favorIcon;
    const Ref<engine::Drawable> price;
    float width = 0;
    bool isTierOpen = false;
    bool isHeld = false; // A, since this one was selected
};

}
