/*
 * Turns the data of a layout into a tree of drawables and carries out their actions. AddElements
 * makes an element of the fitting class for each entry, has Init fill it and adds it as a child;
 * an element with parts of its own can call AddElements again from its Init. Update and the search
 * for a chest card go down the same tree. Actions end at the panel's ActionHandler, at once or
 * after a delay.
 */
#include "game/dialogs/features/dynamic_layout_element.h"

#include "base/text.h"
#include "engine/display/drawable_web_graphic.h"
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/dynamic_layout_element_button.h"
#include "game/dialogs/features/dynamic_layout_element_console_region.h"
#include "game/dialogs/features/dynamic_layout_element_progress_bar.h"
#include "game/dialogs/features/dynamic_layout_element_text.h"
#include "game/dialogs/features/dynamic_layout_panel.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

Ref<DynamicLayoutElement> MakeElement(LayoutElementType type, DynamicLayoutPanel& panel)
{
    switch (type) {
    case LayoutElementType::Text:
        return New<DynamicLayoutElementText>(panel);
    case LayoutElementType::Button:
        return New<DynamicLayoutElementButton>(panel);
    case LayoutElementType::ProgressBar:
        return New<DynamicLayoutElementProgressBar>(panel);
    case LayoutElementType::ConsoleRegion:
        return New<DynamicLayoutElementConsoleRegion>(panel);
    case LayoutElementType::Image:
    case LayoutElementType::Graphic:
        break;
    }
    // Images and graphics need no class of their own, as the base Init draws them. The switch has
    // no default, so a compiler can warn when a new type isn't handled.
    return New<DynamicLayoutElement>(panel);
}

}

DynamicLayoutElement::DynamicLayoutElement(DynamicLayoutPanel& panel) : panel(panel) { }

void DynamicLayoutElement::Init(LayoutElementData& element)
{
    // Kept for later, as tips, fonts and clicks read it long after Init. FontName and Data need it
    // to be set.
    data = &element;
    SetPosition({float(element.X), float(element.Y)});
    SetScaleX(element.ScaleX);
    SetScaleY(element.ScaleY);
    if (element.Type == LayoutElementType::Image)
        addChild(New<engine::DrawableWebGraphic>(element.URL));
    else if (element.Type == LayoutElementType::Graphic) {
        LoadGraphic(*this, element.GraphicID, element.GraphicName);
        // Width and height count for a graphic only with this nine rect, and a negative one leaves
        // that side as it is.
        if (element.NineRectString == "default") {
            SetNineRect(DefaultNineRect);
            if (element.Width >= 0)
                SetWidth(float(element.Width));
            if (element.Height >= 0)
                SetHeight(float(element.Height));
        }
        SetSequence(element.GraphicSequence);
        gotoAndStop(element.GraphicFrame);
        // Has to follow gotoAndStop, so that the graphic plays on from the chosen frame.
        if (element.PlayGraphic)
            play();
    } else
        return;
    // Only images and graphics get this far. The other types have returned above and see to tips
    // and input themselves.
    if (element.HoverCardDef) {
        hoverTip = New<HoverTip>(*this, ToolTipPosition::Right);
        hoverTip->OnShow = Bind<&DynamicLayoutElement::FillToolTip>(this);
    }
    SetMouseEnabled(element.IsInteractable);
}

void DynamicLayoutElement::FillToolTip(ToolTipData& toolTip)
{
    toolTip.InitCard(*data->HoverCardDef);
}

void DynamicLayoutElement::LoadGraphic(engine::Drawable& to, std::int32_t id, std::string_view name)
{
    if (id > 0)
        to.LoadFromGraphicID(id);
    else
        to.LoadFromGraphicName(name);
}

std::string DynamicLayoutElement::FontName() const
{
    // The font "Zhavarr" at size 14 gives "Zhavarr14".
    return base::Concat(data->Font, data->FontSize);
}

void DynamicLayoutElement::AddElements(const std::vector<Ref<LayoutElementData>>& elements)
{
    for (const Ref<DynamicLayoutElement>& old : childElements)
        old->RemoveFromParent();
    childElements.clear();
    for (const Ref<LayoutElementData>& element : elements) {
        const Ref<DynamicLayoutElement> made = MakeElement(element->Type, panel);
        made->Init(*element);
        addChild(made);
        childElements.push_back(made);
    }
}

void DynamicLayoutElement::Update(float elapsed)
{
    // Goes through a copy, because a countdown that ends in Update can run an action that replaces
    // the elements. The copied Refs also keep them alive until the loop is done.
    for (const auto children = childElements; const Ref<DynamicLayoutElement>& child : children)
        child->Update(elapsed);
}

ChestCardDef* DynamicLayoutElement::FindChildChestCardDef() const
{
    // The panel's root has no data, so it goes straight to its children.
    if (data && data->HoverCardDef)
        return data->HoverCardDef;
    for (const Ref<DynamicLayoutElement>& child : childElements)
        if (ChestCardDef* const card = child->FindChildChestCardDef())
            return card;
    return nullptr;
}

void DynamicLayoutElement::HandleActions(const std::vector<Ref<LayoutElementActionData>>& actions)
{
    // A copy again: an action may replace the layout that this list belongs to.
    for (const auto all = actions; const Ref<LayoutElementActionData>& action : all)
        if (action->Delay > 0)
            delayedAction.Start(action->Delay, Bind(this, [this, action, showing = panel.Showings] {
                // A delayed action is dropped if the panel's count has moved on: one started at
                // showing 3 does nothing at showing 4.
                if (panel.Showings == showing)
                    panel.ActionHandler(*action);
            }));
        else
            panel.ActionHandler(*action);
}

}
