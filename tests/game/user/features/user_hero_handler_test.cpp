/*
 * Checks which heroes and seats the account's hero handler reports, which heroes it puts into a
 * save, and how it reads cooldowns, skins and a recall from another party. The fixture starts a
 * party with one owned hero among three defined ones and keeps a plain pointer to the handler,
 * which belongs to UserData. Saving takes two steps: AddSaveData collects the changed heroes, and
 * SaveFinished says that they have arrived.
 */
#include "game/user/features/user_hero_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

class UserHeroes : public BattleParty
{
protected:
    void SetUp() override
    {
        Define(R"({"hero_skin_defines": [{"id": 7, "name": "Winter Marta", "hero_id": 1001}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        heroes = &UserData::Instance().HeroHandler();
    }
    // The ids of the heroes in a save.
    std::vector<std::int32_t> Saved(bool includeAll = false)
    {
        Json save;
        heroes->AddSaveData(save, includeAll);
        std::vector<std::int32_t> ids;
        for (const Json& hero : save["heroes"_sym].Items())
            ids.push_back(hero.Read("hero_id"_sym, 0));
        return ids;
    }
    using List = std::vector<std::int32_t>;

    UserHeroHandler* heroes = nullptr;
};

}

TEST_F(UserHeroes, KnowWhoIsOwned)
{
    EXPECT_EQ(heroes->Heroes().size(), 3u);
    EXPECT_EQ(heroes->SeatsWithHeroes(), List({1}));
    EXPECT_EQ(heroes->GetSeatedHeroBySeatID(1), &GetHero(1001));
    EXPECT_TRUE(heroes->GetHeroesOwnedBySeatID(2).empty() && !heroes->GetSeatedHeroBySeatID(2));
    heroes->Setup();
    // All heroes count here, not just the owned one in seat 1.
    EXPECT_EQ(heroes->MaxSeat(), 3);
    EXPECT_FALSE(heroes->GetHeroByID(5));
}

TEST_F(UserHeroes, AreSavedUntilTheServerHasThem)
{
    // Puts handler and heroes into the state after a finished save, so that the lists below hold
    // only what MarkAsDirty adds.
    heroes->SaveFinished({});
    for (Hero* const hero : heroes->Heroes())
        hero->SaveDataDirty = false;
    EXPECT_EQ(Saved(), List());
    GetHero(1002).MarkAsDirty();
    EXPECT_EQ(Saved(), List({1002}));
    EXPECT_EQ(Saved(), List({1002})); // the first save failed
    // Only this call takes 1002 off the list. Collecting a save doesn't, or a change would be lost
    // with a failed save.
    heroes->SaveFinished({});
    EXPECT_EQ(Saved(), List());
    EXPECT_EQ(Saved(true), List({1001, 1002, 1003}));
}

TEST_F(UserHeroes, RememberHowLongUltimatesRest)
{
    UserData::Instance().UserLoadTimeSinceLastSave = 10;
    const auto read = [this](std::int32_t remaining) {
        heroes->ReadData(Json::Dictionary{{"heroes"_sym, Json::List()},
            {"attack_cooldowns"_sym,
                Json::List{Json::Dictionary{{"attack_id"_sym, 3002}, {"cooldown_remaining"_sym, remaining}}}}});
        return GetHero(1001).OwnAttack(3002)->CooldownTimer();
    };
    // The 10 seconds since the last save are taken off: 30 - 10 = 20. The result stays between 0
    // and 60, so 5 gives 0 and 500 gives 60.
    EXPECT_EQ(read(30), 20);
    EXPECT_EQ(read(5), 0);
    EXPECT_EQ(read(500), 60);
}

TEST_F(BattleParty, HeroesAreRecalledFromAnotherParty)
{
    Logs = false;
    // Both parties share this text. It ends with the brace that closes the party's object, so it
    // has to come last in each.
    constexpr std::string_view party = R"("current_adventure_id": 9001, "stats": {}, "buffs": [], "current_area": 1,
        "highest_area": 1, "gold": 0})";
    Begin({.heroes = {{.id = 1001, .level = 5}},
        .watched = true,
        .account = base::Concat(R"({"heroes": [{"hero_id": 1001, "owned": 1, "level": 5, "game_instance_id": 1},
                {"hero_id": 1002, "owned": 1, "level": 7, "game_instance_id": 2}],
            "game_instances": [{"game_instance_id": 1, "formation": [1001], )",
            party, R"(, {"game_instance_id": 2, "formation": [1002], "hero_in_seats": {"2": 1002}, )", party, "]}")});
    std::string asked;
    tests::ServerAnswers server([&](std::string_view call) {
        asked += call;
        return R"({"success": true, "okay": true})";
    });
    Hero* const recalled[]{&GetHero(1002)};
    ASSERT_EQ(recalled[0]->ActiveGameInstanceId, 2);
    int answers = 0;
    UserData& user = UserData::Instance();
    user.HeroHandler().RecallValdrunsQuick(recalled, Party(), Bind(&user, [&answers] { ++answers; }));
    // Frames have to go on while the answer is awaited.
    server.Await([] { engine::EnterFrameManager::Instance().EnterFrame(0, 0.001f); });
    // The calls are strung together, so this also shows that there was just one.
    EXPECT_EQ(asked, "movevaldruninstance");
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(recalled[0]->ActiveGameInstanceId, 1);
    // The hero takes the same seat 2 in this party that it had in the other.
    EXPECT_EQ(Party().HeroHandler().GetHeroInSeat(2), recalled[0]);
}

TEST_F(UserHeroes, CollectSkins)
{
    heroes->ReadData(*Json::Parse(R"({"heroes": [], "unlocked_hero_skins": [7, 7, 99]})"));
    // Skin 7 is listed twice but counts once, and 99 has no definition.
    EXPECT_EQ(heroes->UnlockedSkins().size(), 1u);
    EXPECT_TRUE(heroes->GetUnlockedHeroSkins(1001).Contains(7));
    EXPECT_TRUE(heroes->GetUnlockedHeroSkins(1002).IsEmpty());
}
