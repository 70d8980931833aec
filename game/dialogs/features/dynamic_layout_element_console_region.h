#pragma once

#include "engine/core/simple_tween.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/features/dynamic_layout_element.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// A part of a layout that a gamepad can select: some elements together, with the action of A and the tip of Y.
class DynamicLayoutElementConsoleRegion : public DynamicLayoutElement, public engine::IGamepadElement
{
public:
    using DynamicLayoutElement::DynamicLayoutElement;
    base::Object& AsObject() override { return *this; }
    void Init(LayoutElementData& element) override;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void PlacePrompt();
    void Fade(float alpha);
    void FillToolTip(ToolTipData& toolTip);

    Ref<engine::Drawable> region; // makes it as large as it is meant to be
    Ref<engine::Drawable> selectBorder;
    Ref<engine::Drawable> tintedBorder; // the region's first element, in place of the border above; or none
    Ref<engine::ConsoleButton> prompt;
    Ref<engine::ConsoleButton> detailsPrompt;
    Ref<HoverTip> details;
    engine::SimpleTween fade;
};

}
