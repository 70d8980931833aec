/*
 * Builds sets of challenges from JSON and checks how their counters move with live battles,
 * estimates for time away, account events and the changing quests of a season. A definition is
 * read first, then a set is made from it with the player's saved section, and the test drives the
 * set and compares all counters at once. Battle events reach a set only between its activation and
 * deactivation for a party. Changes that a party in the background makes to the account arrive
 * when its stacks are saved.
 */
#include "game/user/stats/challenge_set.h"

#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/update_function.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/user/stats/user_tracked_challenge_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// The details are pasted in as they are and must be valid JSON. With the start before now and the
// end after it, the set is running during the test.
Ref<ChallengeSetDef> MakeDef(std::string_view details, std::int32_t setID = 7)
{
    const auto definition = New<ChallengeSetDef>();
    definition->ReadData(*Json::Parse(base::Concat(
        R"({"id": )", setID, R"(, "start_seconds": -10, "end_seconds": 9000, "details": )", details, "}")));
    return definition;
}

// An empty object as the section starts all counters at 0.
Ref<ChallengeSet> MakeSet(ChallengeSetDef& definition, std::string_view section)
{
    const auto set = New<ChallengeSet>(UserData::Instance(), definition);
    set->ReadData(*Json::Parse(section));
    return set;
}

// A week's challenges that count these, with the goal 1000.
Ref<ChallengeSetDef> Counting(std::initializer_list<std::string_view> refStats, std::int32_t setID = 7)
{
    std::string challenges;
    std::int32_t id = 0;
    for (const std::string_view stat : refStats) {
        ++id;
        challenges += base::Concat(id > 1 ? "," : "", R"({"week_id": 1, "goal": 1000, "challenge_id": )", id,
            R"(, "user_stat": "s)", id, R"(", "ref_stat": ")", stat, "\"}");
    }
    return MakeDef(
        base::Concat(R"({"weeks": [{"week_id": 1, "start_seconds": -5, "end_seconds": 5000}], "challenges": [)",
            challenges, "]}"),
        setID);
}

std::vector<std::int32_t> Values(const ChallengeSet& set)
{
    std::vector<std::int32_t> values;
    // The challenges come in the order of their definition and not by id, as the season test with
    // 3001 before 1011 relies on. The cast drops fractions.
    for (const auto& [id, challenge] : set.ChallengesByID)
        values.push_back(static_cast<std::int32_t>(challenge->UserStatValue()));
    return values;
}

}

TEST_F(BattleParty, ChallengesCountWhatHappensInBattle)
{
    // Tougher monsters take more than one attack, which is what lets the attacks exceed the kills
    // below.
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 6}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    const Ref<ChallengeSetDef> definition = Counting({"MonstersKilled", "MonstersKilled,hero,id,1001",
        "MonstersKilled,hero,id,1002", "ValdrunsAttacked,hero,id,1001,AND,base", "MonstersHit,source,hero"});
    const Ref<ChallengeSet> set = MakeSet(*definition, "{}");
    set->InstanceActivated(Party());
    Run(45);
    const std::vector<std::int32_t> values = Values(*set);
    // The single hero 1001 makes all the kills, so the filter for her changes nothing and the one
    // for 1002 finds none.
    EXPECT_TRUE(values[0] > 0 && values[1] == values[0] && values[2] == 0);
    EXPECT_TRUE(values[3] > values[0] && values[4] >= values[3]);
    EXPECT_EQ(set->GetStats().Get("s1"_sym), values[0]);
    // From here on the battle continues without being counted, so the values must stay the same
    // through the second run.
    set->InstanceDeactivated(Party());
    Run(20);
    EXPECT_EQ(Values(*set), values);
}

TEST_F(BattleParty, ChallengesCountWhatABattleInTheBackgroundBrings)
{
    Define(R"({"familiar_defines": [{"id": 1, "name": "Owl"}]})");
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    GetHero(1001).SetNewUltimateAttack(3002, false);
    UserData::Instance().FamiliarHandler().AddFamiliar(1);
    // Puts the familiar on the hero's ultimate attack, so that it is used while nobody plays and
    // the estimate has something to count.
    UserData::Instance().FamiliarHandler().GetFamiliarByID(1)->SetAssignment(
        AssignmentType::UltimateSpecific, 1, 1, false);
    const Ref<ChallengeSetDef> definition = Counting({"AreasCompleted", "MonstersKilled", "MonstersKilled,hero,id,1001",
        "MonstersKilled,tag,boss", "ValdrunsAttacked,hero,id,1001,AND,ultimate"});
    const Ref<ChallengeSet> set = MakeSet(*definition, "{}");
    set->DoOfflineStatCatchupBySeconds(Party(), 1, 120, BossFights::Won);
    // In 120 seconds come 50 kills and one ultimate attack per 60 seconds. A catch-up by seconds
    // completes no area.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{0, 50, 50, 0, 2}));
    set->DoOfflineStatCatchup(Party(), 2, 5);
    // The seconds of the four areas are added up before dividing by 60, so that parts of a minute
    // carry over from one area to the next.
    const std::int32_t ultimates = 2 + 4 * Party().OfflineHandler()->SecondsPerArea() / 60;
    // Areas 2 to 5 bring 25 kills each and one boss: 50 + 4 * 25 + 1 = 151.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{4, 151, 151, 1, ultimates}));
}

TEST_F(BattleParty, ChallengesCountWhatHappensToTheAccount)
{
    Begin({.heroes = {{.id = 1001}}});
    const Ref<ChallengeSetDef> definition = Counting({"GemsSpent", "ValdrunsUnlocked,tag,elf",
        "PazzuUltimateAttackUsed", "YsvelElectrifiedEnemies", "AreasCompletedSingleAdventure"});
    // Saved values may be numbers or strings, and both are taken as the starting point.
    const Ref<ChallengeSet> set = MakeSet(*definition, R"({"user_data": {"stats": {"s1": 5, "s5": "7"}}})");
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{5, 0, 0, 0, 7}));

    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.GameActive = true;
    account.FireGemsSpent(20);
    account.FireGemsSpent(0);
    account.FireHeroClaimed(GetHero(1001));
    account.FireHeroClaimed(GetHero(1002));
    account.FireSimpleEvent(Party(), "PazzuUltimateAttackUsed"_sym, 3);
    account.FireStatChanged("YsvelElectrifiedEnemies"_sym, 2);
    // The gems make 5 + 20 + 0 = 25. Of the two claimed heroes just 1002 is an elf.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{25, 1, 3, 2, 7}));
    for (const std::int32_t more : {1, 5, 1})
        UserData::Instance().StatHandler().AddToStatValue("YsvelElectrifiedEnemies"_sym, more, &Party());
    Party().StatHandler().CountForAccount("YsvelElectrifiedEnemies"_sym, 4);
    EXPECT_EQ(Values(*set)[3], 2) << "the background can still be played again";
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    // The value goes 2 + 3 + 4 = 9: the amounts 1, 5 and 1 count as one change each, while the 4
    // counted by the party are added in full.
    EXPECT_EQ(Values(*set)[3], 9) << "three changes, and four that an ability has counted";

    // The reset below is an event of the party, which the set hears only after this.
    set->InstanceActivated(Party());
    ResetInfo reset;
    reset.AdventureBeforeReset = Party().GetActiveCampaignData().GetAdventureDef();
    Party().Events().FireAdventureReset(reset);
    // A count for a single adventure starts anew when the adventure is reset, even though it was
    // loaded as 7.
    EXPECT_EQ(Values(*set).back(), 0);

    set->UpdateStatValueOnCommit("s1"_sym, 10, UpdateFunction::INC, 0); // by a party in the background
    // No challenge uses this stat, so the commit must not create it.
    set->UpdateStatValueOnCommit("s9"_sym, 10, UpdateFunction::INC, 0);
    EXPECT_TRUE(set->GetStats().Get("s1"_sym) == 35 && !set->GetStats().Contains("s9"_sym));
    EXPECT_EQ(Values(*set).front(), 35);
    set->UpdateStatValueOnCommit("s5"_sym, 3, UpdateFunction::INC, 0);
    EXPECT_EQ(Values(*set).back(), 0) << "only the best party counts";
    set->ReadData(*Json::Parse(R"({"user_data": {"stats": {"s1": 30}}})")); // saved before
    EXPECT_EQ(Values(*set).front(), 35);
    account.FireGemsSpent(1);
    // Exactly one more: reading the data again must not leave the challenge listening twice, which
    // would give 37.
    EXPECT_EQ(Values(*set).front(), 36);
}

// Seasons count abilities by the ids of their heroes and upgrades, and estimate them for the time away.
class SeasonEstimates : public BattleParty
{
protected:
    struct Owner {
        std::int32_t id;
        std::vector<std::int32_t> upgrades;
    };
    // Defines the given heroes with their upgrades and starts a party of them. The upgrades need
    // the levels 1, 2 and so on, and the heroes have level 5, so a hero can own at most five here.
    void BeginWith(std::initializer_list<Owner> owners)
    {
        std::string heroes, upgrades;
        Start start{.watched = true};
        for (const auto& [id, owned] : owners) {
            // The seat is the number of heroes added so far plus one. This holds because the hero
            // is added at the end of the pass.
            heroes += base::Concat(heroes.empty() ? "" : ",", R"({"id": )", id, R"(, "name": "H", "seat_id": )",
                start.heroes.size() + 1, R"(, "base_cost": 10, "base_damage": 10, "base_health": 100,
                "graphic_id": 20001, "portrait_graphic_id": 20001, "base_attack_id": 3001, "ultimate_attack_id": 3002,
                "is_available": true, "tags": ["rivalskessavaro"], "cost_curves": {"1": 1}, "health_curves": {"1": 1}})");
            for (std::size_t i = 0; i < owned.size(); ++i) // at one level they would be choices
                upgrades += base::Concat(upgrades.empty() ? "" : ",", R"({"id": )", owned[i], R"(, "hero_id": )", id,
                    R"(, "required_level": )", i + 1, R"(, "name": "U"})");
            start.heroes.push_back({.id = id, .level = 5, .upgrades = owned});
        }
        // The rule sets a critical chance of 50, on which the halves in the stun test rest.
        Define(base::Concat(R"({"monster_defines": [{"id": 2001, "tags": ["ranged"]}],
            "game_rule_defines": [{"id": 90180, "rule_name": "default_crit_info",
                "rule": {"enable_on_live": true, "default_hero_crit_chance": 50, "default_hero_crit_damage": 200}}],
            "hero_defines": [)",
            heroes, R"(], "upgrade_defines": [)", upgrades, "]}"));
        Begin(start);
    }
};

TEST_F(SeasonEstimates, CountSummonsAndShields)
{
    BeginWith({{57, {13250}}, {45, {13036}}});
    const Ref<ChallengeSetDef> definition = Counting({"BratheSpecterSpawned", "OmbriscaEnemyInfestedWithSpore",
                                                         "GharvoFightingSpiritShieldGained", "MonstersKilled"},
        18);
    const Ref<ChallengeSet> set = MakeSet(*definition, "{}");
    set->DoOfflineStatCatchupBySeconds(Party(), 1, 120, BossFights::Won);
    // 15 % of 50 kills are 7.5, which shows as 7.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{0, 7, 12, 50})) << "15 % of the kills, half of 24 attacks";
}

TEST_F(SeasonEstimates, CountRewardsAndReflections)
{
    BeginWith({{115, {9605}}, {81, {13754, 13745}}, {114, {9356, 9352}}});
    const Ref<ChallengeSetDef> definition
        = Counting({"QuestRewardChanged", "KivessaReflectedAttack", "DulverPotentPoisonApplied",
                       "EffectStacks,upgrade,id,9352", "EffectStacks,upgrade,id,13745"},
            20);
    const Ref<ChallengeSet> set = MakeSet(*definition, "{}");
    set->DoOfflineStatCatchupBySeconds(Party(), 1, 120, BossFights::Won);
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{6, 12, 6, 24, 80})) << "of 50 kills and 24 attacks";
    set->DoOfflineStatCatchup(Party(), 2, 2);
    // Kills rise from 50 to 75 and attacks from 24 to 36, so the first four counters grow by half.
    // The last one doesn't add up and keeps its 80.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{9, 18, 9, 36, 80})) << "of 25 kills and 12 attacks more";
}

TEST_F(SeasonEstimates, CountStunsByCriticalHits)
{
    BeginWith({{32, {11506}}, {25, {11309}}});
    const Ref<ChallengeSetDef> definition
        = Counting({"MonstersStunned,hero,id,32", "MonstersDamaged,attack_instance,crit,AND,hero,id,32",
                       "MonstersStunned,hero,id,25"},
            13);
    const Ref<ChallengeSet> set = MakeSet(*definition, "{}");
    set->DoOfflineStatCatchupBySeconds(Party(), 1, 1200, BossFights::Won);
    // One attack per 5 seconds gives 240 in 1200 seconds, and half of them are critical. The stuns
    // equal the critical hits of hero 32, while hero 25 adds none.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{120, 120, 0})) << "half of 240 attacks";
}

TEST_F(BattleParty, QuestsOfASeasonComeAndGo)
{
    Begin({.heroes = {{.id = 1001}}});
    GameSettings::Instance().SeasonsEnabled = true;
    UserData& user = UserData::Instance();
    user.StatHandler().Resets = 1;
    // All five count the same spent gems with stats of their own, so the values show which of them
    // are listening. At first these are 3001 and 1011, named in the player's section.
    const Ref<ChallengeSetDef> definition = MakeDef(R"({"season_id": 3, "challenges": [
        {"challenge_id": 3001, "user_stat": "a", "ref_stat": "GemsSpent", "goal": 50, "daily": true},
        {"challenge_id": 3002, "user_stat": "b", "ref_stat": "GemsSpent", "goal": 50, "daily": true},
        {"challenge_id": 1011, "user_stat": "c", "ref_stat": "GemsSpent", "goal": 50, "milestone": true},
        {"challenge_id": 1012, "user_stat": "d", "ref_stat": "GemsSpent", "goal": 50, "milestone": true},
        {"challenge_id": 1021, "user_stat": "e", "ref_stat": "GemsSpent", "goal": 50, "milestone": true}]})");
    const Ref<ChallengeSet> set = MakeSet(
        *definition, R"({"user_data": {"random_challenges": [3001], "available_milestone_challenges": [1011]}})");
    UserEventDispatcher& account = user.EventDispatcher();
    account.GameActive = true;
    account.FireGemsSpent(5);
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{5, 0, 5, 0, 0}));

    ChallengeDef* const first = set->GetChallegeDefByID(3001);
    EXPECT_TRUE(user.TrackedChallengeHandler().TrackGoal(first, true));
    // The new list replaces the old one. The unknown 9 is passed over, and the repeated 3002 must
    // not be connected twice.
    set->UpdateAvailableDailySeasonChallenges(std::initializer_list<std::int32_t>{9, 3002, 3002});
    // A quest that leaves the list stops counting and is no longer tracked, so the player doesn't
    // follow a goal that can't move.
    EXPECT_FALSE(first->IsActive() || user.TrackedChallengeHandler().IsGoalTracked(first));
    // This is its first position counted from zero. The repetition behind it doesn't move it.
    EXPECT_EQ(set->GetChallegeDefByID(3002)->SeasonDailySlotID, 1);
    account.FireGemsSpent(5);
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{5, 5, 10, 0, 0})); // once, though it was named twice

    ChallengeDef* const next = set->GetNextMilestoneChallengeInSameTier(set->GetChallegeDefByID(1011));
    // The next one after 1011 is 1012, and there the tier ends: 1021 belongs to another. A daily
    // quest has no successor.
    EXPECT_EQ(next, set->GetChallegeDefByID(1012));
    EXPECT_EQ(set->GetNextMilestoneChallengeInSameTier(next), nullptr);
    EXPECT_EQ(set->GetNextMilestoneChallengeInSameTier(first), nullptr);

    // A catch-up goes on for hours before the server offers the next one.
    for (const std::int32_t gems : {43, 20})
        account.FireGemsSpent(gems);
    // The first 43 gems bring 1011 to 53, of which 50 stay and 3 go on to 1012. The next 20 make
    // that 23, although it hasn't been offered yet. The daily 3002 just stops at its goal, and its
    // surplus is lost.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{5, 50, 50, 23, 0}));
    set->UpdateAvailableMilestonelChallenges(std::initializer_list<std::int32_t>{1012});
    account.FireGemsSpent(20);
    // Being offered must neither reset 1012 nor make it count twice: 23 + 20 = 43.
    EXPECT_EQ(Values(*set), (std::vector<std::int32_t>{5, 50, 50, 43, 0}));

    // The next day has a new counter for the same quest.
    definition->ReadData(
        *Json::Parse(R"({"id": 7, "start_seconds": -10, "end_seconds": 9000, "details": {"season_id": 3,
        "challenges": [{"challenge_id": 3002, "user_stat": "b2", "ref_stat": "GemsSpent", "goal": 50, "daily": true}]}})"));
    set->ReadData(*Json::Parse(R"({"user_data": {"random_challenges": [3002]}})"));
    EXPECT_EQ(Values(*set), std::vector<std::int32_t>{0});
    account.FireGemsSpent(5);
    // Just the new counter listens. With the old connection still in place the 5 gems would count
    // twice.
    EXPECT_EQ(Values(*set), std::vector<std::int32_t>{5});
}
