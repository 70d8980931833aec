#include "game/effects/actions/effect_action_parser.h"

#include "game/effects/actions/game_action.h"

#include <gtest/gtest.h>

using namespace game;

TEST(EffectActionParser, KnowsItsActions)
{
    for (const Symbol key : {"stun"_sym, "gain_gold"_sym, "seconds_worth_of_gold"_sym, "seconds_worth_of_tea"_sym})
        EXPECT_TRUE(EffectActionParser::IsAction(key)) << key.Text();
    for (const Symbol key : {"Stun"_sym, "stun,5"_sym, "hero_dps_mult"_sym, ""_sym})
        EXPECT_FALSE(EffectActionParser::IsAction(key)) << key.Text();
}

// Most actions belong to an effect key.
TEST(EffectActionParser, ActsWithoutAKeyOnlyWhereThatMakesSense)
{
    EXPECT_TRUE(EffectActionParser("spend_gold,25", nullptr).GetAction(nullptr));
    EXPECT_FALSE(EffectActionParser("stun,5", nullptr).GetAction(nullptr));
    EXPECT_FALSE(EffectActionParser("hero_dps_mult,5", nullptr).GetAction(nullptr));
}
