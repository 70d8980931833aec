/*
 * Places bubbles in a column that grows up or down from its origin, and limits how many are seen.
 * The base class asks it for places and visibility, and reports each change of the count, upon
 * which the icon for the surplus comes or goes.
 */
#include "game/battle/formation/formation_bubble_stack_single_type.h"

#include "game/defs/effects/effect_def.h"

namespace game
{

namespace
{

constexpr std::int32_t bubbleHeight = 10, margin = 7;

}

FormationBubbleStackSingleType::FormationBubbleStackSingleType(EffectBuffType type, StackLayout layout)
    : direction(layout == StackLayout::GrowsDown ? 1.f : -1.f),
      moreIcon(New<engine::Drawable>(type == EffectBuffType::Buff ? "UIPhone_BuffGreen_" : "UIPhone_BuffRed_"))
{
    // 37 is 3 * 10 + 7, the offset of the fourth place, which the icon takes over.
    moreIcon->SetPosition({-8, direction * 37 - 1});
}

float FormationBubbleStackSingleType::DisplayHeight() const
{
    // Two bubbles give 27; from four on it stays at 47, as the icon fills the last place. An empty
    // column has no margin either.
    return static_cast<float>(std::min(Count(), MaxBubbles) * bubbleHeight + (Count() > 0 ? margin : 0));
}

Vector2 FormationBubbleStackSingleType::PlaceOf(std::int32_t index) const
{
    return {-10, direction * static_cast<float>(bubbleHeight * index + margin)};
}

bool FormationBubbleStackSingleType::IsShown(std::int32_t index) const
{
    // With four bubbles the indices 0 to 3 show; with five only 0 to 2, and the icon stands for
    // the other two.
    return index < (Count() <= MaxBubbles ? MaxBubbles : MaxBubbles - 1);
}

void FormationBubbleStackSingleType::CountChanged()
{
    if (Count() <= MaxBubbles)
        moreIcon->RemoveFromParent();
    else if (!moreIcon->HasParent())
        addChild(moreIcon);
}

}
