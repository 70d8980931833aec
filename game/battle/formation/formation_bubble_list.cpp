/*
 * Keeps bubbles in a row where BubbleIndex equals the position in the vector. Adding and removing
 * keep the indices without gaps, then take off or place the bubbles that IsShown decides about,
 * and at last tell the derived class through CountChanged. Derived classes choose the places and
 * the limit.
 */
#include "game/battle/formation/formation_bubble_list.h"

#include "game/battle/formation/formation_slot_effect_indicator.h"

namespace game
{

void FormationBubbleList::AddBubble(FormationSlotEffectIndicator& bubble)
{
    if (std::ranges::find(bubbles, &bubble, &Ref<FormationSlotEffectIndicator>::Get) != bubbles.end())
        return;
    bubble.BubbleIndex = Count();
    bubbles.emplace_back(&bubble);
    // This runs after the bubble is in the list, because IsShown may depend on Count. With a limit
    // of four, the fifth bubble also hides the one at index 3.
    for (const Ref<FormationSlotEffectIndicator>& other : bubbles)
        if (!IsShown(other->BubbleIndex))
            other->RemoveFromParent();
    if (IsShown(bubble.BubbleIndex))
        Place(bubble);
    CountChanged();
}

void FormationBubbleList::RemoveBubble(FormationSlotEffectIndicator& bubble)
{
    const auto found = std::ranges::find(bubbles, &bubble, &Ref<FormationSlotEffectIndicator>::Get);
    if (found == bubbles.end())
        return;
    // Later bubbles move down by one: of the indices 0, 1, 2, 3, removing 1 leaves 0, 1, 2.
    for (auto later = bubbles.erase(found); later != bubbles.end(); ++later)
        --(*later)->BubbleIndex;
    bubble.RemoveFromParent();
    // Bubbles that were hidden may have come within the limit, and Place adds them again.
    for (const Ref<FormationSlotEffectIndicator>& left : bubbles)
        if (IsShown(left->BubbleIndex))
            Place(*left);
    CountChanged();
}

void FormationBubbleList::Clear()
{
    // The list is emptied first, so Count is already 0 for whatever the removals and CountChanged
    // ask.
    for (const Ref<FormationSlotEffectIndicator>& bubble : std::exchange(bubbles, {}))
        bubble->RemoveFromParent();
    CountChanged();
}

// New bubbles slide in from the place before theirs.
void FormationBubbleList::Place(FormationSlotEffectIndicator& bubble)
{
    if (bubble.Parent() != this) {
        addChild(&bubble);
        // For the first bubble this asks for index -1, so PlaceOf must cope with it.
        bubble.SetPosition(PlaceOf(bubble.BubbleIndex - 1));
    }
    bubble.MoveTo(PlaceOf(bubble.BubbleIndex));
}

}
