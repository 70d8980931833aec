#pragma once

#include "game/battle/formation/formation_bubble_stack.h"

namespace game
{

class FormationBubbleStackSingleType;

// Buffs grow upwards, debuffs downwards.
class FormationBubbleStackMobile : public FormationBubbleStack
{
public:
    FormationBubbleStackMobile();
    void AddBubble(FormationSlotEffectIndicator&) override;
    void RemoveBubble(FormationSlotEffectIndicator&) override;
    void Clear() override;

private:
    void Layout();

    const Ref<FormationBubbleStackSingleType> buffs;
    const Ref<FormationBubbleStackSingleType> debuffs;
};

}
