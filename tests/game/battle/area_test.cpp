/*
 * Follows an area through its life: its waves, quest, weather and scenes, the walk to the next
 * level and the chest of a boss. Tests define what they need, begin a party at a level, and then
 * let time pass with Run. A watched party walks and sees scenes, while an unwatched one changes
 * levels at once. The boss chest tests add a scripted server, whose answers are read when Play is
 * used and stay unread with Run.
 */
#include "game/battle/area.h"

#include "base/log.h"
#include "engine/app/frame.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/hud/monster_health_bar.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Nobody fights: what comes stays until a test removes it.
class AreaTest : public BattleParty
{
protected:
    void BeginAt(std::int32_t level, bool watched = false) { BeginWith({.area = level, .watched = watched}); }
    void BeginWith(const Start& start)
    {
        Logs = false;
        Begin(start);
        // Lets the first wave come, so that tests can take the front monster right away.
        Run(0.1);
    }
    OstvarsGameController& Controller() const { return *Party().Controller(); }
    Area& GetArea() const { return Controller().GetArea(); }
    ActiveCampaignEventDispatcher& Events() const { return Party().Events(); }
};

// Keeps monsters as others do: by their lives.
class Witness : public base::Object
{
public:
    // Becomes empty when the pool takes the monster back, even though the object itself lives on.
    Weak<Monster> known;
    int recognized = 0;

    // Counts the kill if the monster is still in the life that the test remembers. Were it given
    // back to the pool before the event, the comparison would fail.
    void Killed(ActiveCampaignData&, Monster& monster) { recognized += known == Weak<Monster>(&monster); }
    // Stands for a broken listener: the area has to finish its work in spite of it.
    void Fail() const { throw std::runtime_error("a listener fails"); }
};

}

TEST_F(AreaTest, StaysEmptyWhileItBeginsInAPause)
{
    // This generator makes a monster every second and goes on when the background stops, so the
    // pause alone can hold it back.
    Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"monster_generators":
        {"nest": {"type": "constant", "base_time": 1, "monster_id": 2001, "stop_on_bg_stop": false, "spawners": ["area"]}}}}]})");
    BeginAt(1);
    Controller().Pause();
    // Beginning during the pause must neither start the generator nor save up monsters for later.
    GetArea().Activate();
    Run(5);
    EXPECT_EQ(GetArea().ActiveMonsters().size(), 0u);
    Controller().Resume();
    Run(5);
    EXPECT_GT(GetArea().ActiveMonsters().size(), 2u);
}

TEST_F(AreaTest, GetsNoWavesWhereItsGeneratorsAreNone)
{
    // An empty object is a statement of its own: without the key the area would get its usual
    // waves.
    Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"monster_generators": {}}}]})");
    BeginAt(1);
    Run(10);
    EXPECT_EQ(GetArea().ActiveMonsters().size(), 0u);
}

TEST_F(AreaTest, BeginsForNewPlayers)
{
    BeginWith({.watched = true, .account = R"({"stats": {"resets": 0}})"});
    EXPECT_GT(GetArea().ActiveMonsters().size(), 0u);
}

TEST_F(AreaTest, IsLeftAtTheStartIfItWasDone)
{
    // Level 2 lies below the highest one reached, so the party goes on to 3 at once.
    BeginWith({.area = 2, .party = R"({"highest_area": 3})"});
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 3);
}

TEST_F(AreaTest, KeepsAPartyThatWasToldToStay)
{
    // The same start as in the test above, but with auto_progress off the party stays on 2.
    BeginWith({.area = 2,
        .account = R"({"options": {"auto_progress": 0, "cinematic_speed": 6}})",
        .party = R"({"highest_area": 3})"});
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 2);
}

// The player hasn't asked for the reset, so he can play on while the line is dead.
TEST_F(AreaTest, EndsWhereTheAutomationCoreResetsTheParty)
{
    std::string calls;
    bool away = true;
    // The one flag decides all answers, so the test can cut the line and mend it.
    const tests::ServerAnswers server([&](std::string_view call) {
        calls += std::string(call) + " ";
        return away ? R"({"success": false, "failure_reason": "no"})" : R"({"success": true})";
    });
    // Passes time and then keeps running until the server's answers have arrived.
    const auto goOn = [&](double seconds) {
        Run(seconds);
        server.Await([this] { Run(0.1); });
    };
    Define(R"({"tikkor_core_defines": [{"core_id": 2}], "adventure_defines": [{"id": 9001, "repeatable": 1}]})");
    BeginWith({.heroes = {{.id = 1001, .level = 500}}, .area = 16, .watched = true, .blind = true});
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    // The goal is the very area in which the party begins, so finishing its quest is enough to ask
    // for the reset.
    cores.ReadData(*Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "instance_id": 1, "area_goal": 16}}})"));
    TikkorCoreData& core = *cores.GetTikkorCoreDataByInstance(1);
    // The task has to be both switched on and in the list of active ones.
    core.TogglePreferences[TikkorAutoTask::Reset] = true;
    core.ActiveAutoTasks.push_back(TikkorAutoTask::Reset);

    // The reset saves first. That save fails, so the party is neither resetting nor moved, and can
    // go on playing.
    GetArea().GetAreaLevel()->ForceCompleteQuest();
    goOn(0);
    EXPECT_THAT(calls, testing::HasSubstr("saveuserdetails"));
    EXPECT_FALSE(Party().ResetHandler().Resetting());
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 16);
    // With the goal at 17 level 16 is no longer the end, and the party walks on.
    core.SetTargetArea(17);
    goOn(40);
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 17);

    // Keeps the party from walking past the goal while the save fails a second time.
    Controller().CurrentRules()->MaxAreaAllowed = 17;
    GetArea().GetAreaLevel()->ForceCompleteQuest();
    goOn(0);
    away = false;
    // Nobody asks again: the next attempt comes by itself within 31 seconds, and this time the
    // reset follows the save.
    goOn(31);
    EXPECT_THAT(calls, testing::HasSubstr("softreset"));
    base::Log::TakeWarnings({"saveuserdetails failed", "Loading Failed: /thing"}); // the notice has a picture
}

TEST_F(AreaTest, TellsDeathsOfMonstersThatListenersStillKnow)
{
    BeginAt(1);
    const auto witness = base::New<Witness>();
    Events().MonsterKilled.Add(Bind<&Witness::Killed>(witness.Get()));
    witness->known = GetArea().ActiveMonsters().front();
    // Killed for good at once, without a death animation that would put off the events.
    witness->known->KillMonster({.ForceKillNow = true});
    EXPECT_EQ(witness->recognized, 1);
    EXPECT_FALSE(witness->known) << "the pool has it again";
}

// One kill may count for more than the quest still needs.
TEST_F(AreaTest, BeginsItsQuestAnewForAnUnwatchedParty)
{
    BeginWith({.heroes = {{.id = 1001}}});
    // The kill of a beast counts seven times, which is more than level 1 needs. The surplus must
    // not go into the next quest, so level 2 starts with all of its 5 still to do.
    Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "multiply_tagged_monster_quest_rewards",
"targets": ["active_campaign"], "tag": "beast", "mult": 7})"));
    GetArea().ActiveMonsters().front()->KillMonster({.ForceKillNow = true});
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 2);
    EXPECT_EQ(GetArea().GetAreaLevel()->QuestRemaining(), 5);
}

TEST_F(AreaTest, LeavesBehindWhoJustCame)
{
    BeginAt(1);
    {
        // While this object lives the list counts as being walked through. The newcomer arrives
        // and the area is cleared in that time, so the result is checked after the scope, when
        // nothing can be put off any longer.
        const ActiveMonstersLoop loop(GetArea());
        GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001), nullptr, {900, 500}, true);
        GetArea().Deactivate();
        GetArea().Clear(false);
    }
    EXPECT_TRUE(GetArea().ActiveMonsters().empty());
}

TEST_F(AreaTest, LeavesBehindWhoWouldRiseAgain)
{
    BeginAt(1);
    // Two separate ways to rise again. Leaving the area kills both monsters, and neither death may
    // bring them back.
    const auto comeAgain = {R"({"kill_when_area_changes": true, "respawn_count": 1})",
        R"({"kill_when_area_changes": true, "undead_respawn_time": 1})"};
    for (const char* const properties : comeAgain)
        GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001, *Json::Parse(properties), false),
            nullptr, {900, 500}, true);
    GetArea().Deactivate();
    GetArea().Clear(false);
    EXPECT_TRUE(GetArea().ActiveMonsters().empty());
}

TEST_F(AreaTest, MakesItsMonstersStronger)
{
    // The area's effects reach monsters in two ways: 100 percent more health turns 100 into 200,
    // and the second effect hands every monster an effect of its own.
    Define(R"({"effect_key_defines": [
        {"effect_key_id": 50, "key": "monster_health_increase", "param_names": "amount", "owner": "area_default"},
        {"effect_key_id": 51, "key": "monster_speed_reduce", "param_names": "amount", "owner": "auto"},
        {"effect_key_id": 52, "key": "additional_monster_effects", "param_names": "", "owner": "area_default"}],
        "adventure_area_defines": [{"id": 6001, "properties": {"area_effects": [
            {"effect_string": "monster_health_increase,100"},
            {"effect_string": "additional_monster_effects", "effects": [{"effect_string": "monster_speed_reduce,50"}]}
        ]}}]})");
    BeginAt(1);
    const auto describe = [this] {
        Monster& monster = *GetArea().ActiveMonsters().front();
        // Parents are left out, so the answer is about the monster's own keys and not about those
        // of the area.
        return std::pair(monster.MaxHealth(),
            monster.EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents));
    };
    EXPECT_EQ(describe(), std::pair(Quad(200), true));
    // The effects belong to the area and must be gone in the next one.
    Controller().SetActiveAreaByID(2, true);
    EXPECT_EQ(describe(), std::pair(Quad(100), false));
}

TEST_F(AreaTest, LetsNobodyPastWhenTheWindowChanges)
{
    // So much health that the hero can't kill them before the window changes.
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1000}]})");
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 50}}});
    const auto approaches = [](Monster* monster) { return monster->CurrentAttackTargets().NumTargets() > 0; };
    // Waits up to ten seconds for a monster that has chosen its target, because its path was made
    // for the old width.
    for (int i = 0; i < 100 && std::ranges::none_of(GetArea().ActiveMonsters(), approaches); ++i)
        Run(0.1);
    // Set before Resize, so that code which reads the setting while resizing finds the new width.
    engine::EngineSettings::Instance().ScreenWidth = 1280;
    Party().Screen()->Resize(1280, 1080);
    Run(5);
    const float party = GetHero(1001).Slot()->SlotBasePosition().x;
    EXPECT_GT(GetArea().ActiveMonsters().size(), 1u);
    for (const Monster* monster : GetArea().ActiveMonsters())
        EXPECT_GT(monster->X(), party);
}

TEST_F(AreaTest, ChoosesTargets)
{
    BeginAt(1);
    // Without the flag the empty area would send its next wave, and that would mix with the three
    // monsters placed below.
    GetArea().DeactivateMonster(*GetArea().ActiveMonsters().front(), {.CheckNewSpawns = false});
    for (const float x : {300, 200, 250})
        GetArea()
            .ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001), nullptr, {x, 500}, true)
            ->DoneTransitioning();
    // Gives the X of the monsters found, in the order in which they are returned.
    const auto places = [this](AttackTarget target, std::int32_t count) {
        std::vector<float> found;
        for (const Monster* monster : GetArea().GetMonstersForTarget(target, MonsterDamageCategory::DPS, 0, count))
            found.push_back(monster->X());
        return found;
    };
    // The party stands to the left, so the smallest X is the front.
    EXPECT_THAT(places(AttackTarget::FRONT, 2), testing::ElementsAre(200, 250));
    EXPECT_THAT(places(AttackTarget::BACK, 2), testing::ElementsAre(300, 250));
    // ALL pays no heed to the count of 1 and keeps the order of arrival.
    EXPECT_THAT(places(AttackTarget::ALL, 1), testing::ElementsAre(300, 200, 250));
    EXPECT_THAT(places(AttackTarget::GROUND, 3), testing::IsEmpty());
    // The third monster, at 250, is now the one with less health than the others.
    GetArea().ActiveMonsters()[2]->DamageMonster(10, MonsterDamageCategory::DPS, nullptr, {});
    EXPECT_THAT(places(AttackTarget::DAMAGED_RANDOM, 1), testing::ElementsAre(250));
    EXPECT_THAT(places(AttackTarget::LEAST_HEALTH, 1), testing::ElementsAre(250));
    // The two unhurt ones are equal and keep their order; 250 comes last.
    EXPECT_THAT(places(AttackTarget::HIGHEST_HEALTH, 3), testing::ElementsAre(300, 200, 250));
}

// Temporary weather lies on top of the area's, and so does what the rules make of it.
TEST_F(AreaTest, HasItsWeatherBack)
{
    // Lets rain pay, so the test sees whether the rules follow the weather and not just its type.
    Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [{"type": "weather_effects", "weather_effects":
        {"rain": [{"effect_string": "gold_multiplier_mult,10"}]}}]}]})");
    BeginAt(1);
    const auto rainPays = [this] {
        return Party().GetActiveCampaignData().EffectKeys().HasEffect(
            "gold_multiplier_mult"_sym, ParentMode::DontIncludeParents);
    };
    // The key is what removes this weather again later, whatever lies on top of it by then.
    const base::Ref<WeatherKey> rain = Controller().SetWeather(WeatherType::Rain, {}, WeatherChangeSource::HeroUlt);
    EXPECT_TRUE(rainPays());
    const base::Ref<WeatherKey> snow = Controller().SetWeather(WeatherType::Snow, {}, WeatherChangeSource::HeroUlt);
    const base::Ref<WeatherKey> fog = Controller().SetWeather(WeatherType::Fog, {}, WeatherChangeSource::HeroUlt);
    EXPECT_FALSE(rainPays());
    // Snow lies under the fog, so taking it away changes nothing that can be seen.
    Controller().RemoveWeatherByKey(*snow, WeatherChangeSource::HeroUlt);
    EXPECT_EQ(Controller().GetWeatherType(), WeatherType::Fog);
    // With the fog gone rain is on top again, and its effect has to return with it.
    Controller().RemoveWeatherByKey(*fog, WeatherChangeSource::HeroUlt);
    EXPECT_EQ(Controller().GetWeatherType(), WeatherType::Rain);
    EXPECT_TRUE(rainPays());
    Controller().RemoveWeatherByKey(*rain, WeatherChangeSource::HeroUlt);
    EXPECT_EQ(Controller().GetWeatherType(), WeatherType::None);
    EXPECT_FALSE(rainPays());
}

TEST_F(AreaTest, SurvivesListenersThatFail)
{
    BeginAt(1);
    const auto witness = base::New<Witness>();
    // Is called, and throws, while the monsters are being removed inside the loop.
    GetArea().OnMonsterOffscreen.Add(Bind<&Witness::Fail>(witness.Get()));
    {
        const ActiveMonstersLoop loop(GetArea());
        for (const base::Ref<Monster>& monster : GetArea().ActiveMonsters())
            GetArea().DeactivateMonster(*monster);
    }
    EXPECT_EQ(GetArea().ActiveMonsters().size(), 1u) << "the next wave has come";
    // The exception ends up as one warning, and the monster is gone all the same.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(AreaTest, WalksToTheNextLevel)
{
    BeginAt(1, true);
    GetArea().GetAreaLevel()->ForceCompleteQuest();
    // A watched party doesn't jump: the walk begins at once, and the level changes on the way.
    EXPECT_TRUE(Controller().Transitioning());
    Run(10);
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 2);
    EXPECT_FALSE(Controller().Transitioning());
    EXPECT_TRUE(GetArea().Active());
    EXPECT_FALSE(GetArea().ActiveMonsters().empty());
}

TEST_F(AreaTest, StandsStillInTheNextFightToo)
{
    BeginAt(2, true);
    // One monster attacks and holds the scrolling, and another stands close by without attacking.
    const auto fight = [this] {
        const auto come = [this](float x) -> Monster& {
            Monster& monster
                = *GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001), nullptr, {x, 500}, true);
            monster.DoneTransitioning();
            return monster;
        };
        Controller().GetFormation().Slots().front()->AddAttacker(come(300));
        come(310); // still near when the attacker has gone
    };
    fight();
    EXPECT_FALSE(GetArea().IsScrolling());
    Controller().SetActiveAreaByID(1, true);
    Run(10);
    // Leaving ends the first fight, so the background moves again. If something of that fight were
    // kept, the second one couldn't stop it.
    EXPECT_TRUE(GetArea().IsScrolling());
    fight();
    EXPECT_FALSE(GetArea().IsScrolling());
}

TEST_F(AreaTest, DoesntBeginWhenItIsLeftDuringItsIntroduction)
{
    // At this speed the introduction is played, and without auto progress the party won't walk off
    // by itself.
    BeginWith({.area = 3, .watched = true, .account = R"({"options": {"auto_progress": 0, "cinematic_speed": 3}})"});
    ASSERT_TRUE(GetArea().InCinematic());
    Controller().SetActiveAreaByID(1, true);
    // Checked on every step, since even a short start of the old area on the way out would be
    // wrong.
    while (Controller().Transitioning()) {
        EXPECT_FALSE(GetArea().Active());
        Run(0.1);
    }
    EXPECT_TRUE(GetArea().Active());
}

TEST_F(AreaTest, TellsNoQuestOnTheWayOutOfAScene)
{
    // Area 3 gets a scene with a line, so that there is something to break off.
    Define(R"({"cinematics_defines": [{"id": 5, "details":
        [{"type": "start", "sequence": [{"type": "npc", "name": "Ann", "text": "Wait for me!"}]}]}],
        "adventure_area_defines": [{"id": 6003, "cinematics_id": 5}]})");
    BeginWith({.area = 3, .watched = true, .account = R"({"options": {"auto_progress": 0, "cinematic_speed": 3}})"});
    const UIController& ui = *Party().Screen()->GetUIController();
    ASSERT_TRUE(ui.GetCinematicPopup().CinematicShowing());
    Controller().SetActiveAreaByID(1, true);
    // The band that tells the quest must stay shut all along the way, not just at its end.
    for (; Controller().Transitioning(); Run(0.1))
        EXPECT_FALSE(ui.QuestBandOpen());
    EXPECT_TRUE(GetArea().Active());
    EXPECT_FALSE(ui.GetCinematicPopup().CinematicShowing());
}

TEST_F(AreaTest, ShowsTheLinesOfItsFirstSceneTogether)
{
    Define(R"({"cinematics_defines": [{"id": 5, "details": [{"type": "start", "sequence":
        [{"type": "npc", "name": "Ann", "text": "Wait!"}, {"type": "npc", "name": "Bert", "text": "No."}]}]}],
        "adventure_area_defines": [{"id": 6001, "cinematics_id": 5}]})");
    BeginWith({.watched = true, .account = R"({"options": {"cinematic_speed": 3}})"});
    const CinematicPopup& scene = Party().Screen()->GetUIController()->GetCinematicPopup();
    ASSERT_TRUE(scene.CinematicShowing());
    // A new size in the middle of the scene lays its lines out again and must not lose any.
    Party().Screen()->Resize(1280, 720);
    Run(7);
    // The newest line comes first in the list.
    EXPECT_EQ(ShownTexts(scene), "[Bert][No.][Ann][Wait!]");
}

TEST_F(AreaTest, KeepsLinesWithoutRoomForTheNextPage)
{
    Define(R"({"cinematics_defines": [{"id": 5, "details": [{"type": "start", "sequence":
        [{"type": "npc", "name": "Ann", "text": "Wait!"}, {"type": "npc", "name": "Bert", "text": "No."}]}]}],
        "adventure_area_defines": [{"id": 6001, "cinematics_id": 5}]})");
    BeginWith({.watched = true, .account = R"({"options": {"cinematic_speed": 3}})"});
    CinematicPopup& scene = Party().Screen()->GetUIController()->GetCinematicPopup();
    scene.Layout(600, 400);
    // In half the height there is no room for both lines, so the second one gets a page of its
    // own.
    scene.Layout(600, 200);
    Run(7);
    EXPECT_EQ(ShownTexts(scene), "[Bert][No.]");
}

TEST_F(AreaTest, RetreatsWhenAllDieOnTheWay)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 50}}, .area = 2, .watched = true});
    Controller().SetActiveAreaByID(3, true);
    // Goes on until the level is no longer 2, at most ten seconds. The hero then dies while the
    // party is still under way.
    for (int i = 0; i < 100 && GetArea().GetAreaLevel()->Level() == 2; ++i)
        Run(0.1);
    GetHero(1001).KillHero(false);
    // Long enough to fall back to the level it came from and to get up again.
    Run(30);
    EXPECT_TRUE(GetHero(1001).Alive());
    EXPECT_EQ(GetArea().GetAreaLevel()->Level(), 2);
}

// The party's screen is dark while the new level is set up.
TEST_F(AreaTest, ComesToALevelWhoseStartFails)
{
    BeginAt(1, true);
    const auto witness = base::New<Witness>();
    // The weather is announced while the level is set up, so this failure hits the middle of the
    // walk.
    Events().AreaWeatherChanged.Add(Bind<&Witness::Fail>(witness.Get()));
    GetArea().GetAreaLevel()->ForceCompleteQuest();
    Run(20);
    // The walk has to end in spite of it, or the screen would stay dark.
    EXPECT_FALSE(Controller().Transitioning());
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

namespace
{

// Fights the boss of level 5 and plays the server that hands out its loot. The tests set payments
// and serverIsAway to choose its answers.
class BossChests : public AreaTest
{
protected:
    // The server answers saves with this loot, each of them unless "payments" says how many.
    void WinABossLevel(std::string loot)
    {
        // Makes sure that the loot is given and not skipped.
        Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [{"type": "skip_boss_loot", "skip": false}]}]})");
        platform::WebRequest::SetScript([this, loot](const std::string& url, const std::string&) {
            // Counted before the line may fail, so attempts that got no answer are in the number
            // too.
            saves += url.find("saveuserdetails") != std::string::npos;
            if (serverIsAway)
                return platform::WebRequest::Answer{.error = "away"};
            // With payments at 1 the first answer brings loot and the next ones just say okay.
            // Calls that fail return above and use up none.
            if (payments-- <= 0)
                return platform::WebRequest::Answer{.data = R"({"success": true, "okay": true})"};
            return platform::WebRequest::Answer{
                .data = R"({"success": true, "okay": true, "actions": [{"action": "award_boss_loot", "loot": )" + loot
                    + "}]}"};
        });
        BeginAt(5, true);
        GetArea().ActiveMonsters().front()->KillMonster({.ForceKillNow = true});
        // The kill asks for the loot and doesn't wait for it, so here the chest has yet to come.
        EXPECT_EQ(GetArea().BossChestState(), BossChestStates::WaitingForLoot);
    }
    // The script holds a pointer to this fixture and must not outlive it.
    void TearDown() override { platform::WebRequest::SetScript({}); }
    // Unlike Run, this also has the answers read and delivered after every tenth of a second.
    void Play(int seconds)
    {
        for (int i = 0; i < seconds * 10; ++i) {
            Run(0.1);
            platform::Worker::Await(); // they read the server's answers
            platform::Worker::Deliver();
        }
    }
    std::int32_t Level() const { return GetArea().GetAreaLevel()->Level(); }

    int saves = 0, payments = 100;
    bool serverIsAway = false;
};

}

// The player has five seconds to open the sack, and five to collect what it spills. Frames of a slow machine change
// nothing about that.
TEST_F(BossChests, OpenByThemselves)
{
    WinABossLevel(R"([{"add_soft_currency": 10}])");
    Play(1);
    EXPECT_EQ(GetArea().BossChestState(), BossChestStates::Awarding);
    const double begin = Now();
    // Steps of 0.04 seconds, much finer than those of Play, must come to the same ten seconds in
    // all.
    while (GetArea().BossChestState() == BossChestStates::Awarding)
        Run(0.04, 0.04);
    EXPECT_NEAR(Now() - begin, 10, 1);
    Play(10);
    EXPECT_EQ(Level(), 6);
}

TEST_F(BossChests, LetAPartyStayWhileItIsReset)
{
    WinABossLevel(R"([{"add_soft_currency": 10}])");
    Play(1);
    // The reset doesn't throw the loot away: the 10 rubies arrive before it goes on.
    Party().ResetHandler().ForceResetCurrent(); // opens the sack
    EXPECT_EQ(UserData::Instance().RedRubies(), 10);
    // The answer to the reset stays unread, so the party must not walk on to level 6 in the
    // meantime.
    Run(10); // nobody reads the answer
    EXPECT_EQ(Level(), 5);
}

TEST_F(BossChests, ComeOnTheOldPathOfSavesToo)
{
    // Saves take another path with this setting, and the loot in their answers has to be found
    // there as well.
    GameSettings::Instance().UseNewSaveHandler = false;
    WinABossLevel(R"([{"add_soft_currency": 10}])");
    Play(3);
    EXPECT_EQ(GetArea().BossChestState(), BossChestStates::Awarding);
}

TEST_F(BossChests, ComeLaterWhenTheServerIsAway)
{
    // One payment, so that the sums at the end are exact even if several saves get through.
    payments = 1;
    serverIsAway = true;
    WinABossLevel(R"([{"add_soft_currency": 10}, {"add_chest": 2, "count": 1}])");
    // The party gives up waiting and may go on to level 6, with nothing awarded yet.
    Play(40);
    EXPECT_EQ(Party().GetActiveCampaignData().HighestAvailableAreaLevel(), 6);
    EXPECT_EQ(GetArea().BossChestState(), BossChestStates::None);
    EXPECT_EQ(UserData::Instance().RedRubies(), 0);
    serverIsAway = false;
    // A later save brings what is still owed, though the party has long left the boss.
    Play(30);
    EXPECT_EQ(UserData::Instance().RedRubies(), 10);
    EXPECT_EQ(Party().StatHandler().ThisResetGoldChestsFound, 1);
}

TEST_F(BossChests, FollowAPartyThatHasLeft)
{
    WinABossLevel(R"([{"add_soft_currency": 10}, {"add_chest": 2, "count": 1}])");
    // Otherwise the party would walk on from level 2 and the check of its level would fail.
    UserOptions::Instance().SetAutoProgress(Party(), false);
    Controller().SetActiveAreaByID(2, true); // before the server has answered
    Play(15);
    EXPECT_EQ(Level(), 2);
    // More than one save may have been paid by now, so the exact sum is left open.
    EXPECT_GT(UserData::Instance().RedRubies(), 0);
    EXPECT_GT(Party().StatHandler().ThisResetGoldChestsFound, 0);
}

TEST_F(BossChests, DontHoldUpAPartyWhileTheLineIsSilent)
{
    WinABossLevel(R"([{"add_soft_currency": 10}])");
    // Makes 25 seconds for the party but 2.5 for the line. The wait is measured by the line's
    // time, so the party still stands on level 5.
    for (int i = 0; i < 25; ++i)
        engine::RunPass({1, 0.1f, false}); // a fast party lets the line have as much time
    EXPECT_EQ(Level(), 5);
    // Now the line has had its time as well, and the party leaves without the chest.
    Run(25); // nobody reads the answer
    EXPECT_EQ(Level(), 6);
    Play(15);
    EXPECT_GT(UserData::Instance().RedRubies(), 0);
}

TEST_F(BossChests, DontHoldUpAPartyWhenThereAreNone)
{
    // The server answers, but with an empty list, so there is nothing to open.
    WinABossLevel("[]");
    Play(15);
    EXPECT_EQ(Level(), 6);
    // Two saves ask for the chest; then the party gives up, logs a warning and goes on.
    EXPECT_EQ(saves, 3); // the first one isn't for a chest
    EXPECT_THAT(base::Log::TakeWarnings(), testing::Contains("the server has no loot for the boss of level 5"));
}

// Other rules count them.
TEST_F(AreaTest, GivesABossBuffAStackForEachLevelWithoutBoss)
{
    Define(R"({"buff_defines": [{"id": 9, "name": "Trail", "effect": "global_dps_multiplier_mult,10", "duration": 60}],
"adventure_defines": [{"id": 9001,
    "game_changes": [{"type": "boss_drops_buff", "buff_id": 9, "every": 5, "instant": true}]}]})");
    BeginAt(10, true);
    GetArea().ActiveMonsters().front()->KillMonster({.ForceKillNow = true});
    // Of the levels 1 to 10, the bosses of 5 and 10 are left out: 10 - 2 = 8.
    EXPECT_EQ(Party().BuffHandler().GetActiveBuffStacks(9), 8);
}

TEST_F(AreaTest, ShowsOnlyNamesThatCanBeRead)
{
    BeginAt(1, true);
    GetArea().KillAllMonsters();
    const auto add = [this](Vector2 place) {
        return GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001), nullptr, place, true);
    };
    // The first two overlap, and the greater Y lies in front. The third stands far from both.
    Monster *const behind = add({900, 500}), *const inFront = add({905, 504}), *const alone = add({1300, 500});
    const float width = inFront->HealthBar()->TextsOnScreen().width;
    // At 1.7 widths the texts no longer overlap, yet the monster is close enough to belong to the
    // same crowd.
    Monster* const sameCrowd = add({905 + width * 1.7f, 502});
    // A name counts as shown if one of the bar's texts has content and isn't fully transparent.
    const auto shown = [](Monster* monster) {
        const auto& texts = monster->HealthBar()->GetAllChildren();
        return std::ranges::any_of(
            texts, [](const engine::Drawable* text) { return !text->Text().empty() && text->Alpha() > 0; });
    };
    Run(0.5);
    EXPECT_FALSE(shown(behind));
    EXPECT_TRUE(shown(inFront));
    EXPECT_TRUE(shown(alone));
    EXPECT_FALSE(shown(sameCrowd)) << "the same name stands beside it";
    // With both neighbours gone nothing hides the first name any more. New monsters are held off,
    // since they might cover it again.
    for (Monster* const gone : {inFront, sameCrowd})
        GetArea().DeactivateMonster(*gone, {.CheckNewSpawns = false});
    Run(0.5);
    EXPECT_TRUE(shown(behind));
}
