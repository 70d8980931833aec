/*
 * Runs filter strings of challenges against numbers, heroes, attacks, formations and event
 * parameters, and compares the outcome with tables of expected results. A filter is a list of
 * comma-separated words with their parameters, joined by AND and OR. Many words hand the rest of
 * their text to the filter of another object, so "hero,id,1001" on an attack asks the attacking
 * hero for "id,1001". The party's make-up decides the expected results, and changing the heroes or
 * the area means going through the tables again.
 */
#include "game/user/stats/filters/challenge_filters.h"

#include "base/text.h"
#include "engine/foundation/quad.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/user/stats/challenge_stat_params.h"
#include "game/user/stats/filters/filter_words.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct Case {
    std::string_view filter;
    bool passes;
};

// The static type of the argument selects the overload of PassesFilter, which is why some callers
// cast. The filter is printed on failure, since all cases share one line.
void ExpectPasses(const auto& what, std::initializer_list<Case> cases)
{
    for (const Case& c : cases)
        EXPECT_EQ(PassesFilter(what, c.filter), c.passes) << c.filter;
}

}

TEST(FilterWords, AreJoinedByAndBeforeOr)
{
    static constexpr FilterWord<const int> words[] = {
        {"yes", [](const int&, std::string_view) { return true; }},
        {"no", [](const int&, std::string_view) { return false; }},
        {"is", [](const int& number, std::string_view text) { return IsID(number, text); }},
    };
    const int five = 5;
    // AND binds tighter: "yes,OR,no,AND,no" is yes or (no and no) and passes, though it would fail
    // if read from left to right. An empty part passes. The joining words must be in capitals, so
    // in "yes,and,no" the rest is merely a parameter of "yes".
    for (const Case& c : {Case{"", true}, Case{"yes,OR,no,AND,no", true}, Case{"no,AND,yes,OR,yes,AND,no", false},
             Case{"no,AND,no,OR,yes", true}, Case{",OR,no", true}, Case{"is, +5 ", true}, Case{"is,5x", false},
             Case{"yes,and,no", true}})
        EXPECT_EQ(PassesWords(five, c.filter, words), c.passes) << c.filter;
}

TEST(FilterWords, HaveParameters)
{
    const FilterParameters given("a,,7,x");
    // An empty parameter keeps its place, and an index past the end gives an empty text.
    EXPECT_TRUE(given.Count() == 4 && given[0] == "a" && given[1].empty() && given[9].empty());
    // Both a text that is no number and a missing parameter give no value, so a caller can't
    // mistake them for 0.
    EXPECT_TRUE(given.From(2) == "7,x" && given.Int(2) == 7 && !given.Int(3) && !given.Int(4));
    // An unknown operator or a missing number makes the comparison false.
    EXPECT_TRUE(Compares(5, "gte,5") && !Compares(5, "<,5") && !Compares(5, "about,5") && !Compares(5, ">"));
    // An entry that is no number ends the search: 5 is found before the x but not behind it.
    EXPECT_TRUE(IsOneOf(5, "3,5,x") && !IsOneOf(5, "3,x,5"));
}

TEST_F(BattleParty, ChallengesFilterHeroes)
{
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> tall = Apply(hero, *Json::Parse(R"({"effect_string": "add_hero_tags", "tags": ["tall"]})"));
    // A hero without gear is compared as rarity 0, so "eq,0" passes and "gte,1" does not. The last
    // case passes by its second half, wherever the hero stands.
    ExpectPasses(&hero,
        {{"", true}, {"id,1001", true}, {"ids,7,1001", true}, {"tag,female^human", true}, {"tag,tall", true},
            {"tag,elf", false}, {"using_skin", false}, {"has_upgrade,id,5", false}, {"buffed_by,hero,id,1001", true},
            {"buffed_by,hero,id,1002", false}, {"min_gear_rarity,gte,1", false}, {"min_gear_rarity,eq,0", true},
            {"loot_equipped,lt,1", true}, {"attack_cooldown,base,lte,5", true},
            {"attack_cooldown,ultimate,gt,0", false}, {"upgrade_stacks_compare,5,gte,0", false},
            {"slot,has_effect,taunt", false}, {"col,back,OR,id,1001", true}});
    tall->UnApplyDestroy();
    // This hero is not in the formation. Her id still matches, but questions about a place fail,
    // even the negated one about a neighbour.
    ExpectPasses(&GetHero(1003),
        {{"id,1003", true}, {"slot", false}, {"not_adjacent_hero,id,1", false}, {"adjacent_hero,id,1", false},
            {"col,back", false}});
    // Without a hero even the empty filter fails, which otherwise passes. The cast picks the
    // overload for heroes.
    ExpectPasses(static_cast<Hero*>(nullptr), {{"", false}});
    // Seen as a source of effects, the hero first has to be named by kind, and the remaining words
    // go to the hero's own filter.
    ExpectPasses(
        static_cast<IEffectSource*>(&hero), {{"hero,id,1001", true}, {"hero,id,1", false}, {"monster", false}});
    ExpectPasses(hero.BaseAttack(),
        {{"ultimate", false}, {"base", true}, {"id,3001", true}, {"tag,melee", true}, {"damage_type,melee", true}});
}

TEST_F(BattleParty, ChallengesFilterFormations)
{
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}});
    Formation& formation = Party().Controller()->GetFormation();
    // 1001 and 1003 are female and 1002 is male, which gives the 2 in tag_compare and makes
    // "all_tag,female" fail. The inner condition is joined by fnum_AND, because a plain AND would
    // split the outer filter. Just 1003 meets both of its parts, so "gte,1" passes and "gte,2"
    // fails.
    ExpectPasses(&formation,
        {{"hero,tag,elf", true}, {"hero_by_id,1002,tag,elf", true}, {"hero_by_id,1001,tag,elf", false},
            {"hero_id,1003", true}, {"hero_ids,1001,1003", true}, {"hero_ids,1001,9", false},
            {"tag_compare,female,eq,2", true}, {"hero_only_tag,1002,male", true}, {"hero_only_tag,1001,female", false},
            {"all_tag,female|male", true}, {"all_tag,female", false}, {"same_favored_foe,1", false},
            {"num_formation_heroes,gte,1,tag,female,fnum_AND,id,1003", true},
            {"num_formation_heroes,gte,2,tag,female,fnum_AND,id,1003", false}, {"same_col,1001", true},
            {"avg_ability_score,str,lt,99", true}});
    // Asks for the column instead of assuming one, as the seat of a hero depends on the formation.
    const std::int32_t column = GetHero(1001).SlotColumn();
    EXPECT_TRUE(PassesFilter(&formation, base::Concat("num_heroes_in_col,", column, ",gte,1")));
}

TEST_F(BattleParty, ChallengesFilterEvents)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 3});
    Hero& hero = GetHero(1001);
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    // The null members stand for an attack without further details: words about the monster or the
    // attack instance must fail and not crash. In the expressions attack_id is 3001, so "> 3001"
    // is false.
    ExpectPasses(HeroAttackParm{nullptr, *hero.BaseAttack(), hero, nullptr},
        {{"id,3001", true}, {"attack,base", true}, {"hero,id,1001,AND,base", true},
            {"hero,id,1001,AND,ultimate", false}, {"monster", false}, {"monster,boss", false},
            {"attack_instance,crit", false}, {"area,level,3", false}, {"expr,hero_id == 1001 && !is_ultimate", true},
            {"expr,is_hero_in_formation_1002", false}, {"expr,is_hero_in_formation_1001 && attack_id > 3001", false}});
    ExpectPasses(AreaChangedParm{campaign},
        {{"level,3", true}, {"level_min,4", false}, {"area,weather", false}, {"formation,hero_id,1001", true},
            {"area,num_monsters,gte,0", true}});
    const Set<Symbol> changed{"kills"_sym};
    ExpectPasses(AreaCompletedParm{campaign, changed},
        {{"linked_stat_changed,kills", true}, {"linked_stat_changed,gold", false}, {"controller,variant", false}});
    // The hero has full health, so 1 passes and 0.5 does not: the number isn't a lower bound.
    ExpectPasses(HealAppliedParm{hero, 10, hero},
        {{"by_hero,id,1001", true}, {"health_at_percent,0.5", false}, {"health_at_percent,1", true}});
    ExpectPasses(OfflineFailedToBreakArmorParm{hero},
        {{"attack_instance,armor_status,broke_armor", true}, {"id,5", false}, {"hero,id,1001", true}});
    Area& area = Party().Controller()->GetArea();
    const Ref<Effect> foes
        = Apply(hero, *Json::Parse(R"({"effect_string": "favored_foe", "targets": ["area"], "tag": "beast"})"));
    // Holds the reference and not the monster, so it can still be asked when the monster is gone.
    const Ref<MonsterTarget> struck = &area.ActiveMonsters().front()->TargetReference();
    // The first pass asks while the monster is there, the second after the kill below. Both expect
    // the same answers, so tags and favored foes have to be known to the reference itself.
    for (const bool isThere : {true, false}) { // the attack may have killed it
        EXPECT_EQ(struck->HasRealMonster(), isThere);
        ExpectPasses(HeroAttackParm{nullptr, *hero.BaseAttack(), hero, struck},
            {{"monster,tag,beast", true}, {"monster,boss", false}, {"monster,effect_key,taunt", false},
                {"monster,effect_key_count,taunt,gt,0", false}, {"monster,favored_foe", true},
                {"monster,favored_foe,from_hero,id,1001", true}, {"monster,favored_foe,from_hero,id,1002", false}});
        area.KillAllMonsters();
        Run(5);
    }
    foes->UnApplyDestroy();
}
