#pragma once

#include "game/battle/formation/formation_bubble_stack.h"
#include "game/names.h"

namespace game
{

// The layout of the bubbles in use; made without arguments.
class FormationBubbleCircleStack : public FormationBubbleStack
{
public:
    void AddBubble(FormationSlotEffectIndicator&) override;
    void RemoveBubble(FormationSlotEffectIndicator&) override;
    void Clear() override;
};

}
