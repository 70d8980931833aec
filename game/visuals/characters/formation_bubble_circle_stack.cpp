/*
 * Keeps a hero's effect bubbles in order and spreads them as wedges from 34 to at most 214
 * degrees. BubbleIndex mirrors a bubble's place in the list, and its angles and depth follow from
 * it. Adding and removing only ask for a layout, which then runs once in the post-frame pass.
 */
#include "game/visuals/characters/formation_bubble_circle_stack.h"

#include "engine/core/enter_frame_manager.h"
#include "game/visuals/characters/formation_bubble_in_circle.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr double firstAngle = 34, lastAngle = 214, mostOfOne = 30; // degrees
constexpr std::int32_t maskLayer = 4;

}

FormationBubbleCircleStack::FormationBubbleCircleStack() : holder(New<Drawable>())
{
    SetMouseEnabled(false);
    holder->SetMouseEnabled(false);
    holder->SetContainerSortMode(SortMode::Z);
    const auto circle = New<Drawable>("HeroCircleBackMask");
    circle->SetMouseEnabled(false);
    // Beyond layers 1 to 3, which the wedges use to cut their own icons.
    circle->SetMask(maskLayer);
    holder->SetMaskedBy(circle);
    addChild(circle);
    addChild(holder);
}

void FormationBubbleCircleStack::AddBubble(FormationSlotEffectIndicator& bubble)
{
    if (std::ranges::find(bubbles, &bubble, &Ref<FormationSlotEffectIndicator>::Get) != bubbles.end())
        return;
    bubble.BubbleIndex = static_cast<std::int32_t>(bubbles.size());
    bubbles.emplace_back(&bubble);
    holder->addChild(&bubble);
    LayoutLater();
}

void FormationBubbleCircleStack::RemoveBubble(FormationSlotEffectIndicator& bubble)
{
    const auto found = std::ranges::find(bubbles, &bubble, &Ref<FormationSlotEffectIndicator>::Get);
    if (found == bubbles.end())
        return;
    // The bubbles behind the gap move down by one: without number 1 of four, 2 and 3 become 1 and
    // 2.
    for (auto later = bubbles.erase(found); later != bubbles.end(); ++later)
        --(*later)->BubbleIndex;
    TakeOut(bubble);
    LayoutLater();
}

void FormationBubbleCircleStack::Clear()
{
    for (const Ref<FormationSlotEffectIndicator>& bubble : std::exchange(bubbles, {}))
        TakeOut(*bubble);
}

void FormationBubbleCircleStack::TakeOut(FormationSlotEffectIndicator& bubble)
{
    bubble.RemoveFromParent();
    // The pop-up belongs to the UI controller and wouldn't go away with the bubble.
    if (auto* const inCircle = dynamic_cast<FormationBubbleInCircle*>(&bubble))
        inCircle->HideFormationAbilityPopUp();
}

// Many come and go in one pass.
void FormationBubbleCircleStack::LayoutLater()
{
    if (!std::exchange(layoutWaits, true))
        engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&FormationBubbleCircleStack::Layout>(this));
}

void FormationBubbleCircleStack::Layout()
{
    layoutWaits = false;
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    if (bubbles.empty())
        return;
    // Four bubbles take 30 degrees each and end at 154; nine share the 180 degrees and get 20
    // each.
    const double step = std::min(mostOfOne, (lastAngle - firstAngle) / static_cast<double>(bubbles.size()));
    for (const Ref<FormationSlotEffectIndicator>& bubble : bubbles) {
        const std::int32_t index = bubble->BubbleIndex;
        bubble->SetZ(static_cast<float>(-index));
        if (auto* const inCircle = dynamic_cast<FormationBubbleInCircle*>(bubble.Get()))
            inCircle->UpdateGraphic(firstAngle + step * index, firstAngle + step * (index + 1),
                step == mostOfOne || bubble != bubbles.back(), index);
    }
}

}
