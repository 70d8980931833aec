/*
 * Declares a layout element around one button, which is made in Init, so the field is null until
 * then.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/features/dynamic_layout_element.h"

namespace game
{

class DynamicLayoutElementButton : public DynamicLayoutElement
{
public:
    using DynamicLayoutElement::DynamicLayoutElement;
    void Init(LayoutElementData& element) override;

private:
    void ButtonClicked();

    Ref<engine::DrawableButton> button;
};

}
