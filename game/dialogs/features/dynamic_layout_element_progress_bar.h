/*
 * Declares the bar without fields, as Init draws it once from the data.
 */
#pragma once

#include "game/dialogs/features/dynamic_layout_element.h"

namespace game
{

class DynamicLayoutElementProgressBar : public DynamicLayoutElement
{
public:
    using DynamicLayoutElement::DynamicLayoutElement;
    void Init(LayoutElementData& element) override;
};

}
