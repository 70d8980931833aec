/*
 * Puts one hero into a small battle and checks two things: an effect whose stack count follows the
 * formation, and an ultimate that changes his figure and then gives it back. Each test first
 * grants or applies effects, then strikes and lets time run, and reads graphics and effect keys
 * between the steps. The expectations depend on the time already run, so the steps can't be
 * reordered.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Marveth : HeroArena {
    Marveth() : HeroArena("marveth") { }
};

}

TEST_F(Marveth, CountsThoseAroundHimAndThoseOfAKind)
{
    const Ref<Effect> effect = Grant(90650);
    const auto stacks = [&] { return double(effect->GetEffectKeyAtIndex(1)->GetStackCount()); };
    // Each addend loses one when hero 1003 leaves, so 4 becomes 2. No time runs in between: the
    // count must be right as soon as the slot is empty.
    EXPECT_EQ(stacks(), 2 + 2);
    GetHero(1003).Slot()->Init(nullptr);
    EXPECT_EQ(stacks(), 1 + 1);
    effect->UnApplyDestroy();
}

TEST_F(Marveth, UltimateGivesHimAnotherFigureForAWhile)
{
    Come({1200, 500});
    const std::int32_t usual = hero.HeroGraphic();
    const auto forms = [this] {
        return hero.EffectKeys().GetEffectsByKey("marveth_ultimate_effect"_sym, ParentMode::DontIncludeParents).Count();
    };
    const Ref<Effect> buff = Apply(hero, *Json::Parse(R"({"effect_string": "buff_ultimate,50"})"));
    Strike(90651, 1);
    EXPECT_EQ(hero.HeroGraphic(), usual) << "at its end";
    Run(5);
    EXPECT_EQ(hero.HeroGraphic(), 5275);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    const EffectKey* const key = hero.EffectKeys()
                                     .GetEffectsByKey("marveth_ultimate_effect"_sym, ParentMode::DontIncludeParents)
                                     .FirstOrDefault();
    EXPECT_EQ(key->GetDefaultComputedAmount(), 150);

    // Striking again while the first form lasts must end it and begin anew. The key count goes 1,
    // 0, 1, so two forms never overlap here.
    Strike(90651, 1);
    EXPECT_EQ(forms(), 0u) << "a new one begins";
    EXPECT_EQ(hero.HeroGraphic(), usual);
    Run(5);
    EXPECT_EQ(forms(), 1u);
    Run(20);
    EXPECT_EQ(forms(), 0u);
    EXPECT_FALSE(hero.CheckHasEffect("strength"_sym, false));
    // The effect ends before the figure does: strength is gone, while graphic 5275 and the pause
    // last until the next Run(5).
    EXPECT_TRUE(hero.UltAttacksPaused()) << "on his way back";
    EXPECT_EQ(hero.HeroGraphic(), 5275);
    Run(5);
    EXPECT_FALSE(hero.UltAttacksPaused());
    EXPECT_EQ(hero.HeroGraphic(), usual);
    buff->UnApplyDestroy();

    const Ref<Effect> costume
        = Apply(hero, *Json::Parse(R"({"effect_string": "transform", "change_ostvar_graphic_id": 20003})"));
    Strike(90651, 1);
    Run(30);
    EXPECT_EQ(forms(), 0u);
    EXPECT_EQ(hero.HeroGraphic(), 20003) << "what he wore before";
    Strike(90651, 1);
    Run(5);
    // Taking the costume off during the ultimate must also drop it as the figure to return to, or
    // 20003 would come back.
    costume->UnApplyDestroy();
    Run(25);
    EXPECT_EQ(hero.HeroGraphic(), usual) << "what has ended doesn't come back";
}
