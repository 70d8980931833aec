#pragma once

#include "game/battle/formation/formation_bubble_stack.h"
#include "game/names.h"

namespace game
{

// Bubbles of the effects on a hero, as a ring of wedges round the circle below him.
class FormationBubbleCircleStack : public FormationBubbleStack
{
public:
    FormationBubbleCircleStack();
    void AddBubble(FormationSlotEffectIndicator&) override;
    void RemoveBubble(FormationSlotEffectIndicator&) override;
    void Clear() override;

private:
    void TakeOut(FormationSlotEffectIndicator&);
    void LayoutLater();
    void Layout();

    std::vector<Ref<FormationSlotEffectIndicator>> bubbles;
    const Ref<engine::Drawable> holder;
    bool layoutWaits = false;
};

}
