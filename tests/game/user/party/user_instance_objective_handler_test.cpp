/*
 * Checks how a party's adventure is read, kept, completed and exchanged for another. The first
 * tests feed the handler details as the server would send them and look at currency, requirements,
 * saved data, the completed state, the time limit and the effects of the rules. The later ones add
 * a server that returns one prepared answer and records the calls that matter, so that both the
 * order of calls and their absence can be checked. Listeners are told through callbacks or the
 * event for a changed adventure status, which the fixture counts.
 */
#include "game/user/party/user_instance_objective_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_details_data.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

namespace game
{

struct Objective : BattleParty {
    // Begins play with two heroes and then starts to listen, so status changes made by the start
    // itself aren't counted. It is no SetUp, because several tests must call Define before play
    // begins.
    void Begin()
    {
        BattleParty::Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        Events().AdventureStatusChanged.Add(Bind<&Heard::StatusChanged>(&heard));
    }
    UserInstanceObjectiveHandler& Handler() { return Party().ObjectiveHandler(); }
    ActiveCampaignEventDispatcher& Events() { return Party().Events(); }
    void Read(std::string_view details) { Handler().ReadData(*Json::Parse(details)); }

    // Counts status changes. It is a base::Object because Bind ties the callbacks to one; the
    // tests below use it as the owner of their lambdas too.
    struct Heard : base::Object {
        void StatusChanged(ActiveCampaignData&) { ++times; }
        int times = 0;
    } heard;
};

TEST_F(Objective, EarnsCurrencyByItsRates)
{
    Begin();
    // Pairs of gold and the currency due for it. Less than 163'840 gives nothing, and results are
    // whole: 200'000 still gives 1. Currency grows far more slowly than gold, as a thousand times
    // the gold, from 1e9 to 1e12, raises it from 16 to 152.
    const std::pair<Quad, Quad> amounts[]{
        {0, 0}, {100'000, 0}, {163'840, 1}, {200'000, 1}, {3'000'000, 2}, {1e9, 16}, {1e12, 152}};
    for (const auto& [gold, currency] : amounts)
        EXPECT_EQ(Handler().ResetCurrencyEarnedThisReset(gold), currency) << gold.ToString();
    // The first currency now comes at 100 gold, so 200 is enough for 1. A growth rate of 0 can't
    // be used, so the former one stays, and 1600 gold gives 2.
    Read(R"({"adventure_data": {"first_currency": 100, "gold_growth_rate": 0}})");
    EXPECT_EQ(Handler().ResetCurrencyEarnedThisReset(200), 1) << "rates that can't be reckoned with change nothing";
    EXPECT_EQ(Handler().ResetCurrencyEarnedThisReset(1600), 2);
}

TEST_F(Objective, WhoPlaysALaterAdventureKnowsTheMap)
{
    Define(R"({"adventure_defines": [{"id": 9002, "campaign_id": 901, "area_set_id": 1, "name": "Toads"}]})");
    Begin();
    // A reference to the account's own set, so the second look below sees what Read has added.
    const Set<Symbol>& known = UserData::Instance().CompletedProtipTutorialStates;
    EXPECT_FALSE(known.Contains("choose_adventure_b_1"_sym));
    Read(R"({"current_adventure_id": 9002})");
    EXPECT_TRUE(known.Contains("choose_adventure_b_1"_sym));
}

TEST_F(Objective, TellsWhatAnAdventureRequiresOfItsCampaign)
{
    Define(R"({"adventure_defines": [{"id": 9002, "campaign_id": 901, "area_set_id": 1, "name": "Toads",
        "requirements": [{"condition": "adventures_completed", "count": 2, "campaign_id": 901}]}]})");
    Begin();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The player's progress is read into a copy, which leaves the shared definition as it is.
    // KeepLoadedCampaign then hands this copy to the handler, and the requirement's text is
    // reckoned from it.
    const Ref<CampaignDef> coast = definitions.GetCampaignDefByID(901)->Copy();
    coast->ReadUserData(
        *Json::Parse(R"({"completed_adventure_ids": [9001], "adventure_conditions": {"9002": [false]}})"));
    Handler().KeepLoadedCampaign(*coast);
    const auto lines = definitions.GetAdventureDefByID(9002)->GetRequirements(Party());
    ASSERT_EQ(lines.Count(), 1u);
    // Two are required, and 9001 is the only one listed as completed.
    EXPECT_EQ(lines.begin()->key, "Must have completed 2 Coast adventures or variants (1 completed)");
}

TEST_F(Objective, KeepsWhatBelongsToTheAdventure)
{
    Begin();
    Read(R"({"current_adventure_id": 9001, "adventure_specific_data": {"dict_str_int": {"a": 4}, "kills": 2,
        "drusemara_inner_circle_hero_ids": [1, 2, 3]}})");
    EXPECT_TRUE(Handler().CurrentAdventure() && Handler().HasInnerCircleHeroes());
    EXPECT_EQ(Handler().GetAdventureSpecificIntData("a"_sym, 0), 4);
    // "b" isn't in the data, so the default 9 comes back.
    EXPECT_EQ(Handler().GetAdventureSpecificIntData("b"_sym, 9), 9);
    Handler().SetAdventureSpecificIntData("b"_sym, 5);
    // The field already holds 2, so it is raised to 3.5 and not replaced; a field that doesn't
    // exist would be added.
    Handler().AddOrIncrementAdventureSpecificDataField("kills", 1.5);
    Handler().SetInnerCircleHeroIds(std::array{7, 8});
    Json save;
    Handler().AddSaveData(save, false);
    EXPECT_EQ(save["adventure_specific_data"_sym].Write(),
        R"({"dict_str_int":{"a":4,"b":5},"kills":3.5,"drusemara_inner_circle_hero_ids":[1,2,3]})");
    EXPECT_FALSE(Handler().HasInnerCircleHeroes());

    // -1 stands for no adventure. The specific data goes with the adventure it belonged to, so "a"
    // falls back to its default.
    Read(R"({"current_adventure_id": -1})");
    EXPECT_FALSE(Handler().CurrentAdventure());
    EXPECT_EQ(Handler().GetAdventureSpecificIntData("a"_sym, 0), 0);
}

TEST_F(Objective, IsCompletedByTheServer)
{
    Begin();
    // Having completed the adventure in an earlier run is kept with the adventure and doesn't
    // complete the objective of this run.
    Read(R"({"current_adventure_id": 9001, "adventure_data": {"previously_completed": true}})");
    EXPECT_TRUE(Handler().CurrentAdventure()->ServerPreviouslyCompleted);
    EXPECT_FALSE(Handler().ObjectiveCompletedLocal());
    // The keys are party IDs. This party is 1, so the entry for 2 must change nothing.
    Handler().SaveFinished(*Json::Parse(R"({"instance_objective_completed": {"2": true}})"));
    EXPECT_EQ(heard.times, 0) << "another party";
    // The server may report the same completion with more than one save; only the first report
    // changes the status and fires the event.
    for (int i = 0; i < 2; ++i)
        Handler().SaveFinished(*Json::Parse(R"({"instance_objective_completed": {"1": true}})"));
    EXPECT_EQ(heard.times, 1);
    EXPECT_TRUE(Handler().ObjectiveCompletedLocal());
}

TEST_F(Objective, WatchesTheTime)
{
    Define(
        R"({"adventure_defines": [{"id": 9001, "objectives": [{"condition": "objective_time_limit", "time": 100}]}]})");
    Begin();
    Read(R"({"current_adventure_id": 9001})");
    Handler().InitActive();
    // The status is announced once for each full second: 3.5 seconds bring three events.
    Run(3.5);
    EXPECT_EQ(heard.times, 3);
    // Once the handler is reset its timer must be gone, or the count would go on rising for an
    // adventure that isn't active.
    Handler().ResetActive();
    Run(3);
    EXPECT_EQ(heard.times, 3);
}

TEST_F(Objective, StrengthensHeroesByTheRules)
{
    Begin();
    // Adds up the party's damage effects, those of its parents included, so an effect applied
    // twice would show as a doubled sum.
    const auto amount = [this] {
        Quad sum;
        for (const EffectKey* const key : Party().GetActiveCampaignData().EffectKeys().GetEffectsByKey(
                 "global_dps_multiplier_mult"_sym, ParentMode::IncludeParents))
            sum += key->GetBaseAmount();
        return sum;
    };
    GameRules& rules = *Party().GetActiveCampaignData().CurrentRules();
    // Play has already begun with the handler active. It is reset first, so that each round below
    // starts without its effect.
    Handler().ResetActive();
    // The adjustment is a factor and the effect a percentage: 1.5 becomes (1.5 - 1) * 100 = 50,
    // 0.5 becomes -50, and 1 changes nothing.
    for (const auto& [adjustment, percent] : {std::pair(1.5, 50), {0.5, -50}, {1.0, 0}}) {
        rules.OstvarDPSAdjustment = adjustment;
        Handler().InitActive();
        EXPECT_EQ(amount(), percent);
        // Reapplying has to replace the effect. If it only added one, the first round would give
        // 100 instead of 50.
        Handler().ReapplyEffects(); // a blessing changes nothing of it
        EXPECT_EQ(amount(), percent);
        Handler().ResetActive();
        EXPECT_EQ(amount(), 0);
    }
}

// --- Another adventure

struct AnotherAdventure : Objective {
    AnotherAdventure() { Begin(); }
    // Runs the game in short steps until the server has no call left to answer.
    void Answer()
    {
        server.Await([this] { Run(0.1); });
    }

    // Declared before `server`, whose handler uses both strings, so they are made earlier and
    // destroyed later than it is.
    std::string calls, answer;
    tests::ServerAnswers server{[this](std::string_view call) {
        // Only the calls that look up, end or choose an adventure are recorded. Others get the
        // same answer but don't disturb the comparison.
        if (call == "getcampaigndetails" || call == "softreset" || call == "setcurrentobjective")
            calls += std::string(call) + " ";
        return answer;
    }};
};

TEST_F(AnotherAdventure, IsChosenAmongCampaigns)
{
    std::string told;
    // Asks for the campaigns and adds to `told` each name, with + if adventure 9001 is available
    // and - if not, then the highest area of the reset details if there are any. The callback
    // writes to a local string, so the answer is awaited before this returns.
    const auto ask = [&] {
        Handler().GetCampaignDetails(Bind(&heard, [&told](const auto& campaigns, const ResetDetailsData* reset) {
            for (const Ref<CampaignDef>& campaign : campaigns)
                told += campaign->Name + (campaign->IsAdventureAvailable(9001, 0, 0) ? "+ " : "- ");
            told += reset ? std::to_string(reset->HighestAreaUnlocked) + "; " : "; ";
        }));
        Answer();
    };
    // Campaign 404 has no definition and is left out, so one campaign is told and kept.
    answer = R"({"success": true, "reset_details": {"adventure_id": 9001, "highest_area_unlocked": 12},
        "campaigns": [{"campaign_id": 901, "available_adventure_ids": [9001]}, {"campaign_id": 404}]})";
    ask();
    EXPECT_EQ(told, "Coast+ 12; ");
    // On failure the callback still runs, with no campaigns and no reset details, which adds just
    // "; ". The campaign loaded before is kept.
    answer = R"({"success": false, "failure_reason": "no"})";
    ask();
    EXPECT_EQ(told, "Coast+ 12; ; ") << "whoever waits hears of the failure";
    EXPECT_EQ(Handler().LoadedCampaignDefs().size(), 1u);
    base::Log::TakeWarnings({"failed: no"});
}

TEST_F(AnotherAdventure, WaitsForTheEndOfThisOne)
{
    Read(R"({"current_adventure_id": 9001})");
    int told = 0;
    // An adventure is still under way, so nothing is sent and the callback isn't called.
    Handler().StartAdventure(*Handler().CurrentAdventure(), Bind(&heard, [&told] { ++told; }));
    Answer();
    EXPECT_EQ(calls, "");
    EXPECT_EQ(told, 0);
}

// The map is open, but the server lets nobody begin another one before this has ended.
TEST_F(AnotherAdventure, EndsOneThatHasNoDefinitionOrNoAreas)
{
    Define(R"({"adventure_defines": [{"id": 9003, "campaign_id": 901, "area_set_id": 404, "name": "Fog"}]})");
    // The fixture's constructor has already begun play, so definitions added by the test must be
    // loaded here.
    LoadDefinitions();
    answer = R"({"success": true})";
    // Adventure 404 has no definition and 9003 names an area set that has none. Both still count
    // as under way on the server and are ended with softreset first; with -1 there is nothing to
    // end, and the new adventure is set straight away.
    for (const auto& [before, asked] : {std::pair(404, "softreset setcurrentobjective "),
             {9003, "softreset setcurrentobjective "}, {-1, "setcurrentobjective "}}) {
        Read(base::Concat(R"({"current_adventure_id": )", before, "}"));
        calls.clear();
        Handler().SelectAdventure(*OstvarsGameDataSet::Instance().GetAdventureDefByID(9001), {});
        Answer();
        EXPECT_EQ(calls, asked);
    }
}

TEST_F(AnotherAdventure, NeedsItsHeroesHere)
{
    Define(R"({"adventure_defines": [{"id": 9002, "campaign_id": 901, "area_set_id": 1, "name": "Gulls",
        "game_changes": [{"type": "force_use_heroes", "hero_ids": [1002]}]}]})");
    LoadDefinitions();
    AdventureDef& gulls = *OstvarsGameDataSet::Instance().GetAdventureDefByID(9002);
    // The adventure forces hero 1002, who is now in party 2. Selecting it must send no request
    // yet; as soon as he is back in party 1, the same call sends one.
    GetHero(1002).ActiveGameInstanceId = 2;
    Handler().SelectAdventure(gulls, {});
    EXPECT_EQ(base::Object::Count<engine::JSONRequestBase>(), 0u) << "the player is asked first";
    GetHero(1002).ActiveGameInstanceId = 1;
    Handler().SelectAdventure(gulls, {});
    EXPECT_EQ(base::Object::Count<engine::JSONRequestBase>(), 1u);
}

// The battle is shown with the server's answer.
TEST_F(AnotherAdventure, AsksForItsSceneryFirst)
{
    AdventureDef& adventure = *OstvarsGameDataSet::Instance().GetAdventureDefByID(9001);
    engine::GraphicDef& ground
        = *engine::GraphicFactory::Instance().GetGraphicDefByID(adventure.FirstScenery()->NearGraphicID);
    // Makes the graphic look as if it had never been asked for, with a type that fails on loading.
    // The state Failed right after SelectAdventure, with no frame in between, thus proves that it
    // was requested before any answer came.
    ground.LoadStatus = engine::GraphicDef::LoadState::None;
    ground.Type = engine::GraphicDef::ExportType::None; // fails at once when it is asked for
    Handler().SelectAdventure(adventure, {});
    EXPECT_EQ(ground.LoadStatus, engine::GraphicDef::LoadState::Failed);
}

}
