#pragma once

#include "game/battle/formation/formation_bubble_stack.h"

namespace game
{

// Base of stacks whose bubbles stand in a row and close their ranks when one leaves. Nothing in the game makes one yet.
class FormationBubbleList : public FormationBubbleStack
{
public:
    void AddBubble(FormationSlotEffectIndicator&) override;
    void RemoveBubble(FormationSlotEffectIndicator&) override;
    void Clear() override;

protected:
    virtual Vector2 PlaceOf(std::int32_t index) const = 0;
    virtual bool IsShown(std::int32_t) const { return true; }
    virtual void CountChanged() { }
    std::int32_t Count() const { return static_cast<std::int32_t>(bubbles.size()); }

private:
    void Place(FormationSlotEffectIndicator&);

    std::vector<Ref<FormationSlotEffectIndicator>> bubbles;
};

}
