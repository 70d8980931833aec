/*
 * Checks how effect keys are tied to chains, which combine mode a key has in a chain, and what a
 * collection answers when it holds no keys. The first test asks only the static tables; the second
 * asks an empty collection that has an equally empty parent.
 */
#include "base/log.h"
#include "game/effects/collection/effect_key_chains.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"

#include <gtest/gtest.h>

namespace game
{

TEST(EffectKeyChains, AnswerByKeyAndChain)
{
    using enum EffectKeyCombineMode;
    EXPECT_TRUE(EffectKeyCollection::EffectInChain("gold_multiplier_add"_sym, "gold_mod"_sym));
    EXPECT_TRUE(EffectKeyCollection::EffectInChain("hero_level_dps_mult"_sym, "hero_dps_mod"_sym)); // has a tag there
    EXPECT_FALSE(EffectKeyCollection::EffectInChain("gold_multiplier_add"_sym, "hero_dps_mod"_sym));
    EXPECT_FALSE(EffectKeyCollection::EffectInChain("gold_multiplier_add"_sym, "no_chain"_sym));

    // The last argument is the answer for a key that isn't found; here NotUsed would show that the
    // lookup had failed.
    EXPECT_EQ(EffectKeyCollection::GetCombineMode("gold_multiplier_add"_sym, "gold_mod"_sym, NotUsed),
        MultiplicativeAddPools);
    EXPECT_EQ(EffectKeyCollection::GetCombineMode("no_key"_sym, "gold_mod"_sym, Additive), Additive);
    // In two chains: the first of the table.
    EXPECT_EQ(EffectKeyCollection::GetCombineModeGuessChain("cooldown_reduction"_sym, NotUsed), Additive);
    EXPECT_EQ(EffectKeyCollection::GetCombineModeGuessChain("no_key"_sym, Multiplicative), Multiplicative);
}

TEST(EffectKeyChains, WithoutKeysAValueComesBackToTheLastDigit)
{
    const Ref<EffectKeyCollection> parent = New<EffectKeyCollection>(nullptr, nullptr);
    const Ref<EffectKeyCollection> keys = New<EffectKeyCollection>(nullptr, nullptr, parent);
    const EffectKeyQueryParams query{};
    // This number needs 61 bits, more than the 53 of a double, so any detour through double on the
    // way would change it and fail the test.
    const Quad value = Quad::Raw(0x123456789ABCDEF1, 12);
    EXPECT_EQ(keys->GetEffectChainValue("hero_dps_mod"_sym, value, query), value);
    // An unknown chain leaves the value as it is, just like a known one without keys.
    EXPECT_EQ(keys->GetEffectChainValue("no_chain"_sym, value, query), value);
    EXPECT_EQ(
        keys->GetEffectKeyValue("health_mult"_sym, {}, value, EffectKeyCombineMode::Multiplicative, query), value);

    // This one only names keys.
    EXPECT_EQ(keys->GetEffectChainValue("monster_stun"_sym, value, query), 0);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

}
