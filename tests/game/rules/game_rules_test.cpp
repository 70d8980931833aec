/*
 * Checks how lists of JSON changes become the settings and active changes of a GameRules, and what
 * these then do in a battle. Most values are checked on rules that stand alone, built by Rules and
 * extended by Read. Tests of play instead define an adventure or area first and then begin a
 * party, whose controller holds the rules in force. Settings are plain values that stay once read,
 * while active changes are started, told of each new area and taken back.
 */
#include "game/rules/game_rules.h"

#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/byarea/guaranteed_monsters.h"
#include "game/rules/byarea/random_monster_info_base.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Rules of an adventure with the changes that a test gives.
class GameRulesOfAnAdventure : public BattleParty
{
protected:
    // Loads definitions without beginning a party, since some tests need rules alone and others
    // must define data before the party begins.
    void SetUp() override
    {
        Logs = false;
        LoadDefinitions();
    }
    static void Read(GameRules& rules, std::string_view changes)
    {
        rules.ReadGameChanges(Json::Parse(changes)->Items(), "test");
    }
    // These rules belong to no party: what is read into them does not touch the rules that
    // PartyRules returns.
    static base::Ref<GameRules> Rules(std::string_view changes = "[]")
    {
        const auto rules = New<GameRules>();
        Read(*rules, changes);
        return rules;
    }
    // Starts a party whose adventure has these changes.
    void BeginWith(const std::string& changes, const Start& start = {.heroes = {{.id = 1001, .level = 5}}})
    {
        // The text is pasted in as the value of game_changes, so it has to be a whole JSON array,
        // brackets included. The definition has to stand before Begin, which starts the adventure
        // from it.
        Define(R"({"adventure_defines": [{"id": 9001, "game_changes": )" + changes + "}]}");
        Begin(start);
    }
    GameRules& PartyRules() const { return *Party().Controller()->CurrentRules(); }
    Area& GetArea() const { return Party().Controller()->GetArea(); }
};

// Writes what it is told.
struct Recorder : base::Object, IActiveGameChange, IManualActiveGameChange {
    // The log is held by reference, so that several recorders write into one string in the order
    // of their calls. The string must outlive them; the test declares it before the rules that
    // hold them.
    explicit Recorder(std::string& log) : log(log) { }
    void ApplyEffects(OstvarsGameController&) override { log += '+'; }
    void RemoveEffects() override { log += '-'; }
    void HandleAreaChanged(std::int32_t level) override { log += std::to_string(level); }
    std::string& log;
};

}

TEST_F(GameRulesOfAnAdventure, ReadEveryChangeWithoutData)
{
    // Each known type gets an entry with nothing but its name, so every reader has to cope with
    // all of its fields being absent.
    for (const Symbol type : GameRules::ChangeTypes()) {
        SCOPED_TRACE(type.Text());
        Rules(base::Concat("[{\"type\": \"", type, "\"}]"));
    }
    base::Log::TakeWarnings({" not read", " is left out", "Hats of familiars need"});
}

TEST_F(GameRulesOfAnAdventure, BeginWithTheServersDefaults)
{
    // The rule has to be loaded before Rules builds its object, because the new rules take their
    // defaults from the definitions: with no changes at all, MaxAreaAllowed is already 50.
    Define(R"({"game_rule_defines": [{"id": 3, "rule_name": "max_area", "rule": {"area": 50}}]})");
    LoadDefinitions();
    const auto rules = Rules();
    EXPECT_EQ(rules->MaxAreaAllowed, 50);
    EXPECT_EQ(rules->MonsterBaseStats.BaseSpeed, 100);
    ASSERT_EQ(rules->Formation->Slots.size(), 10u);
    EXPECT_EQ(rules->Formation->Slots[4]->Adjacent, (std::vector{1, 2, 3, 5, 7, 8}));
    EXPECT_EQ(rules->Formation->HighestColumn, 3);

    // A change overrides the default, but the type must match in case, and an entry without a type
    // does nothing. Of 70, 90 and 95 just the first is taken, although the others come later.
    Read(*rules, R"([{"type": "max_area", "area": 70}, {"type": "Max_Area", "area": 90}, {"area": 95}])");
    EXPECT_EQ(rules->MaxAreaAllowed, 70);
}

TEST_F(GameRulesOfAnAdventure, ReplaceOrAddAsTheTypeDemands)
{
    // Types that occur more than once here show whether the later entry adds to the earlier one or
    // takes its place.
    const auto rules = Rules(R"([
        {"type": "disable_upgrades", "upgrade_ids": [1, 2]}, {"type": "disable_upgrade", "upgrade_id": 3},
        {"type": "unique_stats", "unique_stats": ["str"]}, {"type": "unique_stats", "unique_stats": ["dex", "con"]},
        {"type": "gold_adjustment", "mult": 2, "divisor": 4},
        {"type": "cap_area_skipping"}, {"type": "cap_background_area_progress", "background_area_level_cap": 0},
        {"type": "monster_level_offsets", "health": -5, "gold": 3},
        {"type": "quest_text_override", "overrides": [{"area": 1, "quest_text": "old"}]},
        {"type": "quest_text_override", "overrides": [{"area": 3, "quest_text": ""}]},
        {"type": "quest_requirement_mult", "overrides": [{"area": 2, "quest_requirement_mult": 4}, {"area": 2, "quest_requirement_mult": 5}]},
        {"type": "add_monster_properties_by_tag", "by_tag": {"beast": {"a": 1, "b": 1}}},
        {"type": "add_monster_properties_by_tag", "by_tag": {"beast": {"b": 2}}},
        {"type": "add_monster_properties_by_tag", "affects_bosses": "only", "by_tag": {"beast": {"b": 3}}},
        {"type": "random_attack_damage_multiplier", "mult_range": "0.5,2"},
        {"type": "special_attack_handler_override", "attack_handler": "summons", "count": 3},
        {"type": "special_attack_handler_override", "delay": 1},
        {"type": "slot_escort", "slot_id": 1}, {"type": "slot_escort", "slot_id": 2},
        {"type": "weather", "by_area": [{"min_area": 20, "weather": "snow"}, {"min_area": 1, "weather": "rain"}]},
        {"type": "formation", "formation": []}
    ])");
    // Both types feed one list, the plural one with 1 and 2 and the singular one with 3.
    EXPECT_EQ(rules->DisabledUpgrades, (std::vector{1, 2, 3}));
    // The second list replaces the first; added together they would make three.
    EXPECT_EQ(rules->UniqueStats.Count(), 2u);
    // The divisor decides alone: 1 / 4 is 0.25, while 2 / 4 would be 0.5.
    EXPECT_EQ(rules->MonsterGoldMultiplier, 0.25);
    // Without a value there is no cap, whereas the 0 given for the background is a cap like any
    // other number.
    EXPECT_EQ(rules->AreaSkipLevelCap, std::nullopt);
    EXPECT_EQ(rules->BackgroundAreaLevelCap, 0);
    // The negative offset of −5 ends as 0, the 3 for gold is kept, and the multiplier that was not
    // given stays 1.
    EXPECT_EQ(rules->MonsterLevelOffsets.Health, 0);
    EXPECT_EQ(rules->MonsterLevelOffsets.Gold, 3);
    EXPECT_EQ(rules->MonsterLevelOffsets.LevelMultiplier, 1);
    // The later list replaces the whole earlier one, so area 1 loses its text. An empty text is
    // still an override and differs from having none.
    EXPECT_EQ(rules->GetQuestTextOverrideByArea(1), std::nullopt);
    EXPECT_EQ(rules->GetQuestTextOverrideByArea(3), "");
    // When one list names an area twice, the first entry wins: 4, not 5. An area without an entry
    // gets the neutral 1.
    EXPECT_EQ(rules->GetQuestRequirementMultByArea(2), 4);
    EXPECT_EQ(rules->GetQuestRequirementMultByArea(3), 1);
    // The first two entries affect the same monsters, so they merge into one: a stays 1 and the
    // later b of 2 wins. The third is for bosses only and is kept apart, which makes two.
    ASSERT_EQ(rules->AddedMonsterPropertiesByTag.size(), 2u);
    EXPECT_EQ(rules->AddedMonsterPropertiesByTag[0].second.Write(), R"({"a":1,"b":2})");
    EXPECT_EQ(rules->RandomAttackDamageMult, std::pair(0.5, 2.0));
    EXPECT_EQ(*rules->GetSpecialAttackHandlerOverride("summons"_sym, "count"_sym), Json(3));
    // An override without a handler serves handlers that have none of their own. The summons
    // handler has its own entry, so the general delay is not looked up for it.
    EXPECT_TRUE(rules->GetSpecialAttackHandlerOverride("unknown"_sym, "delay"_sym));
    EXPECT_FALSE(rules->GetSpecialAttackHandlerOverride("summons"_sym, "delay"_sym));
    EXPECT_EQ(rules->Escorts->GetAll().size(), 2u);
    // The entries were given with 20 before 1 and still count by level, 5 as rain and 25 as snow.
    EXPECT_EQ(rules->AreaWeather->GetChangeAtArea(5)->Weather, WeatherType::Rain);
    EXPECT_EQ(rules->AreaWeather->GetChangeAtArea(25)->Weather, WeatherType::Snow);
    // An empty formation is refused with one warning, and the default ten slots remain.
    EXPECT_EQ(rules->Formation->Slots.size(), 10u);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u) << "one without slots is no formation";
}

TEST_F(GameRulesOfAnAdventure, MakeMonstersStrongerByLevel)
{
    const auto rules = Rules(R"([{"type": "monster_base_stats", "base_health": 10, "health_growth_rate": 1.5}])");
    // Places in this list are levels. Level 0 gives 1, then health grows by 1.5 and is rounded:
    // 10, 15, 22.5 to 23, 33.75 to 34. Level 5 leaps to 97, and 6 falls back to the 34 of level 4.
    const std::vector<int> expected{1, 10, 15, 23, 34, 97, 34, 74, 171};
    for (std::size_t level = 0; level < expected.size(); ++level)
        EXPECT_EQ(rules->GetHealthAtLevel(static_cast<std::int32_t>(level)), expected[level]) << level;
    // The same holds far up: 2001, which follows 2000, equals 1999 just as 6 equals 4.
    EXPECT_EQ(rules->GetHealthAtLevel(2001), rules->GetHealthAtLevel(1999)) << "after a boss";

    const MonsterBaseStatsData stats;
    // Each key is the level from which its rate applies, and the order of the keys does not
    // matter. From 1 on each step doubles, so level 3 has 2 * 2 = 4; from 3 on each step is
    // tenfold, so level 5 has 4 * 10 * 10 = 400.
    const Dictionary<std::int32_t, Quad> curve{{3, 10}, {1, 2}};
    for (const auto& [level, value] : {std::pair(0, 1), {2, 2}, {3, 4}, {5, 400}})
        EXPECT_EQ(stats.GetCurveValue(curve, level, 1), value) << level;
}

TEST_F(GameRulesOfAnAdventure, StartAndStopWhatActs)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    OstvarsGameController& party = *Party().Controller();
    std::string log;
    const auto rules = Rules();
    const auto change = New<Recorder>(log);
    // Adding the same object twice must keep it once; otherwise each sign in the log would appear
    // double.
    rules->AddActiveGameChange(change);
    rules->AddActiveGameChange(change);
    EXPECT_EQ(rules->GetActiveGameChange<Recorder>(), change);
    // A change is told of areas even before InitActive, but its effects are applied only by that
    // call. Hence the log has the 1 before the plus sign.
    rules->AreaChanged(1, party);
    rules->InitActive(party);
    rules->AreaChanged(2, party);
    EXPECT_EQ(log, "1+2");
    const auto late = New<Recorder>(log);
    rules->AddActiveGameChange(late);
    EXPECT_EQ(log, "1+2+") << "a rule that comes during play starts at once";
    // Clear takes back the effects of both changes and also lets go of them, so a lookup by type
    // finds none afterwards.
    rules->Clear();
    EXPECT_EQ(log, "1+2+--");
    EXPECT_FALSE(rules->GetActiveGameChange<Recorder>());
}

TEST_F(GameRulesOfAnAdventure, HaveRulesOfAnArea)
{
    // The cap of 0.2 in the adventure begins at area 50, so in area 2 the 0.5 of the area itself
    // is the one that counts.
    Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [
            {"type": "cap_time_scale", "should_cap": true, "time_scale_cap": 0.2, "min_area": 50}]}],
        "adventure_area_defines": [{"id": 6002, "properties": {"spawn_time": 5, "active_game_changes":
        [{"type": "guaranteed_monsters", "monster_id": 2002}, {"type": "enemy_multiplier", "value": 3},
            {"type": "cap_time_scale", "should_cap": true, "time_scale_cap": 0.5}]}}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 2});
    OstvarsGameController& party = *Party().Controller();
    EXPECT_TRUE(PartyRules().GetActiveGameChange<GuaranteedMonsters>());
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 0.5f);
    // Going back to area 1 takes away the active changes that area 2 brought, and with them the
    // time scale. The enemy multiplier was written into the rules as a plain value, so leaving the
    // area does not undo it.
    party.SetNewArea(*GetArea().GetAreaLevel()->PreviousArea(), false);
    EXPECT_FALSE(PartyRules().GetActiveGameChange<GuaranteedMonsters>());
    EXPECT_EQ(Party().CurrentTimeScaleMultiplier(), 1);
    EXPECT_EQ(PartyRules().EnemyMultiplier, 3) << "settings stay";
}

TEST_F(GameRulesOfAnAdventure, SendGuaranteedMonsters)
{
    BeginWith(R"([{"type": "guaranteed_monsters", "monster_id": 2002, "count": 2, "after_num_spawned": 1}])");
    GuaranteedMonsters* const rule = PartyRules().GetActiveGameChange<GuaranteedMonsters>();
    ASSERT_TRUE(rule);
    rule->HandleAreaChanged(1);
    OstvarsGameController& party = *Party().Controller();
    // With after_num_spawned at 1 the rule holds back until a basic monster has come, so the
    // battle runs for a moment first.
    Run(0.1);
    ASSERT_GE(GetArea().BasicMonstersSpawnedThisArea(), 1);
    std::vector<std::int32_t> ids;
    // The loop ends when the rule has no more to give. It relies on the count of 2 being kept.
    while (const auto monster = rule->GetPotentialSpawn(party, 1))
        ids.push_back(monster->ID);
    EXPECT_EQ(ids, (std::vector{2002, 2002}));
    rule->HandleAreaChanged(5);
    EXPECT_TRUE(rule->GetPotentialSpawn(party, 1)) << "each area has its own";
}

TEST_F(GameRulesOfAnAdventure, AllowAndBlockHeroes)
{
    // The scores are chosen so that the cases tell the heroes apart. Their totals are 66, 65 and
    // 71, so "below 66" fits 1002 alone; 1001 has just even scores; and 1001 and 1002 share the
    // lowest int of 8.
    Define(R"({"hero_defines": [
        {"id": 1001, "character_sheet_details": {"ability_scores": {"str": 14, "dex": 10, "con": 14, "int": 8, "wis": 10, "cha": 10}}},
        {"id": 1002, "character_sheet_details": {"ability_scores": {"str": 9, "dex": 16, "con": 12, "int": 8, "wis": 10, "cha": 10}}},
        {"id": 1003, "character_sheet_details": {"ability_scores": {"str": 10, "dex": 10, "con": 10, "int": 15, "wis": 16, "cha": 10}}}
    ]})");
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}, {.id = 1003}}});
    const auto allowed = [this](std::string_view restriction, AllowedHeroesFlag flag) {
        std::string names;
        for (const std::int32_t id : {1001, 1002, 1003}) {
            const Hero& hero = GetHero(id);
            // One restriction can give several rules and a hero must pass each of them, so an
            // empty list of rules would let everyone through.
            const auto rules = GameRules::GetAllowInfo(*Json::Parse(restriction), flag);
            if (std::ranges::all_of(rules, [&](const auto& rule) { return rule->IsHeroAvailable(hero); }))
                names += hero.Def().Name()[0];
        }
        return names;
    };
    struct Case {
        const char* restriction;
        const char* allowed;
        // First letters of the heroes who remain when the same restriction blocks instead of
        // allows. For most cases these are the heroes that the other column leaves out.
        const char* notBlocked;
    };
    // Parity, edge stats and the tag limit give the same answer for both flags. An ignored hero
    // counts as a match, so it is allowed by one flag and blocked by the other. Entries of by_name
    // are alternatives and disregard case. An empty by_stat list matches everyone, but with
    // pass_any it matches no one, as there is nothing to pass. A tie for the highest or lowest
    // score lets all who share it in.
    const Case cases[]{
        {R"({"by_tags": "good"})", "MI", "S"},
        {R"({"by_tags": {"tags": "good", "ignore_heroe_ids": [1003]}})", "MIS", ""},
        {R"({"by_ids": [1001, 1003]})", "MS", "I"},
        {R"({"by_seat": {"seats": [2]}})", "I", "MS"},
        {R"({"by_attack_types": ["ranged"]})", "IS", "M"},
        {R"({"by_attack_cooldown": [{"comp": "lt", "value": 5}]})", "", "MIS"},
        {R"({"by_name": [{"has_any_letter": "V"}, {"has_all_letters": "sn"}]})", "IS", "M"},
        {R"({"by_stat": []})", "MIS", ""},
        {R"({"by_stat": [{"stat": "str", "comp": "gte", "value": 10}]})", "MS", "I"},
        {R"({"by_stat_total": [{"comp": "<", "value": 66}]})", "I", "MS"},
        {R"({"by_parity": [{"type": "even"}]})", "M", "M"},
        {R"({"by_edge_stat": [{"stat": "con"}]})", "M", "M"},
        {R"({"by_edge_stat": [{"stat": "con", "range": 2}]})", "MI", "MI"},
        {R"({"by_edge_stat": [{"stat": "int", "lowest": true}]})", "MI", "MI"},
        {R"({"by_stat": {"stats": [], "pass_any": true}})", "", "MIS"},
        {R"({"by_expr": "TAG_EXPR[elf|dwarf] && has_base_attack_dmg_type_ranged && hero_id < 1003"})", "I", "MS"},
        {R"({"by_equipment": [{"rarity": "epic", "comparison": "gte", "value": 1}]})", "", "MIS"},
        {R"({"by_tag_limit": [{"tag": "good", "value": 1}]})", "S", "S"},
        {R"({"by_i_levels": "unknown"})", "", "MIS"},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(allowed(one.restriction, AllowedHeroesFlag::Allow), one.allowed) << one.restriction;
        EXPECT_EQ(allowed(one.restriction, AllowedHeroesFlag::Block), one.notBlocked) << one.restriction;
    }
}

TEST_F(GameRulesOfAnAdventure, ChooseRandomMonstersByTheirChance)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    OstvarsGameController& party = *Party().Controller();
    EXPECT_FALSE(Rules()->GetRandomMonster(party));
    // An ID without a monster definition leaves nothing to choose.
    EXPECT_FALSE(Rules(R"([{"type": "random_monster", "chance": 1, "monster_ids": [404]}])")->GetRandomMonster(party));
    const auto rules = Rules(R"([{"type": "random_monster", "chance": 1, "monster_id": 2002, "added": 7}])");
    const RandomMonsterInfoBase* const chosen = rules->GetRandomMonster(party);
    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->PotentialMonsterIDs(), (std::vector{2002}));
    // Fields of the change that are meant for the monster, here "added", end up in the properties
    // of its definition.
    EXPECT_EQ(chosen->GetMonsterDef(party, 1, {})->Properties["added"_sym], Json(7));
    // The second entry does not stand beside the first: with max_at_once at 0 no monster can be
    // chosen any more, not even the one found before.
    Read(*rules, R"([{"type": "random_monster", "max_at_once": 0}])");
    EXPECT_FALSE(rules->GetRandomMonster(party));
}
