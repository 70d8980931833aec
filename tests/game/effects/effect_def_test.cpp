/*
 * Checks how effect strings, ids and JSON are turned into values and EffectDefs. First the values
 * of a string are matched with the parameter names of its key, then whole defs are made from the
 * table or from loose text, and last come settings that can't be read. The definitions have to be
 * loaded before a string or id that relies on them is used.
 */
#include "game/defs/effects/effect_def.h"

#include "base/log.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

TEST_F(BattleWorld, ReadsValuesOfEffectStrings)
{
    // A name without a type reads a number with fraction, int a whole one, and [str] gathers all
    // values that are left. An empty name drops its value, and what follows # isn't part of the
    // name.
    Define(R"({"effect_key_defines": [
        {"effect_key_id": 11, "key": "list", "param_names": "amount,int count,[str] names"},
        {"effect_key_id": 12, "key": "gap", "param_names": "amount,,int count"},
        {"effect_key_id": 13, "key": "comment", "param_names": "int count # how many"}]})");
    LoadDefinitions({"effect_key_defines"_sym});
    const struct {
        const char* effect;
        const char* data;
    } table[] = {
        {"unknown,7", R"({"amount":7.0})"},
        {"list,5,3,a,b", R"({"amount":5.0,"count":3,"names":["a","b"]})"},
        {"gap,5,ignored,1.5", R"({"amount":5.0,"count":0})"},
        {"comment, 4", R"({"count":4})"},
        {"list", "{}"},
    };
    for (const auto& [effect, values] : table) {
        Json data{Json::Dictionary()};
        EffectKeyDef::ProcessEffectStringAndData(effect, data);
        // Compared as text, so the order of entries and 5.0 against 3 matter too.
        EXPECT_EQ(data.Write(), values);
    }
}

TEST_F(BattleWorld, MakesEffectsOfTexts)
{
    // With indexed properties the values of the second key get names ending in ___2, which the
    // description can use beside those of the first.
    Define(R"({"effect_defines": [{"id": 1322, "properties": {"for_time": 5, "indexed_effect_properties": true},
        "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100"}, {"effect_string": "b,2"}],
        "description": "by $amount and $amount___2"}]})");
    LoadDefinitions({"effect_key_defines"_sym, "effect_defines"_sym});

    const Ref<EffectDef> table = EffectDef::GetEffectDefFromString("effect_def,1322");
    // The bare id and the long form give the very same def, while an id that isn't in the table
    // gives null.
    EXPECT_EQ(table, EffectDef::GetEffectDefFromString("1322"));
    EXPECT_EQ(EffectDef::GetEffectDefFromString("7"), nullptr);
    // for_time stands on the effect as a whole, yet it reaches the second key too.
    EXPECT_EQ(table->KeyParams()[1]->ForTime, 5);
    EXPECT_EQ(table->DescriptionData.Read("amount___2"_sym, 0), 2);
    EXPECT_EQ(table->DescriptionString(), "by $amount and $amount___2");

    const Ref<EffectDef> made = EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,50");
    // A def made from text isn't in the table and gets an id of 2000 or more.
    EXPECT_GE(made->ID, 2000);
    EXPECT_FALSE(made->IsFormationAbility);
    // The string brings no text of its own, yet the def has one, with its placeholders still
    // unfilled.
    EXPECT_EQ(made->DescriptionString(), "Increases the damage of $target by $amount%");
    EXPECT_EQ(made->DescriptionData.Read("amount"_sym, 0), 50);
}

TEST_F(BattleWorld, LeavesOutSettingsOfKeysThatCantBeRead)
{
    // Each of the three settings has a value of the wrong kind. It stays unset and leaves one
    // warning, and the def is made all the same.
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(
        *Json::Parse(R"({"effect_string": "health_mult,50", "effect_cap": "none", "sticks_to_target": "often",
            "time_stack_type": 3})"));
    EXPECT_EQ(def->KeyParams()[0]->EffectCap, std::nullopt);
    EXPECT_EQ(def->KeyParams()[0]->SticksToTarget, std::nullopt);
    EXPECT_EQ(def->KeyParams()[0]->TimeStacking, std::nullopt);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 3u);
}
