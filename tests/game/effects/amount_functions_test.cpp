/*
 * Checks the functions that turn a key's base amount into its computed one, first by name and as
 * plain arithmetic, then through effects applied in a real party. The party tests define heroes
 * with chosen tags, ages and ability scores, and Compute applies one effect, reads its first key
 * and removes it again. Definitions have to be loaded before the battle begins.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_party.h"

namespace game
{

TEST(AmountFunctions, AreFoundByName)
{
    // A name may stand for an amount and for stacks; then what is said of the stacks counts.
    EXPECT_FALSE(EffectKeyCollection::IsStackFunctionUserActionDependent("per_familiar_in_play"_sym));
    EXPECT_TRUE(EffectKeyCollection::IsStackFunctionUserActionDependent("per_familiar_mult"_sym));
    // An unknown name is answered with false, not with a failure.
    EXPECT_FALSE(EffectKeyCollection::IsStackFunctionUserActionDependent("no_such_name"_sym));
    EXPECT_TRUE(EffectKeyCollection::IsAmountFunctionMultiplicative("mult"_sym));
    EXPECT_FALSE(EffectKeyCollection::IsAmountFunctionMultiplicative("add"_sym));

    EXPECT_FALSE(EffectKeyCollection::GetStackFunctionByName("add"_sym)); // counts what it is told to
    // The name of an amount function can also be asked for its stacks: this one counts as per_hero
    // does.
    EXPECT_EQ(EffectKeyCollection::GetStackFunctionByName("per_ostvar_mult"_sym),
        EffectKeyCollection::GetStackFunctionByName("per_hero"_sym));
    // An unknown name still yields a function that can be called. It hands back the number it was
    // given and needs none of the other arguments, which are null here.
    EXPECT_EQ(EffectKeyCollection::GetAmountFunctionByName("no_such_name"_sym)(nullptr, {}, nullptr, 7, nullptr), 7);
    EXPECT_EQ(EffectKeyCollection::GetStackFunctionByName("no_such_name"_sym)(nullptr, {}, nullptr, 7, nullptr), 7);
}

// Percentages multiply as factors: three times 10 gives 1.331, so 33.1; 20 and 30 give 1.2 * 1.3 =
// 1.56, so 56. No percentages leave the factor 1, which is 0 percent.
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
    // The function add has no stack function of its own and the key names none, so each evaluation
    // meets the same error.
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "strength,1", "amount_func": "add"})"));
    for (int i = 0; i < 3; ++i)
        hero.EffectKeys().GetEffectKeyValue(
            "strength"_sym, {}, 1, EffectKeyCombineMode::Additive, *hero.ControllerQueryParams());
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    effect->UnApplyDestroy();
}

namespace
{

// A party whose heroes differ in what amounts can depend on.
struct Amounts : BattleParty {
    Amounts()
    {
        // The scores are chosen so that comparisons split the party: strength is 16, 9 and 12,
        // with a sum of 37 and an average a little above 12. Only the first hero has both a
        // strength of at least 12 and a wisdom below 12.
        Define(
            R"({"effect_key_defines": [{"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"}],
            "game_rule_defines": [
                {"id": 31, "rule_name": "race_tags", "rule": {"tags": ["elf", "human", "dwarf", "gnome"]}},
                {"id": 32, "rule_name": "class_tags", "rule": {"tags": ["tanking", "dps"]}},
                {"id": 33, "rule_name": "alignment_tags", "rule": {"tags": ["good", "lawful", "evil"]}}],
            "hero_defines": [
                {"id": 1001, "character_sheet_details": {"age": 47, "ability_scores": {"str": 16, "int": 8, "wis": 10}}},
                {"id": 1002, "character_sheet_details": {"age": 20, "ability_scores": {"str": 9, "int": 8, "wis": 10}}},
                {"id": 1003, "character_sheet_details": {"age": 30, "ability_scores": {"str": 12, "int": 15, "wis": 16}}}]})");
    }
    // What a key of the first hero with this amount and amount function (with its data) comes to.
    double Compute(double amount, std::string_view function)
    {
        // The function text follows "amount_func": directly, so it starts with the quoted name and
        // may go on with further members of the same object.
        const Ref<Effect> effect = Apply(GetHero(1001),
            *Json::Parse(
                base::Concat(R"({"effect_string": "strength,)", amount, R"(", "amount_func": )", function, "}")));
        // Only the first key is read, so for a row with several targets the result is the amount
        // for one target, not the sum.
        const Quad computed = effect->BaseEffectKey().AllEffectKeys().front()->GetDefaultComputedAmount();
        // Removed before the next row, so that no row finds the effect of another in the party.
        effect->UnApplyDestroy();
        return static_cast<double>(computed);
    }
};

}

// Each row is computed on its own in a party of three, where only the first hero has level 5.
// Simple counts multiply: 3 heroes at 10 give 30, the 2 female ones 20, and 10 when the owner is
// excluded. The names with mult compound instead, so 3 heroes give 33.1 and 2 give 21.
TEST_F(Amounts, DependOnTheParty)
{
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}});
    // Empty filter lists differ: target_filters needs one match and so lets nobody through,
    // target_filters_and has nothing to fail and lets everybody through. Stack mods run in their
    // order: 3 - 5 = -2, which min lifts to 2, gives 20; 3 * 0.5 = 1.5, floored to 1, gives 10;
    // div without an amount leaves the 3.
    const struct {
        // The base amount need not be a factor. With set the result is the stack count, 3, or the
        // third entry of the table, 20. With mult_with_self, 50 percent taken three times leaves
        // an eighth, so 87.5. With step_levels, level 5 has passed the steps 3, 4 and 5, so 2 * 2
        // * 2 = 8, and 1 if no step is reached.
        double amount;
        // Scores enter in several ways. Strength 16 has the modifier 3, so 30; intelligence 8 has
        // -1, so -10. Over a minimum of 13 the difference is 3 and 5 percent compounds to 15.7625;
        // a difference of 0 still gives the plain 5 unless the row asks for zero. Points above 10
        // are 6 and 2, together 8, and optional_max_value caps that sum at 5.
        const char* function;
        // Rounding shows in the results: an age of 47 is two full decades past 20, so 100 - 2 * 10
        // = 80; the average strength counts as 12, so 120; the expression 2.7 counts as 2 for each
        // hero, so 6 stacks give 60, and 20 once divided by the 3 targets. The area expression
        // keeps its fraction and gives 25.
        double computed;
    } table[] = {
        {10, R"("per_ostvar")", 30},
        {10, R"("per_ostvar", "tag": "female")", 20},
        {10, R"("per_ostvar", "tag": "female", "exclude_self": true)", 10},
        {10, R"("per_ostvar", "target": "adj", "use_effect_target_as_base_slot": true)", 20},
        {10, R"("per_ostvar", "target_filters": [])", 0},
        {10, R"("per_ostvar", "target_filters_and": [])", 30},
        {10,
            R"("per_ostvar", "target_filters_and": [{"type": "tags", "tags": "female"}, {"type": "stat", "stat": "str", "comparison": ">=", "value": 16}])",
            10},
        {10, R"("per_ostvar", "target_filters": [{"type": "edge_stat", "stat": "str", "highest": true}])", 10},
        {10, R"("per_ostvar", "target_filters": [{"type": "attack_type", "attack": "ranged"}])", 20},
        {10, R"("per_ostvar", "target_filters": [{"type": "attack_cooldown", "comparison": "<", "value": 6}])", 30},
        {10, R"("per_ostvar", "target_filters": [{"type": "hero_expr", "per_hero_expr": "hero_level > 3"}])", 10},
        {10, R"("per_ostvar", "stack_mods": [{"mod": "sub", "amount": 5}, {"mod": "min", "amount": 2}])", 20},
        {10, R"("per_ostvar", "stack_mods": [{"mod": "mult", "amount": 0.5}, {"mod": "floor"}])", 10},
        {10, R"("per_ostvar", "stack_mods": [{"mod": "div"}])", 30},
        {10, R"("per_ostvar_mult")", 33.1},
        {10, R"("add", "stack_func": "per_slot")", 100},
        {10, R"("add", "stack_func": "per_slot", "stack_func_data": {"has_hero": true})", 30},
        {10, R"("add", "stack_func": "per_unique_race")", 30},
        {10, R"("if", "stack_func": "per_hero", "if_amount": 3)", 10},
        {10, R"("if_not", "stack_func": "per_hero", "if_amount": 3)", 0},
        {10, R"("set", "stack_func": "per_hero")", 3},
        {10, R"("set", "stack_func": "per_hero", "amount_func_set_table": [5, 10, 20])", 20},
        {50, R"("mult_with_self", "stack_func": "per_hero")", 87.5},
        {10, R"("per_tagged_ostvar", "targets": "adj", "tag": "male")", 10},
        {10, R"("per_tagged_ostvar_mult", "targets": "all_slots", "tag": "female")", 21},
        {10, R"("per_any_tagged_ostvar", "tag": "good")", 20},
        {10, R"("additional_per_any_tagged_ostvar", "tag": "female", "additional_amount": 5)", 20},
        {10, R"("reduce_per_tagged_ostvar", "targets": "all_slots", "tag": "female", "reduction": 4)", 2},
        {10,
            R"("increase_decrease_by_tags", "targets": "all_slots", "increase_tag": "female", "decrease_tag": "male", "decrease_amount": 5)",
            15},
        {10, R"("per_unique_race_ostvar")", 33.1},
        {10, R"("per_unique_class_ostvar")", 21},
        {10, R"("per_unique_alignment_ostvar")", 21},
        {10, R"("add", "stack_func": "per_hero_with_shared_alignment")", 0},
        {10, R"("per_any_ostvar_where", "compare": "str", "comparison": ">=", "check": 12)", 20},
        {10, R"("per_any_ostvar_where_mult", "compare": "str", "comparison": ">=", "check": 12)", 21},
        {10, R"("per_any_tagged_ostvar_where", "tag": "male", "compare": "str", "comparison": ">=", "check": 9)", 10},
        {10,
            R"("per_any_tagged_ostvar_where", "tag": "male", "tagged_or_where": true, "compare": "str", "comparison": ">=", "check": 12)",
            20},
        {10, R"("per_any_ostvar_where_all_mult", "compare_data": ["str", ">=", "12", "wis", "<", "12"])", 10},
        {10, R"("minus_targets", "targets": "all_slots", "reduce": 2)", 4},
        {10,
            R"("minus_targets", "targets": "all_slots", "reduce": 2, "reduce_per_num_targets": [1, 2, 3], "start_from": 2)",
            8},
        {10, R"("per_current_area_level", "for_every_area_level": 5)", 10},
        {2, R"("step_levels", "gte_levels": 3, "step_levels": 1)", 8},
        {2, R"("step_levels", "gte_levels": 6, "step_levels": 1)", 1},
        {5, R"("per_stat_diff", "stat": "str", "optional_min_stat": 13)", 15.7625},
        {5, R"("per_stat_diff", "stat": "str", "optional_min_stat": 16)", 5},
        {5, R"("per_stat_diff", "stat": "str", "optional_min_stat": 16, "zero_if_diff_is_less_than_or_equal_to_0": true)",
            0},
        {10, R"("per_stat_modifier", "stat": "str")", 30},
        {10, R"("per_stat_modifier_neg", "stat": "int")", -10},
        {10, R"("if_hero_stat", "stat": "str", "comparison": "gt", "check": 15)", 10},
        {1, R"("per_hero_point_diff", "stat": "str", "comparison": "gt", "check": 10)", 8},
        {1, R"("per_hero_point_diff", "stat": "str", "comparison": "gt", "check": 10, "optional_max_value": 5)", 5},
        {100, R"("decrease_by_age", "reduce": 10, "start_years": 20, "every_years": 10, "min": 50)", 80},
        {10, R"("if_has_attack", "attack_ids": [3001])", 10},
        {10, R"("if_attack_base_cooldown", "comparison": "<=", "check": 5)", 10},
        {10, R"("mult_by_distance_from_source", "targets": [{"type": "heroes", "hero_ids": [1002]}])", 10},
        {10,
            R"("per_distance_from_source", "increase_by_slot": 50, "targets": [{"type": "heroes", "hero_ids": [1002]}])",
            10},
        {10, R"("add", "stack_func": "per_adjacent_hero_with_tags", "tag": "female")", 10},
        {10, R"("distribute_amongst_targets", "targets": ["all"])", 10.0 / 3},
        {10, R"("if_target_monster_not_id", "ids": [2001])", 10},
        {10, R"("if", "stack_func": "check_area")", 10},
        {10, R"("if_on_campaign", "campaign_id": 902)", 0},
        {10, R"("if_on_location", "location_ids": [])", 0},
        {10, R"("add", "stack_func": "per_party_stat_average", "stat": "str")", 120},
        {10, R"("add", "stack_func": "per_average_stat_above_value", "stat": "str", "value": 10)", 20},
        {10, R"("add", "stack_func": "per_hero_attribute", "per_hero_expr": "2.7")", 60},
        {10,
            R"("add", "stack_func": "per_hero_attribute", "per_hero_expr": "2.7", "post_process_expr": "input / num_targets")",
            20},
        {10, R"("add", "stack_func": "per_area_expr", "expr": "current_area * 2.5")", 25},
        {10, R"("add", "stack_func": "per_other_stack_count", "other_stack_count_expr": "stack_count + 2")", 20},
        {10, R"("if_no_temp_hp")", 10},
        {10, R"("per_attacking_monster", "start_at_count": -2)", 20},
    };
    // The tolerance is for results such as 10 / 3 and the compounded percentages; the function
    // text in the message tells which row failed.
    for (const auto& [amount, function, computed] : table)
        EXPECT_NEAR(Compute(amount, function), computed, 1e-9) << function;
}

// The amount depends on the health that it raises itself. Its own 10 enters that health as a plain
// number, which keeps the computation from going round in a circle: 10 percent of 100 + 10 is 11,
// so the maximum is 111.
TEST_F(Amounts, CountPlainlyInTheHealthTheyDependOn)
{
    Begin({.heroes = {{.id = 1001}}});
    const Ref<Effect> effect = Apply(
        GetHero(1001), *Json::Parse(R"({"effect_string": "health_add,10", "amount_func": "source_percent_health"})"));
    EXPECT_EQ(GetHero(1001).MaxHealth(), 100 + (100 + 10) * 0.1);
    effect->UnApplyDestroy();
}

// The hero's neighbours are another hero and an escort.
TEST_F(Amounts, LeaveEscortsOut)
{
    // Puts an escort into slot 2 before the battle begins, next to the first hero.
    Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [{"type": "slot_escort", "slot_id": 2}]}]})");
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    // Only the other hero counts, so 10; the escort makes it 20 just where the row includes
    // escorts.
    EXPECT_EQ(Compute(10, R"("adjacent_valdruns")"), 10);
    EXPECT_EQ(Compute(10, R"("per_ostvar", "target": "adj")"), 10);
    EXPECT_EQ(Compute(10, R"("per_ostvar", "target": "adj", "include_escorts": true)"), 20);
    EXPECT_EQ(Compute(50, R"("mirror_image_bonus", "bonus": 20)"), 50);
}

}
