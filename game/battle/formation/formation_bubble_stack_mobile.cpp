/*
 * Splits bubbles between a column of buffs and one of debuffs, which start at the same height and
 * grow apart. Each change ends in Layout, because the number of debuffs decides where both columns
 * start.
 */
#include "game/battle/formation/formation_bubble_stack_mobile.h"

#include "game/battle/formation/formation_bubble_stack_single_type.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/defs/effects/effect_def.h"

namespace game
{

FormationBubbleStackMobile::FormationBubbleStackMobile()
    : buffs(New<FormationBubbleStackSingleType>(EffectBuffType::Buff, StackLayout::GrowsUp)),
      debuffs(New<FormationBubbleStackSingleType>(EffectBuffType::Debuff, StackLayout::GrowsDown))
{
    addChild(buffs);
    addChild(debuffs);
    Layout();
}

void FormationBubbleStackMobile::AddBubble(FormationSlotEffectIndicator& bubble)
{
    (bubble.GetBuffOrDebuffForTarget() == EffectBuffType::Buff ? buffs : debuffs)->AddBubble(bubble);
    Layout();
}

void FormationBubbleStackMobile::RemoveBubble(FormationSlotEffectIndicator& bubble)
{
    // The bubble's type isn't asked for: the column that doesn't hold it returns without a change.
    buffs->RemoveBubble(bubble);
    debuffs->RemoveBubble(bubble);
    Layout();
}

void FormationBubbleStackMobile::Clear()
{
    buffs->Clear();
    debuffs->Clear();
    Layout();
}

void FormationBubbleStackMobile::Layout()
{
    // More debuffs push both columns up, so that the lower end stays at 14. Two debuffs are 2 * 10
    // + 7 = 27 high, which puts the columns at 14 - 27 = -13; without debuffs they are at 14.
    constexpr float bottom = 14;
    for (FormationBubbleStackSingleType* const column : {buffs.Get(), debuffs.Get()})
        column->SetY(bottom - debuffs->DisplayHeight());
}

}
