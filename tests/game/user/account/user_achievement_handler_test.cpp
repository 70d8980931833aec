/*
 * Unlocks achievements through changed statistics and checks their announcements, their damage and
 * gold bonuses, and how they are saved. Kill sets a statistic and reports the change, which makes
 * the handler test the requirements; Heard collects the names announced. Loading is in two steps:
 * ReadData takes the saved bits and InitActive makes them count.
 */
#include "game/user/account/user_achievement_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/progress/achievement_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

struct Heard : base::Object {
    void Unlocked(AchievementDef& def) { names += def.Name + " "; }
    std::string names;
};

struct Achievements : BattleParty {
    Achievements()
    {
        Define(R"({"achievement_defines": [
            {"id": 3, "name": "Hunter", "requirements": "MonsterKills>=5", "effect": "global_dps_multiplier_mult,10"},
            {"id": 70, "name": "Ranger", "requirements": "MonsterKills>=50",
                "effect": "global_dps_multiplier_mult,20"},
            {"id": 64, "name": "Miser", "requirements": "BossKills>=2", "effect": "gold_multiplier_mult,50"}],
            "effect_key_defines": [{"effect_key_id": 901, "key": "gold_multiplier_mult", "param_names": "amount",
                "owner": "global"}]})");
        Begin({.heroes = {{.id = 1001}}});
        // The dispatcher passes events on only while the game is active, so without this Heard
        // would collect nothing.
        user.EventDispatcher().GameActive = true;
        user.EventDispatcher().AchievementUnlocked.Add(Bind<&Heard::Unlocked>(&heard));
    }
    UserAchievementHandler& Handler() const { return user.AchievementHandler(); }
    void Kill(std::int32_t monsters)
    {
        user.StatHandler().MonsterKills = monsters;
        // Setting the number alone goes unnoticed; the requirements are tested when the change is
        // reported.
        user.StatHandler().StatChanged("MonsterKills"_sym);
    }
    Quad Damage() const { return Handler().GetCachedGlobalDPSAmountForGameInstance(1); }

    UserData& user = UserData::Instance();
    Heard heard;
};

}

TEST_F(Achievements, UnlockDuringPlay)
{
    // Ten kills satisfy Hunter's five, and the progress is visible, but nothing unlocks while
    // Resets is 0.
    Kill(10);
    EXPECT_EQ(Handler().GetUserAchievementValue(3), 10);
    EXPECT_FALSE(Handler().IsAchievementUnlocked(3)) << "before the first reset";
    user.StatHandler().Resets = 1;
    Kill(11);
    EXPECT_EQ(heard.names, "Hunter ");
    EXPECT_NEAR(double(Damage()), 10, 1e-9);
    Kill(60);
    // Ranger's requirement is still met here, but it must not be announced a second time.
    Kill(61);
    EXPECT_EQ(heard.names, "Hunter Ranger ");
    // The bonuses multiply: 1.1 × 1.2 = 1.32, which is 32 percent, not 30.
    EXPECT_NEAR(double(Damage()), 32, 1e-9) << "1.1 times 1.2";
}

TEST_F(Achievements, AreKeptByTheAccount)
{
    user.StatHandler().Resets = 1;
    Kill(60);
    Json save;
    Handler().AddSaveData(save, false);
    // Each number holds 64 IDs as bits. ID 3 is bit 3 of the first, 2^3 = 8; ID 70 is bit 70 - 64
    // = 6 of the second, 2^6 = 64.
    EXPECT_EQ(save["achievement"_sym].Write(), "[8,64]");

    Handler().ResetActive();
    // With no monster kills, Hunter and Ranger can come back only from the save. Miser is not in
    // it and unlocks through the two boss kills, also without an announcement.
    user.StatHandler().MonsterKills = 0;
    user.StatHandler().BossKills = 2;
    Handler().ReadData(save);
    EXPECT_EQ(Handler().NumUnlockedAchievements(), 0);
    heard.names.clear();
    Handler().InitActive();
    EXPECT_EQ(Handler().NumUnlockedAchievements(), 3);
    EXPECT_EQ(user.StatHandler().AchievementsUnlocked, 3);
    EXPECT_EQ(heard.names, "") << "they were unlocked before";
    const auto strength = [this] {
        return Party().GetActiveCampaignData().EffectKeys().HasEffect(
            "gold_multiplier_mult"_sym, ParentMode::DontIncludeParents);
    };
    EXPECT_TRUE(strength());
    // Gold is an effect placed on the party's campaign, so it must leave and return with the
    // party. The damage is checked afterwards to show that it is not counted twice.
    Handler().InstanceDeactivated(Party());
    EXPECT_FALSE(strength());
    Handler().InstanceActivated(Party());
    EXPECT_TRUE(strength());
    EXPECT_NEAR(double(Damage()), 32, 1e-9);
}

TEST_F(Achievements, AreKeptWithoutADefinition)
{
    // The 8 is ID 3. The 5 in the third number is bits 0 and 2, so IDs 128 and 130, which have no
    // definition: they are not counted but must survive in the save.
    const Json account = *Json::Parse(R"({"achievement": [8, 0, 5]})");
    Handler().ReadData(account);
    Handler().InitActive();
    EXPECT_EQ(Handler().NumUnlockedAchievements(), 1);
    Json save;
    Handler().AddSaveData(save, false);
    EXPECT_EQ(save.Write(), account.Write());
}
