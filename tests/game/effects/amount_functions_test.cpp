#include "base/log.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

TEST(AmountFunctions, AreFoundByName)
{
    // A name may stand for an amount and for stacks; then what is said of the stacks counts.
    EXPECT_FALSE(EffectKeyCollection::IsStackFunctionUserActionDependent("per_familiar_in_play"_sym));
    EXPECT_TRUE(EffectKeyCollection::IsStackFunctionUserActionDependent("per_familiar_mult"_sym));
    EXPECT_FALSE(EffectKeyCollection::IsStackFunctionUserActionDependent("no_such_name"_sym));
    EXPECT_TRUE(EffectKeyCollection::IsAmountFunctionMultiplicative("mult"_sym));
    EXPECT_FALSE(EffectKeyCollection::IsAmountFunctionMultiplicative("add"_sym));

    EXPECT_FALSE(EffectKeyCollection::GetStackFunctionByName("add"_sym)); // counts what it is told to
    EXPECT_EQ(EffectKeyCollection::GetStackFunctionByName("per_ostvar_mult"_sym),
        EffectKeyCollection::GetStackFunctionByName("per_hero"_sym));
    EXPECT_EQ(EffectKeyCollection::GetAmountFunctionByName("no_such_name"_sym)(nullptr, {}, nullptr, 7, nullptr), 7);
    EXPECT_EQ(EffectKeyCollection::GetStackFunctionByName("no_such_name"_sym)(nullptr, {}, nullptr, 7, nullptr), 7);
}

TEST(AmountFunctions, PercentagesCompound)
{
    EXPECT_NEAR(static_cast<double>(EffectKeyCollection::MultAmount(10, 3)), 33.1, 1e-12);
    const std::array<Quad, 2> percents{20, 30};
    EXPECT_NEAR(static_cast<double>(EffectKeyCollection::MultAmounts(percents)), 56, 1e-12);
    EXPECT_EQ(EffectKeyCollection::MultAmounts({}), 0);
}

// Amounts are asked for many times in a pass.
TEST_F(BattleParty, LogsAnErrorInAKeyOnce)
{
    Define(
        R"({"effect_key_defines": [{"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"}]})");
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "strength,1", "amount_func": "add"})"));
    for (int i = 0; i < 3; ++i)
        hero.EffectKeys().GetEffectKeyValue(
            "strength"_sym, {}, 1, EffectKeyCombineMode::Additive, *hero.ControllerQueryParams());
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    effect->UnApplyDestroy();
}

}
