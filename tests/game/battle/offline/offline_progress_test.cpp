/*
 * Sends parties away for a number of seconds and checks how far the catch-up gets, what it pays,
 * what it counts and why it stops. Definitions come first, then Begin, then BeginCatchUp; after
 * that a test either lets the battle run or puts questions straight to the handler with
 * ValidateAreaChange and Stop. The handler adds up simulated time from call to call, so the order
 * of such calls is part of the test. Gold, kills and completed areas are read back from the
 * campaign, the party's statistics and the user's challenges, which must agree with each other.
 */
#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_old.h"
#include "game/battle/offline/offline_progress_rules.h"
#include "game/battle/offline/offline_results.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/progress/challenge_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Derives from base::Object so that its method can be bound to a party event, where it throws in
// the middle of a catch-up.
struct BrokenAbility : base::Object {
    void Count() { throw std::runtime_error("an ability fails"); }
};

constexpr std::string_view repeatableWithCore
    = R"({"tikkor_core_defines": [{"core_id": 2}], "adventure_defines": [{"id": 9001, "repeatable": 1}]})";

// ReadData has to come first, since it creates the instance 1 that is looked up and dereferenced
// next. Reset is both preferred and listed as active. Callers define core 2 beforehand with
// repeatableWithCore.
void AssignCoreThatResets() // behind area 15
{
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    cores.ReadData(*Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1, "area_goal": 15}}})"));
    TikkorCoreData& core = *cores.GetTikkorCoreDataByInstance(1);
    core.TogglePreferences[TikkorAutoTask::Reset] = true;
    core.ActiveAutoTasks.push_back(TikkorAutoTask::Reset);
}

// The three challenges split what a catch-up reports: 1 counts every kill, 2 only kills tagged as
// boss, 3 completed areas. A boss counted wrongly thus shows in 2 even when the total in 1 looks
// plausible.
struct AwayWithQuests : BattleParty {
    void SetUp() override
    {
        Define(R"({"challenge_set_defines": [{"id": 7, "start_seconds": -10, "end_seconds": 9000, "details": {
            "weeks": [{"week_id": 1, "start_seconds": -10, "end_seconds": 9000}], "challenges": [
                {"challenge_id": 1, "week_id": 1, "goal": 9000, "user_stat": "a", "ref_stat": "MonstersKilled"},
                {"challenge_id": 2, "week_id": 1, "goal": 9000, "user_stat": "b", "ref_stat": "MonstersKilled,tag,boss"},
                {"challenge_id": 3, "week_id": 1, "goal": 9000, "user_stat": "c", "ref_stat": "AreasCompleted"}]}}]})");
    }
    // Called between Begin and BeginCatchUp, so that the challenges exist before the first area is
    // counted. The set still belongs to the user's handler; the tests keep the reference and read
    // the values at the end.
    static const ChallengeSet& ReadQuests()
    {
        UserChallengeHandler& quests = UserData::Instance().ChallengeHandler();
        quests.ReadData(*Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 7}]})"));
        return *quests.GetChallengeSetByID(7);
    }
};

}

TEST_F(BattleParty, CatchUpRulesAreRead)
{
    Define(R"({"game_rule_defines": [
        {"id": 51, "rule_name": "offline_progress", "rule": {"use": true, "seconds_per_area": 30, "allow_skip_after": 3,
            "pc_skip_mode": "button"}},
        {"id": 52, "rule_name": "offline_boss_multiskip", "rule": {"enabled": true, "default": 2,
            "skips_by_time": {"7200": 6, "3600": 4, "0": 9, "100": 2}}}]})");
    LoadDefinitions();
    OfflineProgressRules rules;
    rules.Read();
    // The 30 is taken over as written, the missing milliseconds stay at 5000, and an
    // allow_skip_after of 3 ends up as 10.
    EXPECT_TRUE(rules.SecondsPerArea == 30 && rules.MillisecondsPerArea == 5000 && rules.AllowSkipAfterSeconds == 10);
    EXPECT_TRUE(rules.SkipMode == PCSkipMode::Button && rules.BossMultiskipRampupEnabled);
    // The highest threshold that the time exceeds decides, whatever the order of the keys. 3600
    // does not exceed itself and falls to the step at 100, which gives 2; 3601 gives 4, and 90000
    // is past 7200 and gives 6.
    EXPECT_TRUE(rules.BossSkipsFor(3600) == 2 && rules.BossSkipsFor(3601) == 4 && rules.BossSkipsFor(90000) == 6);
}

// Monsters are strong enough that no area is skipped for being too easy.
TEST_F(BattleParty, CatchingUpSkipsBossAreas)
{
    Json area = Definition("adventure_area_defines"_sym, 6001);
    // Copies area 1 under new numbers, so that every area from 6 to 50 exists and differs only in
    // its ids.
    for (std::int32_t number = 6; number <= 50; ++number) {
        area.Set("id"_sym, 6000 + number);
        area.Set("area_id"_sym, number);
        Define(base::Concat(R"({"adventure_area_defines": [)", area.Write(), "]}"));
    }
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e9}], "game_rule_defines": [
        {"id": 52, "rule_name": "offline_boss_multiskip", "rule": {"enabled": true, "rampup_enabled": false}}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}, .area = 25});
    BeginCatchUp(100'000);
    OfflineProgressHandlerV2& handler = *Party().OfflineHandler();
    OfflineAreaChangeResult change = handler.ValidateAreaChange(25, 26);
    EXPECT_EQ(change.NewArea, 40); // after three bosses
    EXPECT_EQ(change.NewHighestAreaComplete, 25);
    const std::int32_t paid = handler.OfflineTimeSimulated();
    change = handler.ValidateAreaChange(40, 41);
    // Areas that were jumped over are charged only when the party gets past the one it landed on.
    // The first call charged area 25 alone; this one adds 26 to 40, which is 15 more, so 16 in
    // all.
    EXPECT_EQ(handler.OfflineTimeSimulated(), 16 * paid);
    EXPECT_EQ(change.NewArea, 50); // adventures go round after fifty areas
    // Area 40 was beaten, so the next boss after it is 45. A second failure, from there back to
    // 40, ends the catch-up.
    EXPECT_EQ(handler.ValidateAreaChange(55, 54).NewArea, 45); // failed: the first boss after the last safe place
    EXPECT_EQ(handler.ValidateAreaChange(45, 40).StopReason, StopReason::WentBackwards);
}

TEST_F(BattleParty, SkippedAreasPayForTheTimeThatTheyTook)
{
    UseDemoContent();
    Begin(TenHeroes(500, 20));
    BeginCatchUp(28'800);
    OfflineProgressHandlerV2& handler = *Party().OfflineHandler();
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    // The second variable is initialized after the first, so it holds the time including the first
    // call. The difference taken later covers the second call alone, which charges for the areas
    // jumped over.
    const std::int32_t ahead = handler.ValidateAreaChange(20, 21).NewArea, before = handler.OfflineTimeSimulated();
    const OfflineAreaChangeResult change = handler.ValidateAreaChange(ahead, ahead + 1);
    // Read after the change was validated and before it is completed, so the difference holds just
    // what CompletedOfflineAreaChange pays.
    const Quad gold = campaign.Gold();
    handler.CompletedOfflineAreaChange(change, ahead, change.NewArea);
    const Ref<AreaLevel> last = campaign.CurrentObjective()->GetAreaByLevel(campaign, change.NewHighestAreaComplete);
    const std::int32_t seconds = handler.OfflineTimeSimulated() - before;
    EXPECT_GT(seconds, 60);
    // The lower bound is the idle rate of the highest completed area, held for all the seconds
    // that were charged.
    EXPECT_GE(campaign.Gold() - gold, campaign.CalculateIdleGoldRateModified(false, last) * seconds);
}

// The rate of time away is an estimate, but it must stay near the share that the rules name, also in the first areas:
// monsters have less than 1 gold there before the area's factor.
TEST(OfflineProgress, PaysAShareOfWhatThePartyEarnsInPlay)
{
    for (const BattleRunner::Start& start : {
             BattleRunner::Start{.heroes = {{.id = 1001}}, .area = 3},
             BattleRunner::Start{.heroes = {{.id = 1001, .level = 10}}, .area = 5},
             BattleRunner::Start{
                 .heroes = {{.id = 1001, .level = 60}, {.id = 1002, .level = 60}, {.id = 1003, .level = 60}},
                 .area = 20},
         }) {
        {
            // The inner scope ends the battle before the singletons are dropped and the objects
            // swept below, so the next party starts from fresh ones and nothing is torn down under
            // a living battle.
            BattleRunner battle;
            battle.UseDemoContent();
            GameSettings::Instance().BetterOfflineGold = true;
            battle.Begin(start);
            // A reference, so it goes on growing while the battle runs; inPlay below is a copy
            // that keeps the value from the end of play.
            const Quad& gained = battle.Party().StatHandler().GoldGained;
            constexpr std::int32_t secondsInPlay = 1200, secondsAway = 28'800;
            battle.Run(secondsInPlay, 0.2);
            const Quad inPlay = gained;
            battle.BeginCatchUp(secondsAway);
            while (battle.Party().IsHeadless())
                battle.Run(2, 0.2);
            // Gold per second away divided by gold per second in play. With 2400 gold from 1200
            // seconds of play and 28,800 gold from 28,800 seconds away, that is 1 / 2 = 0.5.
            const auto share = double((gained - inPlay) / secondsAway / (inPlay / secondsInPlay));
            const double meant = battle.Party().GetActiveCampaignData().CurrentRules()->IdleGoldRateModifierV2;
            // The band is wide because the rate is estimated: if the rules name 0.5, a share
            // between 0.4 and 1.25 passes.
            EXPECT_TRUE(share > meant * 0.8 && share < meant * 2.5) << "from area " << start.area << ": " << share;
        }
        base::AnySingleton::DropAll();
        base::Object::Sweep();
    }
}

TEST_F(BattleParty, CatchingUpEndsWhereItCannotGoOn)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e9}]})");
    Begin({.heroes = {{.id = 1001}}});
    // seconds, from and to go in; area, stop and status must come out. An empty stop means that
    // the catch-up goes on.
    struct Case {
        std::int32_t seconds, from, to, area;
        std::optional<StopReason> stop;
        AreaChangeStatus status;
    };
    for (const Case& c : {
             // 30 seconds do not pay for even the first change, so the party stays where it is.
             // Failing in area 1 leaves no earlier area to fall back to. 150 seconds only shorten
             // the jump, which ends at area 3 without a stop.
             Case{30, 1, 2, 1, StopReason::RanFullTime, AreaChangeStatus::NoOfflineTimeForInitialChange},
             Case{9000, 1, 1, 1, StopReason::WentBackwards, AreaChangeStatus::FailedToAreaOne},
             Case{9000, 1, 2002, 2001, StopReason::WentBackwards, AreaChangeStatus::Normal},
             Case{150, 1, 2, 3, std::nullopt, AreaChangeStatus::OfflineSkipAheadLimited},
         }) {
        // All cases share one battle, so the highest area is set back here and the progress
        // display is hidden at the end; otherwise a case would start from what the last one left.
        Party().GetActiveCampaignData().SetHighestAvailableAreaLevel(1);
        BeginCatchUp(c.seconds);
        const OfflineAreaChangeResult change = Party().OfflineHandler()->ValidateAreaChange(c.from, c.to);
        EXPECT_TRUE(change.NewArea == c.area && change.StopReason == c.stop && change.Status == c.status)
            << c.seconds << ": " << c.from << " to " << c.to << " gives " << change.NewArea;
        Party().OfflineHandler()->HideOfflineProgressUI();
    }
}

TEST_F(BattleParty, CatchesUp)
{
    Begin({.heroes = {{.id = 1001, .level = 500}, {.id = 1002}, {.id = 1003}}});
    BeginCatchUp(3600);
    const OfflineProgressHandlerV2& handler = *Party().OfflineHandler();
    const Quad gold = Party().GetActiveCampaignData().Gold();
    // The 3600 seconds away must be worked off within 600 seconds of running, and simulated time
    // must stop exactly at 3600, not run past it.
    Run(600, 0.2);
    EXPECT_EQ(handler.OfflineTimeSimulated(), 3600);
    EXPECT_GT(handler.HighestCompletedArea(), 20);
    EXPECT_GT(Party().GetActiveCampaignData().Gold(), gold);
}

// Else the player would wait for its end at every start.
TEST_F(BattleParty, ACatchUpEndsThoughAnAbilityFails)
{
    Begin({.heroes = {{.id = 1001, .level = 500}}});
    std::int32_t failed = 0;
    engine::EnterFrameManager::Instance().OnException = Bind(&Party(), [&failed] { ++failed; });
    const auto ability = base::New<BrokenAbility>();
    // The event gets a bare pointer, so the reference held in ability has to live until the
    // catch-up is over.
    Party().Events().OfflineAreaSeconds.Add(Bind<&BrokenAbility::Count>(ability.Get()));
    BeginCatchUp(3600);
    const Quad gold = Party().GetActiveCampaignData().Gold();
    // Stop must still succeed and pay although the bound method throws; the exceptions arrive at
    // the callback above, where they are counted.
    EXPECT_TRUE(Party().OfflineHandler()->Stop(StopReason::Skip));
    EXPECT_GT(failed, 0);
    EXPECT_GT(Party().GetActiveCampaignData().Gold(), gold);
}

TEST_F(BattleParty, ACatchUpWithoutHeroesTakesNoTime)
{
    Begin({});
    BeginCatchUp(3600);
    Run(2, 0.2);
    // With nobody to fight, the whole hour is booked within two seconds of running.
    EXPECT_EQ(Party().OfflineHandler()->OfflineTimeSimulated(), 3600);
}

TEST_F(BattleParty, ACatchUpThatEndsOnAnEarlierAreaKeepsTheHighest)
{
    Begin({.heroes = {{.id = 1001}}, .area = 2});
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    campaign.SetHighestAvailableAreaLevel(5);
    BeginCatchUp(3600);
    Party().OfflineHandler()->Stop(StopReason::Skip);
    EXPECT_EQ(campaign.CurrentAreaID(), 2);
    // Stopping in area 2 must neither pull the highest area down to 2 nor push it past 5.
    EXPECT_EQ(campaign.HighestAvailableAreaLevel(), 5);
}

TEST_F(BattleParty, ACatchUpThatEndsInADefeatPaysForTheTimeThatIsLeft)
{
    Begin({.heroes = {{.id = 1001, .level = 50}}});
    const base::Scoped measured(GameSettings::Instance().BetterOfflineGold, true);
    Hero& hero = GetHero(1001);
    // Both measurements stop for the same reason after only 0.4 seconds, so nearly all of the hour
    // is still unpaid when Stop is called. The defeat is then the only intended difference between
    // them.
    const auto gained = [&](bool defeated) {
        BeginCatchUp(3600);
        Run(0.4, 0.2);
        const Quad before = Party().GetActiveCampaignData().Gold();
        if (defeated) {
            hero.KillHero(false, nullptr);
            // Forced while the hero is dead, so the values are refreshed for a party with nobody
            // standing. The hero is restored only afterwards; the payment must not drop because of
            // that moment.
            Party().GetActiveCampaignData().ForceDisplayValuesUpdate();
            hero.RestoreHealth(true);
        }
        Party().OfflineHandler()->Stop(StopReason::WentBackwards);
        return double(Party().GetActiveCampaignData().Gold() - before);
    };
    const double usual = gained(false);
    // Shows that the gold does not come from the failsafe rate, or the comparison below would
    // prove little. At a failsafe rate of 2 the usual gain would have to exceed 3600 * 2 * 1.5 =
    // 10,800.
    EXPECT_GT(usual, 3600 * double(Party().GetActiveCampaignData().FailsafeGoldRate()) * 1.5);
    EXPECT_NEAR(gained(true), usual, usual / 100);
}

TEST_F(AwayWithQuests, CountsNoBossThatDefeatedTheParty)
{
    Begin({.heroes = {{.id = 1001}}, .area = 5});
    const ChallengeSet& set = ReadQuests();
    const UserInstanceStatHandler& stats = Party().StatHandler();
    BeginCatchUp(3600);
    // The step back from boss area 5 to 4 ends the catch-up: the party stays at 5, the time that
    // is left still brings ordinary kills, and no boss may be among them.
    Party().Controller()->SetActiveAreaByID(4, false);
    EXPECT_EQ(Party().GetActiveCampaignData().CurrentAreaID(), 5);
    EXPECT_GT(stats.ThisResetMonsterKills, 1000);
    EXPECT_EQ(stats.ThisResetBossKills, 0);
    EXPECT_GT(set.ChallengesByID.Get(1)->UserStatValue(), 1000);
    EXPECT_EQ(set.ChallengesByID.Get(2)->UserStatValue(), 0);
}

// Also those that it plays.
TEST_F(AwayWithQuests, CountsEachAreaAndEachBossOnce)
{
    Begin({.heroes = {{.id = 1001, .level = 500}, {.id = 1002}, {.id = 1003}}});
    const ChallengeSet& set = ReadQuests();
    BeginCatchUp(3600);
    while (Party().IsHeadless())
        Run(0.2, 0.2);
    // The highest available area is the one still to be beaten, so one less have been completed.
    // Every fifth is a boss area and the division rounds down: 23 areas would mean 4 bosses.
    const std::int32_t areas = Party().GetActiveCampaignData().HighestAvailableAreaLevel() - 1;
    EXPECT_GT(areas, 20);
    EXPECT_EQ(Party().StatHandler().ThisResetBossKills, areas / 5);
    EXPECT_EQ(StacksDataBinderHandler::GetAccountStat(Party(), "BossKills"_sym), areas / 5);
    EXPECT_EQ(set.ChallengesByID.Get(2)->UserStatValue(), areas / 5);
    EXPECT_EQ(set.ChallengesByID.Get(3)->UserStatValue(), areas);
}

// He is fought again in play, and counts there.
TEST_F(AwayWithQuests, LeavesTheBossWhoFallsWhenTheTimeIsUp)
{
    Begin({.heroes = {{.id = 1001, .level = 500}, {.id = 1002}, {.id = 1003}}});
    const ChallengeSet& set = ReadQuests();
    BeginCatchUp(300);
    while (Party().IsHeadless())
        Run(0.2, 0.2);
    // Four areas count, and area 5 remains the highest available because its boss still has to be
    // beaten.
    EXPECT_EQ(set.ChallengesByID.Get(3)->UserStatValue(), 4);
    EXPECT_EQ(Party().GetActiveCampaignData().HighestAvailableAreaLevel(), 5);
}

// Only the first is played.
TEST_F(AwayWithQuests, CountsAllRunsOfACoreAlike)
{
    Define(std::string(repeatableWithCore));
    Begin({.heroes = {{.id = 1001, .level = 500}}});
    const ChallengeSet& set = ReadQuests();
    AssignCoreThatResets();
    Party().FirstLoadOnAdventure = true;
    BeginCatchUp(7200);
    while (Party().IsHeadless())
        Run(0.2, 0.2);
    const auto runs = Party().OfflineHandler()->GetOfflineDetails()["did_resets"_sym].To<std::int32_t>(0);
    EXPECT_GT(runs, 3);
    // A run covers 15 areas with bosses in 5, 10 and 15 and 25 kills in each area. Four runs would
    // give 12 bosses, 4 * 375 = 1500 kills and 60 areas, whether played or only calculated.
    EXPECT_EQ(StacksDataBinderHandler::GetAccountStat(Party(), "BossKills"_sym), 3 * runs);
    EXPECT_EQ(StacksDataBinderHandler::GetAccountStat(Party(), "MonsterKills"_sym), 15 * 25 * runs);
    EXPECT_EQ(set.ChallengesByID.Get(2)->UserStatValue(), 3 * runs);
    EXPECT_EQ(set.ChallengesByID.Get(3)->UserStatValue(), 15 * runs);
}

// Else a strong party, which skips more areas at once, would restart less often than a weak one.
TEST_F(BattleParty, AreasSkippedBehindACoresTargetTakeNoTime)
{
    Define(std::string(repeatableWithCore));
    Begin({.heroes = {{.id = 1001}}});
    AssignCoreThatResets();
    BeginCatchUp(7200);
    OfflineProgressHandlerV2& handler = *Party().OfflineHandler();
    handler.ValidateAreaChange(1, 2);
    // The first change charges one area, which gives the unit for the comparison below.
    const std::int32_t areaTime = handler.OfflineTimeSimulated();
    const OfflineAreaChangeResult change = handler.ValidateAreaChange(25, 26);
    EXPECT_EQ(change.StopReason, StopReason::Reset);
    EXPECT_EQ(change.NewHighestAreaComplete, 15);
    // The party claims area 25, but the core's goal is 15. Added to the area already charged are 2
    // to 15, so 15 in all; 16 to 25 cost nothing and are not counted as complete.
    EXPECT_EQ(handler.OfflineTimeSimulated(), 15 * areaTime);
}

TEST_F(BattleParty, ARestartDoesNotCountAreasThatWereSkippedBehindTheTarget)
{
    Begin({.heroes = {{.id = 1001}}, .area = 2});
    BeginCatchUp(3600);
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    campaign.SetHighestAvailableAreaLevel(21);
    campaign.SetCurrentAreaID(16);
    Party().OfflineHandler()->Stop(StopReason::Reset);
    // The highest area falls from 21 to the 16 where the party stands, so the areas jumped over
    // from there on are not credited to the finished run.
    EXPECT_EQ(campaign.HighestAvailableAreaLevel(), 16);
}

TEST_F(BattleParty, TheOlderCatchUpGoesFromBossToBoss)
{
    // Set before Begin, because the handler is fetched right after it and the cast to a reference
    // throws if the party has the other kind.
    const base::Scoped chosen(OfflineProgressHandlerOLD::IsChosen, true);
    Begin({.heroes = {{.id = 1001, .level = 500}, {.id = 1002}, {.id = 1003}}});
    const auto& handler = dynamic_cast<OfflineProgressHandlerOLD&>(*Party().OfflineHandler());
    const OfflineProgressionDetails& details = handler.Details();
    BeginCatchUp(1200);
    Run(600, 0.2);
    // An assertion that ends the test, because the next line reads the first two notes. They show
    // a jump of four from area 1 to the boss in 5, then one of five to the boss in 10.
    ASSERT_GT(details.DebugNotes.size(), 1u);
    EXPECT_EQ(details.DebugNotes[0] + ", " + details.DebugNotes[1], "goto 1+4=5, goto 5+5=10");
    EXPECT_EQ(details.OfflineSeconds, 1200);
    EXPECT_EQ(details.AreasCompleted, handler.HighestCompletedArea());
    EXPECT_GT(details.GoldEarnedOffline, Quad(0));
}

TEST(OfflineProgressionDetails, TellTheLastRunApart)
{
    OfflineProgressionDetails details;
    details.OfflineSeconds = 1200;
    details.AreasCompleted = 10;
    details.GoldEarnedOffline = 500;
    details.Continue(700, 11, 600);
    details.AreasCompleted += 4;
    details.GoldEarnedOffline += 50;
    const Json save = details.GetDataForSave(), last = save["incremental"_sym];
    const auto read = [](const Json& record) {
        return base::Concat(record["offline_time"_sym].Write(), " ", record["start_area"_sym].Write(), " ",
            record["areas_completed"_sym].Write(), " ", record["gold_earned_offline"_sym].Write());
    };
    // The whole record adds both stretches: 1200 + 600 seconds, 10 + 4 areas, 500 + 50 gold. The
    // incremental one holds only what came after Continue, starting at area 11. Gold is saved as a
    // string, hence the quotes.
    EXPECT_EQ(read(save), R"(1800 1 14 "550")");
    EXPECT_EQ(read(last), R"(600 11 4 "50")");
}

TEST_F(BattleParty, AbilitiesCountAreasThatWereCaughtUp)
{
    Define(R"({"hero_defines": [{"id": 47, "name": "Torvika", "english_name": "Torvika", "seat_id": 6, "base_cost": 10,
        "base_damage": 10, "base_health": 100, "graphic_id": 20001, "portrait_graphic_id": 20001, "base_attack_id": 3001,
        "ultimate_attack_id": 3002, "is_available": true, "cost_curves": {"1": 1}, "health_curves": {"1": 1}}]})");
    Begin({.heroes = {{.id = 47, .level = 500}, {.id = 1001, .level = 500}}});
    const Ref<Effect> dash
        = Apply(GetHero(47), *Json::Parse(R"({"effect_string": "time_scale_when_not_attacked,50", "delay": 0})"));
    BeginCatchUp(3600);
    Run(600, 0.2);
    // The count has to be saved from the battle before the user's statistic can show it. It may
    // exceed the areas caught up, since the party can play on within the 600 seconds.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_GE(UserData::Instance().StatHandler().GetStatValue("TorvikaDashAreas"_sym),
        Quad(Party().OfflineHandler()->HighestCompletedArea()));
    dash->UnApplyDestroy();
}

TEST_F(BattleParty, AreasThatWereCaughtUpTriggerOnce)
{
    Begin({.heroes = {{.id = 1001, .level = 500}}});
    const Ref<Effect> lamps = Apply(GetHero(1001),
        *Json::Parse(
            R"({"effect_string": "hero_dps_multiplier_mult,3", "stacks_on_trigger": "area_complete", "max_stacks": 9000})"));
    BeginCatchUp(3600);
    // This skip is asked for while the catch-up is under way, so the two could both report the
    // same areas. The stacks must still equal the completed areas; the limit of 9000 is too high
    // to hide a double count.
    Party().Controller()->GetAreaSkipHandler().DoImmediateSkip(
        AreaSkipSourceFlag::Quinnavel_PlateausOfPellowbrim, 11, Bind(&Party(), [] { }));
    Run(600, 0.2);
    const std::int32_t areas = Party().GetActiveCampaignData().CurrentAreaID() - 1;
    EXPECT_GT(areas, 20);
    EXPECT_EQ(lamps->BaseEffectKey().GetStackCount(), areas);
    lamps->UnApplyDestroy();
}

// The battle is shown with the server's answer.
TEST_F(BattleParty, AsksForTheSceneryOfItsLastArea)
{
    Begin({.heroes = {{.id = 1001}}, .blind = true});
    const BackgroundDef& scenery = *Party().Controller()->GetArea().GetParalaxBackground().GetBackgroundDef();
    engine::GraphicDef& ground = *engine::GraphicFactory::Instance().GetGraphicDefByID(scenery.NearGraphicID);
    // Cleared so that the status tells whether anybody asked: None afterwards would mean that the
    // graphic was never requested, Failed that it was.
    ground.LoadStatus = engine::GraphicDef::LoadState::None;
    ground.Type = engine::GraphicDef::ExportType::None; // fails at once when it is asked for
    Party().FinishOfflineProgress(StopReason::RanFullTime);
    EXPECT_EQ(ground.LoadStatus, engine::GraphicDef::LoadState::Failed);
}

TEST(OfflineResults, HaveDefaults)
{
    const auto results = New<OfflineResults>(
        *Json::Parse(R"({"gold": "1e30", "offline_time": 90000, "event_tokens": {"5": 40}, "boss_loot": [{}]})"));
    EXPECT_TRUE(results->Gold == Quad(1e30) && results->OfflineTime == 90000 && results->EventTokens.Get(5) == 40);
    // Neither the start area nor the stop reason is in the JSON, so these are defaults. The empty
    // object in boss_loot still counts as an entry.
    EXPECT_TRUE(results->StartArea == 1 && results->LastStopReason.empty() && results->BossLoot.size() == 1);
}
