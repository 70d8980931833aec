/*
 * Checks that effect data holds numbers beyond the range of a double without loss, and that growth
 * by level is computed and rounded as its kind demands.
 */
#include "game/effects/keys/effect_key_data.h"

#include "game/effects/keys/i_effect_level_source.h"
#include "game/effects/keys/level_growth.h"

#include <gtest/gtest.h>

using namespace game;

TEST(EffectKeyData, KeepsGreatNumbersExactly)
{
    const auto data = New<EffectKeyData>(*Json::Parse(R"({"amount": 10, "text": "1e400", "for_time": 5})"));
    EXPECT_EQ(data->GetQuad("amount"_sym), 10);
    EXPECT_EQ(data->GetQuad("text"_sym), *Quad::Parse("1e400"));
    EXPECT_EQ(data->GetQuad("missing"_sym), 0);

    // About 3.3e399, while a double ends near 1.8e308, so a detour through double would lose the
    // value.
    const Quad great = *Quad::Parse("1e400") / 3;
    data->Set("amount"_sym, great);
    EXPECT_EQ(data->GetQuad("amount"_sym), great);
    // A number given as text is read as a number but stays text when written, as the quoted 7
    // below shows.
    data->Set("amount"_sym, Json("7"));
    EXPECT_EQ(data->GetQuad("amount"_sym), 7);

    const auto copy = New<EffectKeyData>(*data);
    copy->Set("amount"_sym, 8);
    copy->Remove("for_time"_sym);
    EXPECT_EQ(data->GetQuad("amount"_sym), 7);
    EXPECT_EQ(data->Values().Write(), R"({"amount":"7","text":"1e400","for_time":5})");
    EXPECT_EQ(copy->Values().Write(), R"({"amount":8,"text":"1e400"})");
}

TEST(LevelGrowth, GrowsFromLevelOne)
{
    // Level one gives the base itself. Linear growth adds the factor per further level, 10 + 5 * 2
    // = 20 at level 3, and exp multiplies by it, 10 * 2 * 2 = 40. Without a factor the result is
    // 0, not the base.
    const struct {
        const char* details;
        std::int32_t level;
        double value;
    } table[] = {
        {R"({"growth": "linear", "base": 10, "factor": 5})", 3, 20},
        {R"({"growth": "exp", "base": 10, "factor": 2})", 3, 40},
        {R"({"growth": "exp", "base": 10, "factor": 2})", 1, 10},
        {R"({"growth": "fixed", "base": 10, "factor": 2})", 9, 10},
        {R"({"growth": "other", "base": 2.5, "factor": 0})", 4, 2}, // halves go to the even one
        {R"({"growth": "linear", "base": 10})", 3, 0},
    };
    for (const auto& [details, level, value] : table) {
        const Ref<LevelGrowth> growth = LevelGrowth::ReadFromDetails(
            *Json::Parse(details), "growth"_sym, "base"_sym, "factor"_sym, RoundMode::Round);
        EXPECT_EQ(LevelGrowth::GetRoundedValueAtLevel(growth, New<DummyLevelSource>(level), nullptr), value) << details;
    }
}
