/*
 * Checks where bubbles stand in two kinds of stack as they are added, repeated and removed, and
 * how an effect box swings past its target before it rests. Positions are compared as one text in
 * child order, so a wrong place, count or order fails alike.
 */
#include "base/text.h"
#include "game/battle/formation/formation_bubble_stack_single_type.h"
#include "game/battle/formation/formation_bubble_stack_web.h"
#include "game/battle/formation/formation_slot_effect_box.h"
#include "game/defs/effects/effect_def.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class BubbleStacks : public BattleParty
{
protected:
    // The places of the shown bubbles.
    static std::string Places(const engine::Drawable& stack)
    {
        std::string places;
        for (const engine::Drawable* const child : stack.GetAllChildren())
            places += base::Concat(places.empty() ? "" : " ", child->X(), ",", child->Y());
        return places;
    }
    std::vector<Ref<FormationSlotEffectIndicator>> Bubbles(int count) const
    {
        std::vector<Ref<FormationSlotEffectIndicator>> bubbles;
        // std::cmp_less compares by value across signs, so a negative count gives an empty list
        // instead of an endless loop.
        while (std::cmp_less(bubbles.size(), count))
            bubbles.push_back(New<FormationSlotEffectIndicator>());
        return bubbles;
    }
};

}

TEST_F(BubbleStacks, CloseTheirRanks)
{
    const auto bubbles = Bubbles(5);
    const auto grid = New<FormationBubbleStackWeb>();
    for (int i = 0; i < 4; ++i)
        grid->AddBubble(*bubbles[i]);
    // A bubble that is already in the grid takes no second place.
    grid->AddBubble(*bubbles[0]);
    // Three fit in a column, 22 apart. The fourth opens the next column, 22 further left: -65 - 22
    // = -87.
    EXPECT_EQ(Places(*grid), "-65,0 -65,-22 -65,-44 -87,0");
    grid->RemoveBubble(*bubbles[1]);
    // The gap in the middle is closed from behind, which empties the second column.
    EXPECT_EQ(Places(*grid), "-65,0 -65,-22 -65,-44");

    const auto column = New<FormationBubbleStackSingleType>(EffectBuffType::Buff, StackLayout::GrowsDown);
    for (int i = 0; i < 4; ++i)
        column->AddBubble(*bubbles[i]);
    EXPECT_EQ(Places(*column), "-10,7 -10,17 -10,27 -10,37");
    column->AddBubble(*bubbles[4]);
    EXPECT_EQ(Places(*column), "-10,7 -10,17 -10,27 -8,36") << "an icon stands for the last two";
    column->RemoveBubble(*bubbles[0]);
    // Four bubbles remain and four fit, so the last place shows a bubble again.
    EXPECT_EQ(Places(*column), "-10,7 -10,17 -10,27 -10,37");
}

TEST_F(BubbleStacks, BounceIntoTheirPlace)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    const auto box = New<FormationSlotEffectBox>();
    box->MoveTo({100, 0});
    float farthest = 0;
    // Sixty steps of 0.02 make 1.2 seconds. The position is sampled after each step because the
    // peak near 153 is over long before the end.
    for (int i = 0; i < 60; ++i) {
        Run(0.02, 0.02);
        farthest = std::max(farthest, box->X());
    }
    EXPECT_NEAR(farthest, 153, 5);
    EXPECT_EQ(box->X(), 100);
}
