/*
 * Puts a button of the given size into a layout and, on a click, runs its single action or else
 * its list of actions.
 */
#include "game/dialogs/features/dynamic_layout_element_button.h"

#include "engine/ui/kit.h"
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/dynamic_layout_panel.h"

namespace game
{

void DynamicLayoutElementButton::Init(LayoutElementData& element)
{
    DynamicLayoutElement::Init(element);
    IsGamepadTraversible = true;
    button = engine::AddButton(*this, "Button_SimpleBlue", element.Text,
        {float(std::max(0, element.Width)), float(std::max(0, element.Height))});
    button->SetEnabled(element.Enabled);
    button->OnClick = Bind<&DynamicLayoutElementButton::ButtonClicked>(this);
}

void DynamicLayoutElementButton::ButtonClicked()
{
    button->SetEnabled(!Data().DisableButtonOnClick);
    // A single action goes straight to the panel, so its delay isn't applied and the list is
    // ignored.
    if (Data().Action)
        Panel().ActionHandler(*Data().Action);
    else
        HandleActions(Data().Actions);
}

}
