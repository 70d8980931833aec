/*
 * Checks a party's statistics by feeding it JSON, battle events and simulated time, then comparing
 * the party's numbers with the account's. Counters of the current reset live in the party's
 * handler and change at once. What is meant for the account waits with the party's game instance
 * until its background stacks are saved, so the fixture's account accessor saves them before it
 * hands out the handler. Saving the party's own statistics is incremental, which makes the order
 * of reading, saving and resetting matter.
 */
#include "game/user/party/user_instance_stat_handler.h"

#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/reset_info.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

namespace game
{

struct PartyStatistics : BattleParty {
    void Begin(std::initializer_list<Member> heroes = {{.id = 1001, .level = 20}, {.id = 1002, .level = 20}})
    {
        BattleParty::Begin({.heroes = heroes});
    }
    UserInstanceStatHandler& Stats() { return Party().StatHandler(); }
    // With what the party has counted in the background.
    UserStatHandler& Account()
    {
        // Without this step the returned handler would lack what still waits for this game
        // instance. Calling the accessor therefore has an effect, and a test that wants to see the
        // waiting state has to take the account's handler directly.
        StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
        return UserData::Instance().StatHandler();
    }
    ActiveCampaignEventDispatcher& Events() { return Party().Events(); }
    void Read(std::string_view stats)
    {
        Json details;
        details.Set("stats"_sym, *Json::Parse(stats));
        // The 70 is what SecondsSinceReset is expected to show after a read.
        details.Set("seconds_since_reset"_sym, 70);
        Stats().ReadData(details);
    }
    Json Save()
    {
        // A call takes the pending changes with it, so a second call right after the first gives
        // an empty object.
        Json save;
        Stats().AddSaveData(save, false);
        return save["stats"_sym];
    }
    // A hero like another, with the id that is looked for.
    void DefineHero(std::int32_t id, std::int32_t like = 1001)
    {
        // Starts from a complete definition and changes just the id, since the counters under test
        // pick out heroes by id.
        Json hero = Definition("hero_defines"_sym, like);
        hero.Set("id"_sym, id);
        Json tables;
        tables.Set("hero_defines"_sym, Json::List{std::move(hero)});
        Define(tables.Write());
    }
};

TEST_F(PartyStatistics, AreReadAndSaved)
{
    // The flag clear_on_reset decides who keeps a stat: the party holds "crabs", while "ships" has
    // no flag and reads as 0 from the party even though the JSON gives it 7.
    Define(R"({"stat_defines": [{"id": 1, "name": "crabs", "clear_on_reset": 1}, {"id": 2, "name": "ships"}]})");
    Begin();
    Stats().ResetActive();
    // Numbers may arrive as strings. A value that is not a number, such as the "NaN" here, ends up
    // as 0.
    Read(R"({"crabs": 5, "ships": 7, "wipes_this_reset": 3, "this_reset_deaths": 4, "gold_gained": "1e30",
        "highest_gold_hoarded": "NaN", "valdrun_1001_base_damage_this_reset": "50", "merovin_weather_stacks_2": 6,
        "this_reset_monster_kills_tag_crab": 9, "instrument_c1001_hit_mult": 2.5})");
    EXPECT_EQ(Stats().GetStatValue("crabs"_sym), 5);
    EXPECT_EQ(Stats().GetStatValue("ships"_sym), 0) << "the account counts it";
    EXPECT_EQ(Stats().SecondsSinceReset, 70);
    EXPECT_EQ(Stats().HighestGoldHoarded, 0);
    // The result is the id of the hero with the highest damage, not the damage itself: 1001 has 50
    // and nobody else has a value.
    EXPECT_EQ(Stats().GetHighestBaseDamageValdrunThisReset(), 1001);

    const Json first = Save();
    for (const char* key : {"crabs", "wipes_this_reset", "this_reset_deaths", "gold_gained", "merovin_weather_stacks_2",
             "valdrun_1001_base_damage_this_reset", "this_reset_monster_kills_tag_crab"})
        EXPECT_TRUE(first.Has(Symbol(key))) << key;
    EXPECT_EQ(Save().Write(), "{}");
    ++Stats().WipesThisReset;
    // The save carries just what changed since the one before: 3 wipes were read, one was added,
    // and the unchanged deaths are left out.
    EXPECT_EQ(Save().Write(), R"({"wipes_this_reset":4})");
    Stats().SaveFailed(); // what it carried goes again
    EXPECT_EQ(Save()["wipes_this_reset"_sym], Json(4));

    // While it plays, the party knows better what happened since the last reset. Another one begins anew.
    Stats().ThisResetDeaths = 8;
    Read(R"({"this_reset_deaths": 4, "wipes_this_reset": 1})");
    EXPECT_EQ(Stats().ThisResetDeaths, 8);
    // Unlike the deaths, which stay at 8 although the JSON says 4, the wipes follow the JSON and
    // go from 4 down to 1.
    EXPECT_EQ(Stats().WipesThisReset, 1);
    // After this the JSON is believed again, so the deaths become 2 instead of staying at 8. The
    // wipes and the hero's damage are not in the new JSON and must not survive from before.
    Stats().ResetData(true);
    Read(R"({"this_reset_deaths": 2})");
    EXPECT_EQ(Stats().ThisResetDeaths, 2);
    EXPECT_EQ(Stats().WipesThisReset, 0);
    EXPECT_EQ(Stats().GetHighestBaseDamageValdrunThisReset(), 0);
}

// Chests compare what they give with it.
TEST_F(PartyStatistics, ForgetTheGoldMeasuredBeforeTheReset)
{
    Begin();
    // With no kills since the reset, the measured 3000 gold must belong to the time before it and
    // becomes -1. With 5 kills it is kept.
    for (const auto& [kills, gold] : {std::pair(0, -1), {5, 3000}}) {
        Stats().ResetData(true);
        Read(base::Concat(R"({"instrument_l120_g": "3000", "this_reset_monster_kills": )", kills, "}"));
        EXPECT_EQ(Stats().InstrumentedL120SecondsGold, gold);
    }
}

TEST_F(PartyStatistics, AreFoundByTheirNames)
{
    Begin();
    Stats().KivessaStance = 4;
    Stats().IncrementStatValue("KivessaStance"_sym);
    EXPECT_EQ(Stats().KivessaStance, 5);
    // The stat is already 5, so a maximum of 5 raises nothing and the call reports false.
    EXPECT_FALSE(Stats().SetStatMax("KivessaStance"_sym, 5));
    EXPECT_TRUE(Stats().SetStatValue("OmbrelRevived"_sym, 1));
    EXPECT_TRUE(Stats().OmbrelRevived);
    // A name with an argument in parentheses is refused for writing, which the caller learns from
    // the result.
    EXPECT_FALSE(Stats().SetStatValue("HighestValdrunLevel(1001)"_sym, 500));

    Account().CrowsShot = 3;
    // The party passes on what belongs to the account: 3 there plus 2 from here gives 5 once the
    // waiting stacks are saved.
    Stats().AddToStatValue("CrowsShot"_sym, 2);
    EXPECT_EQ(Account().CrowsShot, 5);
    EXPECT_EQ(Stats().GetFieldValue("KivessaStance"_sym), 5);
}

TEST_F(PartyStatistics, CountABattle)
{
    Begin();
    Run(60);
    EXPECT_GT(Stats().ThisResetMonsterKills, 0);
    EXPECT_EQ(Account().MonsterKills, Stats().ThisResetMonsterKills);
    EXPECT_GT(Stats().ThisResetDamageDealt, 0);
    // The damage credited to the two heroes has to add up to the party's total, so none is lost or
    // counted twice.
    EXPECT_EQ(Stats().GetValdrunTotalDamageThisReset(1001) + Stats().GetValdrunTotalDamageThisReset(1002),
        Stats().ThisResetDamageDealt);
    EXPECT_GT(Stats().GoldGained, 0);
    EXPECT_EQ(Stats().GoldGainedInLastMinute, Stats().GoldGained);
    EXPECT_EQ(Stats().Gold, Party().GetActiveCampaignData().Gold());

    Party().GetActiveCampaignData().AddGold(1000, false); // for the time away
    Run(62);
    Stats().Update(0.1f, false);
    // The total must exceed the last minute by more than the 1000 added by hand, which means that
    // gold from the first run has left the window as well.
    EXPECT_LT(Stats().GoldGainedInLastMinute, Stats().GoldGained - 1000);
}

TEST_F(PartyStatistics, CountDeathsAndWhatFollows)
{
    Begin();
    AreaLevel& area = *Party().GetActiveCampaignData().CurrentArea();
    // Resuming to scroll counts as a recovery only while a hero's death is pending. Here there is
    // none, so nothing may be added.
    Events().FireBackgroundResumedScrolling();
    EXPECT_EQ(Account().RecoveriesTotal, 0) << "nobody has died";
    Events().FireHeroKilled(GetHero(1001));
    Events().FireBackgroundResumedScrolling();
    Events().FireBackgroundResumedScrolling();
    EXPECT_EQ(Account().RecoveriesNormal, 2);
    // A failed area counts as a defeat and ends the pending recovery. The next resumption adds
    // nothing, and the total stays at the 2 from before.
    Events().FireAreaFailed(area);
    Events().FireBackgroundResumedScrolling();
    EXPECT_EQ(Account().RecoveriesTotal, 2);
    EXPECT_EQ(Account().NormalDefeats, 1);
    EXPECT_EQ(Account().TotalDefeats, 1);
    EXPECT_EQ(Account().BossDefeatsOnHighestLevel, 0);
    EXPECT_EQ(Stats().ThisResetDeaths, 1);
    EXPECT_EQ(Stats().WipesThisReset, 1);
}

TEST_F(PartyStatistics, CountForTheAccountOnceTheServerHasThem)
{
    Define(R"({"attack_defines": [{"id": 52}]})");
    Begin();
    // Taken directly and not through the fixture's accessor, which would save the waiting counts
    // and spoil the zeros expected below.
    const UserStatHandler& account = UserData::Instance().StatHandler();
    const LastHitInfo cantrip{.ActiveChainedAttack = OstvarsGameDataSet::Instance().GetAttackDefByID(52)};
    Monster& monster = CallMonster(Party(), {});
    // The same events are played twice, so a count that survived being forgotten would show up
    // doubled.
    const auto play = [&] {
        Events().FireMonsterKilledPreDeactivate(monster, cantrip, 0);
        Events().FireHeroKilled(GetHero(1001));
        Events().FireBackgroundResumedScrolling();
        Events().FireAreaFailed(*Party().GetActiveCampaignData().CurrentArea());
        Stats().CountForAccount("OskavaTotalHealing"_sym, 2.5);
        // Passing the party makes the account's own handler hold the change back as well, although
        // the call doesn't go through the party.
        UserData::Instance().StatHandler().AddToStatValue("CrowsShot"_sym, 2, &Party());
    };
    play();
    EXPECT_EQ(account.HeroesKilled + account.TotalDefeats + account.RecoveriesTotal + account.CrowsShot, 0);
    EXPECT_EQ(account.OskavaTotalHealing + account.DovixCantrip2Kills, 0);
    // Drops all that the first play left waiting. After the second play and the save the healing
    // is 2.5 and not 5, and the shot crows are 2 and not 4.
    StacksDataBinderHandler::ForgetBGStacksOfGameInstance(Party().GameInstanceId()); // it is played again
    play();
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(account.HeroesKilled, 1);
    EXPECT_EQ(account.TotalDefeats, 1);
    EXPECT_EQ(account.RecoveriesTotal, 1);
    EXPECT_EQ(account.OskavaTotalHealing, 2.5);
    EXPECT_EQ(account.DovixCantrip2Kills, 1);
    EXPECT_EQ(account.CrowsShot, 2);
}

TEST_F(PartyStatistics, CountTheDeedsOfHeroes)
{
    for (const std::int32_t id : {2, 3, 9, 19})
        DefineHero(id);
    Begin({{.id = 2}, {.id = 3}, {.id = 9}, {.id = 19}});
    Hero& healer = GetHero(2);
    Hero& victim = GetHero(3);
    GameSettings& settings = GameSettings::Instance();
    // Both settings get the same events, yet the account's counters below show a single pass: 4
    // healed, not 8. Each setting feeds its own counter or none.
    for (const bool isNew : {false, true}) {
        settings.TankingAndHealingChanges = isNew;
        Events().FireHealApplied(healer, 10, 4, victim);
        Events().FireHealApplied(GetHero(19), 10, 4, victim);
        Events().FireHeroDamaged(victim, 10, 6);
        Events().FireHeroGaveTemporaryHP(&GetHero(19), victim, 7);
    }
    EXPECT_TRUE(Account().TivarelTotalHealing == 4 && Account().TivarelTotalHealingTH == 4);
    EXPECT_TRUE(Account().PilvanaDamageTaken == 6 && Account().PilvanaDamageTakenTH == 6);
    EXPECT_TRUE(Account().GelvannaTotalHealing == 4 && Account().GelvannaTotalShield == 7);
    // Of each heal of 10 just the 4 that took effect count. Two healers under two settings make 4
    // * 4 = 16, so this sum doesn't depend on the setting.
    EXPECT_EQ(Stats().ThisResetDamageHealed, 16);

    // The two events are kept differently: trampled hits add up, 3 + 4 = 7, while for extra
    // attacks the highest single number remains, 3 out of 3 and 2.
    Events().FireDoritheUltHits(3);
    Events().FireDoritheUltHits(4);
    Events().FireFeswickExtraAttacks(3);
    Events().FireFeswickExtraAttacks(2);
    EXPECT_TRUE(Account().DoritheUltTrampled == 7 && Account().FeswickExtraAttacks == 3);

    // The flag turns into an account stat when the area is completed, and is cleared then so that
    // a later area doesn't profit from it.
    Stats().OmbrelRevived = true;
    Events().FireAreaCompleted(*Party().GetActiveCampaignData().CurrentArea());
    EXPECT_TRUE(Account().OmbrelSaveTheDay);
    EXPECT_FALSE(Stats().OmbrelRevived);
}

TEST_F(PartyStatistics, CatchKillsUp)
{
    // A chance of 100 makes the waves certain, so the kills can be given as exact numbers.
    Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [{"type": "random_monster_waves", "chance": 100,
        "range": "3,4", "monster_ids": [2001, 2002]}]}]})");
    DefineHero(86); // counts the areas that only the lawful and good have completed
    Define(R"({"hero_defines": [{"id": 86, "tags": ["lawful", "good"]}]})");
    // With 86 as the sole hero the whole formation is lawful and good, as the account's counter
    // for completed areas demands.
    Begin({{.id = 86}});
    const auto kills = [this] { return Stats().ThisResetMonsterKills + Stats().ThisResetBossKills; };
    Stats().DoOfflineStatCatchupBySeconds(1, 25); // the area's crabs and waves of three
    EXPECT_EQ(kills(), 10 + 7);
    EXPECT_GE(Stats().ThisResetBossKills, 3) << "as many of each kind";
    Stats().DoOfflineStatCatchup(2, 5); // with the boss of the last one
    // To the 17 from before come the areas 2 to 5, each with 25 kills and six waves of three, and
    // one boss: 17 + 4 * 43 + 1 = 190.
    EXPECT_EQ(kills(), 17 + 4 * (25 + 6 * 3) + 1);
    EXPECT_EQ(Account().BossKills, Stats().ThisResetBossKills);
    EXPECT_EQ(Stats().HighestAreaCompletedEverThisCampaign, 5);
    // Just the four areas of the second catch-up count. The one by seconds completed none.
    EXPECT_EQ(Account().LiomaValdrunsOfMorivex, 4);
}

}
