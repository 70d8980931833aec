/*
 * Checks how the text of a specialization gets its numbers, once through FillKeyValues() on an
 * applied effect with two keys and once through the Description that SpecializationPreview makes
 * of an upgrade definition.
 */
#include "game/dialogs/features/specialization_preview.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

TEST_F(BattleParty, FillsNumbersIntoSpecializations)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    const auto effect = Apply(GetHero(1001), *Json::Parse(R"({"effect_keys": [
        {"effect_string": "hero_dps_multiplier_mult,50"},
        {"effect_string": "hero_dps_multiplier_mult,75", "targets": ["all"]}]})"));
    // A suffix ___n picks the nth effect key, and no suffix means the first: 10 and 75 come from
    // the second key, 1 from the first. There is no fifth key, so $num_stacks___5 stays as it is
    // written.
    EXPECT_EQ(FillKeyValues(*effect, "$num_targets___2 of $num_targets, $sample_amount___2%, $num_stacks___5"),
        "10 of 1, 75%, $num_stacks___5");
    EXPECT_EQ(FillKeyValues(*effect, "$active_effect_key_handler_exclude_owner $active_effect_key_handler"), "0 0");
    EXPECT_EQ(FillKeyValues(*effect, "$active_effect_key_handler_exclude_owner___2"), "0") << "not a part of it";
    effect->UnApplyDestroy();
}

TEST_F(BattleParty, FillsTheFirstEffectIntoTheWordsOfASpecialization)
{
    Logs = false;
    Define(R"({"upgrade_defines": [{"id": 7001, "hero_id": 1001, "required_level": 9, "specialization_name": "Strong",
        "specialization_description": "Strikes $amount% harder", "effect": "hero_dps_multiplier_mult,50"}]})");
    Begin({.heroes = {{.id = 1001}}});
    const SpecializationPreview preview(*Party().Controller(), *OstvarsGameDataSet::Instance().GetUpgradeDefByID(7001));
    EXPECT_EQ(preview.Description, "Strikes 50% harder");
}
