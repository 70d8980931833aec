#pragma once

#include "game/battle/formation/formation_bubble_stack.h"

namespace game
{

class FormationBubbleStackSingleType;

// Buffs grow upwards, debuffs downwards. Nothing in the game makes one yet.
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
