#include "game/visuals/effects/pop_text.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/float_text.h"

#include "tests/game/battle/battle_world.h"

using namespace game;

class PopTexts : public BattleWorld
{
protected:
    // Gives texts a fixed place and holds a reference to their parent clip. Tests flip its side to
    // play a hero instead of a monster.
    class Target : public base::Object, public IPopTextSource
    {
    public:
        explicit Target(engine::Drawable& clip) : clip(&clip) { }
        Vector2 GetPopTextSourcePosition() const override { return {100, 200}; }
        float GetPopTextSourceZDepth() const override { return 0; }
        engine::Drawable* GetPopTextParentClip() const override { return clip; }
        bool IsOnMonsterSide() const override { return monster; }
        const Ref<engine::Drawable> clip;
        bool monster = true;
    };

    void Hit(Quad amount, PopTextStyle style = PopTextStyle::Normal)
    {
        PopTextInfo info;
        info.GroupingCategory = PopTextCategory::NormalDamage;
        info.StyleType = style;
        info.Amount = amount;
        // Hits on a monster may add up over frames, those on a hero start a new text in each
        // frame.
        info.UseNewPopTextEachFrame = !target->monster;
        PopText::Play(*target, info);
    }
    std::vector<std::string> Texts() const
    {
        std::vector<std::string> texts;
        // Each text sits in a holder of its own, and its last child is the one drawn on top.
        for (const engine::Drawable* holder : root->GetAllChildren())
            texts.push_back(holder->getChildAt(holder->NumChildren() - 1)->Text()); // nothing covers it
        return texts;
    }

    const Ref<Target> target = New<Target>(*root);
};

TEST_F(PopTexts, HitsAddUpAndCriticalOnesStandAlone)
{
    Hit(10);
    Hit(5);
    Run(0.1);
    // 10 and 5 join into one text, whereas the critical 7 after it gets its own.
    EXPECT_EQ(Texts(), (std::vector<std::string>{"15"}));
    Hit(7, PopTextStyle::Crit);
    Run(0.1);
    EXPECT_EQ(Texts(), (std::vector<std::string>{"15", "7"}));
    EXPECT_TRUE(PopText::IsPopTextUsingSource(*target));
    Run(0.2);
    // A smaller Y is higher up: the critical text must be more than 20 above the other.
    EXPECT_LT(root->getChildAt(1)->Y() + 20, root->getChildAt(0)->Y()); // else both read as one number
    Run(3);
    EXPECT_EQ(root->NumChildren(), 0);
    EXPECT_FALSE(PopText::IsPopTextUsingSource(*target));
}

// A hero who takes a critical hit shows both numbers.
TEST_F(PopTexts, SlotsShowACriticalHitAboveTheNormalOne)
{
    // Both hits fall in the same frame, and still the style keeps them apart.
    target->monster = false;
    Hit(7);
    Hit(7, PopTextStyle::Crit);
    Run(0.3);
    ASSERT_EQ(root->NumChildren(), 2);
    EXPECT_LT(root->getChildAt(1)->Y() + 20, root->getChildAt(0)->Y());
    Run(2);
}

TEST_F(PopTexts, SlotsBeginAnewInEachFrame)
{
    PopTextInfo info = PopTextInfo::DefaultMiss();
    info.UseNewPopTextEachFrame = true;
    PopText::Play(*target, info);
    PopText::Play(*target, info);
    Run(0.1);
    PopText::Play(*target, info);
    // The first two share a frame and one text, the third comes in a later frame and makes the
    // second.
    EXPECT_EQ(root->NumChildren(), 2);
    Run(3);
}

TEST_F(PopTexts, SlotsShowWhatTheHeroHasLost)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Run(5);
    FormationSlot& slot = *GetHero(1001).Slot();
    // A loss of less than one point must not read as 0: 0.3 shows as "1".
    for (const double damage : {7., 0.3}) {
        slot.DamageHero(damage, nullptr, HeroDamageType::Other, {.HeroPopDamage = true});
        Run(0.1);
    }
    std::vector<std::string> shown;
    // The slot's clip has other children too, so the texts are picked out by name.
    for (engine::Drawable* const child : slot.GetPopTextParentClip()->GetAllChildren())
        if (child->Name() == "PopText")
            shown.push_back(child->getChildAt(0)->Text());
    EXPECT_EQ(shown, (std::vector<std::string>{"7", "1"}));
}

TEST_F(PopTexts, AMissIsBadNewsForMonstersOnly)
{
    EXPECT_EQ(PopText::GetTextTintColor(*target, PopTextInfo::DefaultMiss()), BattleText::Taken);
    target->monster = false;
    EXPECT_EQ(PopText::GetTextTintColor(*target, PopTextInfo::DefaultMiss()), BattleText::Healing);
}

TEST_F(PopTexts, GoOnWhenTheirSourceIsGone)
{
    PopTextInfo info;
    info.Text = "Ouch";
    // The test keeps no reference to this target, so the text has to run to its end without
    // relying on the test for it.
    PopText::Play(*New<Target>(*root), info);
    Run(0.5);
    EXPECT_EQ(root->NumChildren(), 1);
    Run(2);
    EXPECT_EQ(root->NumChildren(), 0);
}

// Drops count the texts that show, and are lent anew before theirs has gone.
TEST_F(PopTexts, OneThatFloatsAnewHasEndedBefore)
{
    const auto text = New<FloatText>();
    std::int32_t ends = 0;
    for (std::int32_t i = 0; i < 2; ++i)
        text->Play("+5 Gold", BattleText::GoldColor, {}, Bind(root, [&ends] { ++ends; }), *root);
    // The second Play ends the first one and calls its callback at once. The callback of the
    // second follows when its time is over.
    EXPECT_EQ(ends, 1);
    Run(2);
    EXPECT_EQ(ends, 2);
}
