/*
 * Checks the account's stats on their whole way: read from JSON, looked up and set by name,
 * counted up by game events and passes, and saved again. The fixture wraps these steps, so that a
 * test can give the bare stats as JSON and gets back the bare stats of a save. A save carries what
 * has changed since the one before, so the number and order of Save calls matter in a test. Tests
 * that care about notifications call Listen first and then compare the names that were heard, in
 * their order.
 */
#include "game/user/stats/user_stat_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/items/rarity.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class AccountStats : public BattleParty
{
protected:
    UserStatHandler& Stats() { return UserData::Instance().StatHandler(); }
    // Takes the stats alone and puts them under the key where the handler looks for them.
    void Read(std::string_view stats)
    {
        Json details;
        details.Set("stats"_sym, *Json::Parse(stats));
        Stats().ReadData(details);
    }
    // Each call uses up the changes that it returns; a second one in a row gives an empty object.
    Json Save()
    {
        Json save;
        Stats().AddSaveData(save, false);
        return save["stats"_sym];
    }
    // Only changes after this call are heard, so it comes after Begin and whatever else a test
    // isn't interested in.
    void Listen() { UserData::Instance().EventDispatcher().StatChanged.Add(Bind<&Heard::Changed>(&heard)); }

    struct Heard : base::Object {
        void Changed(Symbol name) { names.emplace_back(name.Text()); }
        std::vector<std::string> names;
    } heard;
};

}

TEST_F(AccountStats, AreFoundByTheirNames)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Read(R"({"boss_kills": 7, "orzenna_bond_elf": 1, "clicks": "1.5e30", "missions_completed": 5,
        "missions_succeeded": 2, "varrathon_monster_mash": 11, "dovix_cantrip_1_kills": 250, "dovix_cantrip_2_kills": 20,
        "campaign_3_free_play_highest_area": 90, "valdrun_1001_highest_level": 40, "chests_opened_type_2": 6,
        "shop_visits": 9})");
    // Some names stand for a value that is worked out: 5 missions completed less 2 succeeded makes
    // 3 failed, and kills of 250 and 20 count as 100 + 20 = 120, since each kind stops at 100. A
    // name may carry an argument in brackets, or be the key from the save. What is unknown, or
    // lacks its argument, gives 0.
    const std::pair<std::string_view, Quad> values[]{{"BossKills", 7}, {"OrzennaBondElf", 1},
        {"Clicks", *Quad::Parse("1.5e30")}, {"MissionsFailed", 3}, {"VarrathonMonsterMashUnpkd", 3},
        {"NumDovixCantrip100KillsCompleted", 120}, {"GetHighestFreePlayAreaByCampaign(3)", 90},
        {"HighestValdrunLevel(1001)", 40}, {"HighestValdrunLevel", 0}, {"CheckValdrunOwned(1001)", 1},
        {"GetChestsOpenedByType(2)", 6}, {"shop_visits", 9}, {"Nothing(x)", 0}};
    for (const auto& [name, value] : values)
        EXPECT_EQ(Stats().GetStatValue(Symbol(name)), value) << name;

    // The number moves into the brackets only if the whole name fits; one letter more at the end
    // and it comes back as it was.
    EXPECT_EQ(UserStatHandler::TranslateStatNameForBetterAccess("Valdrun7Recruited"), Symbol("CheckValdrunOwned(7)"));
    EXPECT_EQ(UserStatHandler::TranslateStatNameForBetterAccess("Valdrun7Recruitedx"), Symbol("Valdrun7Recruitedx"));
}

// Two heroes at the greatest 32-bit number would overflow a plain sum, so the count has to stop
// there.
TEST_F(AccountStats, CountLevelsUpToTheGreatestNumber)
{
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    constexpr std::int32_t most = std::numeric_limits<std::int32_t>::max();
    for (const std::int32_t id : {1001, 1002})
        GetHero(id).SetLevel(most);
    EXPECT_EQ(Stats().CountHeroLevels(), most);
}

TEST_F(AccountStats, SaveTheLevelsOfSeatedHeroes)
{
    Define(R"({"hero_defines": [{"id": 1004, "name": "Ada", "seat_id": 1, "base_cost": 10, "base_damage": 10}]})");
    Begin({.heroes = {{.id = 1002, .level = 3}},
        .account = R"({"heroes": [{"hero_id": 1001, "owned": 1}, {"hero_id": 1002, "owned": 1, "level": 3},
            {"hero_id": 1004, "owned": 1}]})"});
    Hero &first = GetHero(1001), &second = GetHero(1004);
    first.SetLevel(Party(), 5);
    second.SetLevel(Party(), 40);
    // Hero 1002 stays with level 3 while the other two take turns. The total goes to 43 and then
    // down to 8, so it follows who is seated now and isn't a record.
    for (Hero* const seated : {&second, &first}) {
        ASSERT_TRUE(Party().HeroHandler().SwapInHero(*seated, false));
        Stats().Update(0.1f, false);
        EXPECT_EQ(Stats().TotalHeroLevels, 3 + seated->Level());
    }
    // Pays for the level that is bought next.
    Party().GetActiveCampaignData().AddGold(1e6, false);
    first.BulkLevelUp(Party(), 1, true, false, false);
    // 3 + 6 = 9. No Update runs between the purchase and this save, so the save can't rely on the
    // total from the last pass.
    EXPECT_EQ(Save()["total_hero_levels"_sym], Json(9)) << "saved in the same pass";
}

// The enchant is the greatest 64-bit integer, to which one can't be added without overflow. As a
// double it becomes 2^63, where the neighbouring numbers are 1024 or more away, so one more is
// lost in rounding.
TEST_F(AccountStats, ReachNumbersThatOneMoreDoesNotChange)
{
    Define(R"({"loot_defines": [{"id": 11, "hero_id": 1001, "slot_id": 1, "rarity": 4, "effects": []}]})");
    Begin({.heroes = {{.id = 1001}},
        .account = R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 4, "enchant": 9223372036854775807}]})"});
    Stats().RunLootStatVerification();
    EXPECT_EQ(Stats().HighestGearLevel, 9223372036854775808.0);
}

TEST_F(AccountStats, TakeValuesOfEveryKind)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Listen();
    // Five thousand million doesn't fit into 32 bits. CreditsSeen accepts the call and is
    // announced, yet a 2 doesn't turn it on.
    EXPECT_TRUE(Stats().SetStatValue("MonsterKills"_sym, 5'000'000'000));
    EXPECT_TRUE(Stats().SetStatValue("CreditsSeen"_sym, 2));
    // A value that is worked out from others can't be set, and a maximum that isn't higher than
    // the present value changes nothing; both return false and are not announced.
    EXPECT_FALSE(Stats().SetStatValue("MissionsFailed"_sym, 1));
    EXPECT_FALSE(Stats().SetStatMax("MonsterKills"_sym, 5'000'000'000));
    // Here the keys are those of the save. The text "12" is taken as a number, and an unknown key
    // is passed over without harm to the rest.
    Stats().UpdateStatsByStatKey(
        *Json::Parse(R"({"boss_kills": 3, "highest_level_gear": 4.5, "chests_opened_type_9": "12", "unheard_of": 1})"));
    EXPECT_EQ(Stats().MonsterKills, 5'000'000'000);
    EXPECT_FALSE(Stats().CreditsSeen);
    EXPECT_TRUE(Stats().BossKills == 3 && Stats().HighestGearLevel == 4.5 && Stats().GetChestsOpenedByType(9) == 12);
    // MonsterKills is there once, for the SetStatMax with an equal value was silent. The chests
    // were counted without a notification.
    EXPECT_EQ(heard.names, (std::vector<std::string>{"MonsterKills", "CreditsSeen", "BossKills", "HighestGearLevel"}));

    Stats().TuppardToAtoneOrNotToAtonePacked = 0x0209;
    Stats().SetTuppardToAtoneOrNotToAtonehNegativePoints(9);
    EXPECT_EQ(Stats().GetStatValue("TuppardToAtoneOrNotToAtonePointsOver9"_sym), 2);
}

TEST_F(AccountStats, SaveWhatHasChanged)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Read(R"({"roveth_consecutive_hits": 5, "kessim_consecutive_hits": 9, "verified_loot_stats": 1, "tutorial_seen": 1,
        "highest_area_completed_ever_c3": 40, "highest_area_completed_ever": 12, "wexo_starfarers_safari_moon": 1,
        "wexo_starfarers_safari_sun": 0, "completed_adventures_variants_and_patron_variants_c7": 5})");
    // A smaller number that is read later doesn't lower this stat.
    Read(R"({"completed_adventures_variants_and_patron_variants_c7": 3})");
    EXPECT_EQ(Stats().CompletedAdventuresVariantsAndPatronVariantsByCampaignID.Get(7), 5);

    // Some keys change between reading and saving: the two hit counts become one with the greater
    // value, 9, and the highest area without a campaign goes to campaign 1. Stats that are zero
    // are left out.
    const Json first = Save();
    EXPECT_EQ(first["roveth_consecutive_hits"_sym], Json(9));
    EXPECT_FALSE(first.Has("kessim_consecutive_hits"_sym));
    EXPECT_EQ(first["verified_loot_stats"_sym], Json(Stats().VerifiedLootStats ? 2 : 0));
    EXPECT_EQ(first["tutorial_seen"_sym], Json(true));
    EXPECT_EQ(first["highest_area_completed_ever_c1"_sym], Json(12));
    EXPECT_FALSE(first.Has("highest_area_completed_ever_c2"_sym));
    EXPECT_EQ(first["highest_area_completed_ever_c3"_sym], Json(40));
    EXPECT_TRUE(first.Has("wexo_starfarers_safari_moon"_sym) && !first.Has("wexo_starfarers_safari_sun"_sym));

    EXPECT_EQ(Save().Write(), "{}");
    Stats().BossKills += 1;
    // One changed stat makes a save with one entry, not a full one.
    EXPECT_EQ(Save().AsDictionary()->Count(), 1u);
    Stats().SaveFailed(); // what it carried goes again
    EXPECT_EQ(Save()["boss_kills"_sym], Json(Stats().BossKills));
}

TEST_F(AccountStats, CountWhatHappens)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    Listen();
    account.FireLootRarityGained(Rarity::Epic, 3);
    EXPECT_TRUE(Stats().LootGained >= 3 && Stats().EpicLootGained >= 3);
    Hero& hero = *UserData::Instance().HeroHandler().GetHeroByID(1001);
    account.FireHeroLeveled(hero, 1);
    // The level is the same as the first time, so the record isn't broken again and is announced
    // once.
    account.FireHeroLeveled(hero, 1);
    EXPECT_EQ(std::ranges::count(heard.names, "HighestValdrunLevel(1001)"), 1);

    heard.names.clear();
    AdventureDef variant;
    variant.ReadData(*Json::Parse(R"({"id": 5, "campaign_id": 2, "variant_adventure_id": 23})"));
    // A variant is counted by its variant number, 23, and not by its own id of 5. Resets is
    // announced after the rest.
    Stats().GameReset(variant, Party());
    EXPECT_EQ(heard.names,
        (std::vector<std::string>{"UniqueVariantsCompleted", "SennivarraVariantsCompleted",
            "GetNumAdventureVariantsCompleted(23)", "QuovAdventuresCompleted", "Resets"}));

    heard.names.clear();
    // Each of the two passes announces the time once, whether it brings 2.5 seconds or the half
    // that makes it 3.
    Stats().Update(2.5f, false);
    Stats().Update(0.5f, true);
    EXPECT_EQ(std::ranges::count(heard.names, "SecondsPlayed"), 2);
}
