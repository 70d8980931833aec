/*
 * Checks the requirements that effects place on the formation: neighbours, columns, living slots,
 * and what heroes suffer in a fight. The fixture defines a small formation and begins a battle in
 * it. Each test then hands Check a table of rows, each with a hero, a requirement and the expected
 * answer. The first test asks about the formation as it stands, the second before and after a
 * monster reaches it, so there the order of the steps decides the answers.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_requirement.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace base;

namespace game
{
namespace
{

// Five slots in the form of a kite. Marta (1001) stands at its tip, Ivo (1002) and the third hero (1003) behind her.
// The next slot is empty, and an escort holds the last.
struct FormationRequirements : BattleParty {
    FormationRequirements()
    {
        // Slots are numbered by their place in the list, from 0, and columns count backwards from
        // the tip. Each link is written at both ends: slot 0 names 1 and 2, and both name 0.
        // Requirements about neighbours rest on these lists, so a change here shifts many expected
        // answers.
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "game_rule_defines": [{"id": 77, "rule_name": "race_tags", "rule": {"tags": ["human", "elf", "dwarf"]}}],
            "adventure_defines": [{"id": 9001, "game_changes": [{"type": "formation", "name": "Kite", "formation": [
                {"x": 60, "y": 30, "col": 0, "adj": [1, 2]}, {"x": 40, "y": 20, "col": 1, "adj": [0, 2, 3]},
                {"x": 40, "y": 40, "col": 1, "adj": [0, 1, 3]}, {"x": 20, "y": 30, "col": 2, "adj": [1, 2, 4]},
                {"x": 0, "y": 30, "col": 3, "adj": [3]}]},
                {"type": "slot_escort", "slot_id": 4, "graphic": 20001, "hp": 50}]}],
            "effect_defines": [{"id": 771, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100",
                "manual_stacking": true, "stacks_on_trigger": "never", "max_stacks": 3}]}],
            "upgrade_defines": [{"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 3,
                "effect": "effect_def,771"}]})");
        // Comes after Define, since the battle is to begin with these definitions. Marta's level 5
        // is above the 3 that upgrade 4 requires, so the upgrade can be in force when its stacks
        // are asked for.
        Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {4}}, {.id = 1002}, {.id = 1003}}});
    }

    // The requirement stays plain text until Check parses it, which lets the tables be constexpr.
    struct Row {
        std::int32_t hero; // whose effect has the requirement
        const char* requirement;
        bool isMet;
    };
    // Gives the hero a plain effect for each row, because a requirement is judged from the place
    // of the effect's owner. The requirement is built apart from that effect and asked directly,
    // so it never decides whether the effect applies.
    void Check(std::span<const Row> rows)
    {
        for (const auto& [hero, requirement, isMet] : rows) {
            const Ref<Effect> effect
                = Apply(GetHero(hero), *Json::Parse(R"({"effect_string": "hero_dps_multiplier_mult,1"})"));
            const auto asked = New<EffectRequirement>(*Json::Parse(requirement));
            EXPECT_EQ(asked->IsRequirementMet(Party().Controller(), effect), isMet) << hero << " " << requirement;
            // Taken off before the next row, or the effects would pile up on the heroes from row
            // to row.
            effect->UnApplyDestroy();
        }
    }
};

}

TEST_F(FormationRequirements, AskWhoStandsWhere)
{
    // Ivo in slot 1 touches slots 0, 2 and 3. Slot 3 is empty, so he has two neighbours, Marta and
    // the third hero, and nobody behind him. Hence an amount of 2 is met, more than 2 is not, and
    // fewer than 3 is. With no number given the answer is false, and an amount goes before a
    // bound: 2 is met although 2 is not greater than 5. Marta has no human beside her while Ivo
    // has exactly one, so that one is Marta.
    static constexpr Row rows[] = {
        {1001, R"({"requirement": "has_adjacent"})", true},
        {1001, R"({"requirement": "no_adjacent"})", false},
        {1001, R"({"requirement": "no_adjacent_ahead"})", true},
        {1002, R"({"requirement": "no_adjacent_ahead"})", false},
        {1001, R"({"requirement": "no_adjacent_behind"})", false},
        {1002, R"({"requirement": "no_adjacent_behind"})", true},
        {1001, R"({"requirement": "no_adjacent_humans"})", true},
        {1002, R"({"requirement": "no_adjacent_humans"})", false},
        {1002, R"({"requirement": "num_adjacent", "amount": 2})", true},
        {1002, R"({"requirement": "num_adjacent", "greater_than": 2})", false},
        {1002, R"({"requirement": "num_adjacent", "less_than": 3})", true},
        {1002, R"({"requirement": "num_adjacent"})", false},
        {1002, R"({"requirement": "num_adjacent", "amount": 2, "greater_than": 5})", true},
        {1002, R"({"requirement": "num_adjacent", "amount": 1, "satisfies_tag_exp": "human"})", true},
        {1002, R"({"requirement": "num_adjacent", "amount": 2, "condition": "unique_race"})", true},
        {1002, R"({"requirement": "num_in_column", "amount": 1, "satisfies_tag_exp": "dwarf"})", true},
        {1002, R"({"requirement": "num_in_target_slots", "targets": "adj", "amount": 2})", true},
        {1001, R"({"requirement": "no_front"})", true},
        {1003, R"({"requirement": "no_front"})", false},
        {1001, R"({"requirement": "in_front_col"})", true},
        {1003, R"({"requirement": "in_mid_cols"})", true},
        {1003, R"({"requirement": "on_edge"})", true},
        {1001, R"({"requirement": "escort_adjacent"})", true},
        {1001, R"({"requirement": "ostvar_behind", "target_hero_id": 1002})", true},
        {1002, R"({"requirement": "ostvar_behind", "target_hero_id": 1001})", false},
        {1002, R"({"requirement": "ostvar_ahead", "target_hero_id": 1001})", true},
        {1002, R"({"requirement": "ostvar_same_col", "target_hero_id": 1003})", true},
        {1002, R"({"requirement": "ostvar_adjacent", "target_hero_id": 1003})", true},
        {1001, R"({"requirement": "in_target", "target": "front_column"})", true},
        {1002, R"({"requirement": "not_in_target", "target": "front_column"})", true},
        {1002, R"({"requirement": "compare_targets", "target1": "adj", "comparison": ">", "target2": "front_column"})",
            true},
        {1001, R"({"requirement": "slots_alive", "slot_ids": [0, 1, 99]})", true},
        {1001, R"({"requirement": "slots_alive", "slot_ids": [0, 3]})", false},
        {1001, R"({"requirement": "slots_alive", "slot_ids": [0, 3], "any": true})", true},
        {1001, R"({"requirement": "upgrade_stacks", "upgrade_id": 4, "comparison": "==", "value": 0})", true},
        // These concern nobody's slot.
        {1001, R"({"requirement": "hero_in_formation", "target_hero_id": 1003})", true},
        {1001, R"({"requirement": "hero_not_in_formation", "target_hero_id": 1013})", true},
        {1001, R"({"requirement": "num_in_formation", "amount": 4})", true},
        {1001, R"({"requirement": "formation_not_full"})", true},
        {1001, R"({"requirement": "formation_full"})", false},
    };
    // For living slots, the unknown number 99 does no harm, whereas the empty slot 3 fails the
    // list unless "any" is set, when slot 0 is enough. The formation counts 4 because the escort
    // is added to the three heroes, and with five slots it is still not full. The upgrade's effect
    // never stacks on a trigger, so it has 0 stacks.
    Check(rows);
}

TEST_F(FormationRequirements, AskWhatHappensToThem)
{
    static constexpr Row peace[] = {
        {1001, R"({"requirement": "formation_not_moving"})", false}, // they walk until monsters reach them
        {1001, R"({"requirement": "formation_not_under_attack"})", true},
        {1001, R"({"requirement": "any_ostvars_in_col_under_attack"})", false},
        {1001, R"({"requirement": "sleeping"})", false},
        {1001, R"({"requirement": "slot_dead", "slot_id": 1})", false},
    };
    // Long enough for the heroes to be walking, with no monster upon them yet.
    Run(6);
    Check(peace);

    // The huge health keeps the monster alive through the 15 seconds, so that it is still
    // attacking when the questions are asked.
    CallMonster(Party(), {.Health = 1e9, .At = {900, 500}});
    Run(15);
    // An ASSERT, because it leaves the test at once: without an attacker the rows below would say
    // nothing.
    ASSERT_TRUE(GetHero(1001).Slot()->HaveAttackingMonstersReached());
    GetHero(1001).UpdateBlocked(&Party(), "asleep"_sym, true, nullptr, false);
    // Far more than a hero's health, so Ivo dies and slot 1 counts as dead.
    GetHero(1002).ChangeHealthBy(-1e9, false, nullptr, false);
    // Marta is the one attacked. She is alone in her column, so "any" in it is true and "other",
    // which leaves her out, is false. The form without a list leaves out the asker too: false for
    // her, true for the third hero. With both named in "ids" all must be attacked, which fails,
    // while "any" is content with Marta.
    static constexpr Row fight[] = {
        {1001, R"({"requirement": "formation_not_moving"})", true},
        {1001, R"({"requirement": "formation_not_under_attack"})", false},
        {1001, R"({"requirement": "any_ostvars_in_col_under_attack"})", true},
        {1001, R"({"requirement": "other_ostvars_in_col_under_attack"})", false},
        {1001, R"({"requirement": "ostvars_under_attack"})", false},
        {1003, R"({"requirement": "ostvars_under_attack"})", true},
        {1001, R"({"requirement": "ostvars_under_attack", "ids": [1001, 1003]})", false},
        {1001, R"({"requirement": "ostvars_under_attack", "any": [1001, 1003]})", true},
        {1001, R"({"requirement": "tagged_monster", "tag": "beast"})", true},
        {1001, R"({"requirement": "tagged_monster", "tag": "beast&boss"})", false},
        {1001, R"({"requirement": "sleeping"})", true},
        {1003, R"({"requirement": "sleeping"})", false},
        {1001, R"({"requirement": "slot_dead", "slot_id": 1})", true},
        {1001, R"({"requirement": "slots_alive", "slot_ids": [0, 1]})", false},
        {1001, R"({"requirement": "dead_hero_in_target_slots", "targets": ["col", "adj"]})", true},
    };
    // "beast&boss" needs both tags on one monster, and this one is only a beast. Sleep belongs to
    // Marta alone, so the third hero answers false. Marta's column holds no dead hero, but her
    // neighbours include Ivo, and one of the listed targets is enough.
    Check(fight);
}

}
