#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace game
{

class DynamicLayoutPanel;
class HoverTip;

// A picture in a layout that the server describes. Base of all its other parts.
class DynamicLayoutElement : public engine::Drawable
{
public:
    explicit DynamicLayoutElement(DynamicLayoutPanel& panel);
    virtual void Init(LayoutElementData& element); // once
    virtual void Update(float elapsed);

    // In place of those that it has. Later ones lie above earlier ones.
    void AddElements(const std::vector<Ref<LayoutElementData>>& elements);
    // If several actions have a delay, only the last of them runs.
    void HandleActions(const std::vector<Ref<LayoutElementActionData>>& actions);
    ChestCardDef* FindChildChestCardDef() const; // its own, else the first of its children, or none

protected:
    DynamicLayoutPanel& Panel() const { return panel; }
    const std::vector<Ref<DynamicLayoutElement>>& ChildElements() const { return childElements; }
    LayoutElementData& Data() const { return *data; }
    // By its id, or its name where that is below 1.
    static void LoadGraphic(engine::Drawable& to, std::int32_t id, std::string_view name);
    std::string FontName() const;

private:
    void FillToolTip(ToolTipData& toolTip);

    DynamicLayoutPanel& panel; // owner of all elements
    Ref<LayoutElementData> data; // none for the panel's own
    std::vector<Ref<DynamicLayoutElement>> childElements;
    engine::SimpleTimer delayedAction;
    Ref<HoverTip> hoverTip; // or none
};

}
