/*
 * Holds a layout's elements under one root element, which it fills in Init and updates each time
 * it is updated itself.
 */
#include "game/dialogs/features/dynamic_layout_panel.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/dynamic_layout_element.h"

namespace game
{

DynamicLayoutPanel::DynamicLayoutPanel() : root(New<DynamicLayoutElement>(*this))
{
    IsGamepadTraversible = true;
    root->IsGamepadTraversible = true;
    addChild(root);
}

void DynamicLayoutPanel::Init(QuellaneGameInstance* of, LayoutDef& to)
{
    party = of;
    layout = &to;
    // Replaces the elements of an earlier layout, so Init can be called again.
    root->AddElements(to.Elements);
}

void DynamicLayoutPanel::Update(float elapsed)
{
    root->Update(elapsed);
}

}
