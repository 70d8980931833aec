/*
 * Saves, loads, renames and deletes formations in a running battle party, with a scripted server
 * that can accept, refuse or fail each call. The tests change the real slots, then load a save and
 * read the heroes back from the formation. Many changes show in the save handler before the server
 * has answered, so a test must call Await before it checks what a refusal restores. The fixture's
 * answer settings are read while calls are answered and have to be set before the call they are
 * meant for.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

namespace game
{

namespace
{

struct FormationSaves : BattleParty {
    // Definitions go in before the party begins, since the party is built from them. The familiars
    // are added to the account before the display loads them, so that both can be assigned by ID.
    void Begin(const std::string& gameChanges = {}, bool watched = false)
    {
        Define(R"({"tikkor_core_defines": [{"core_id": 2}],
            "familiar_defines": [{"id": 1, "name": "Owl", "graphic_id": 20003},
            {"id": 2, "name": "Fox", "graphic_id": 20003}],
            "adventure_defines": [{"id": 9001, "game_changes": [)"
            + gameChanges + "]}]}");
        BattleParty::Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}, .watched = watched});
        Read("[]");
        for (const std::int32_t id : {1, 2})
            UserData::Instance().FamiliarHandler().AddFamiliar(id);
        Familiars().LoadFamiliarData();
        Familiars().Init(false);
    }
    void Read(const std::string& saves)
    {
        // Saves belong to a campaign, here 901, so the test data has to carry that number to be
        // kept.
        Saves().ReadData(*Json::Parse(R"({"formation_saves_v2_max": 3, "formation_saves_v2_campaign_id": 901,
            "formation_saves_v2": )"
            + saves + "}"));
    }
    UserInstanceFormationSaveHandler& Saves() const { return Party().FormationSaveHandler(); }
    FamiliarDisplay& Familiars() const { return Party().Controller()->GetFamiliarDisplay(); }
    FamiliarDef& GetFamiliar(std::int32_t id) const
    {
        return *UserData::Instance().FamiliarHandler().GetFamiliarByID(id);
    }
    FormationSlot& Slot(std::int32_t id) const { return *Party().Controller()->GetFormation().Slots()[id]; }
    std::vector<std::int32_t> Heroes() const // on the first slots
    {
        std::vector<std::int32_t> ids = Party().Controller()->GetFormation().GetFormationHeroesForDebug();
        // Cuts or pads the list to five entries, so each expectation can name five slots whatever
        // the formation's size.
        ids.resize(5);
        return ids;
    }
    // Each callback adds one to told, so the tests can check both that a request reported back and
    // how often it did.
    auto Count()
    {
        return Bind(&Saves(), [this] { ++told; });
    }
    void Await()
    {
        server.Await([this] { Run(0.1); });
    }

    // These members stand before the server because its callback uses them: members are destroyed
    // in reverse order, so they outlive it.
    int told = 0, newID = 4; // 0: the server refuses to save
    bool success = true;
    std::string calls;
    tests::ServerAnswers server{[this](std::string_view call) {
        calls += base::Concat(call, " ");
        if (!success)
            return std::string(R"({"success": false, "failure_reason": "no"})");
        // With newID at 0 the answer still says success but has no formation_save_id, and the
        // handler takes that as a refusal. This is a different path from success being false.
        return newID ? base::Concat(R"({"success": true, "formation_save_id": )", newID, "}") : R"({"success": true})";
    }};
};

}

TEST_F(FormationSaves, BringHeroesAndFamiliarsBack)
{
    Begin({}, true);
    Familiars().SetAssignment(GetFamiliar(2), AssignmentType::Clicks, 3);
    // The ID 0 asks for a new save, which gets its real ID, 4, from the server's answer. The 2 is
    // its favorite number, by which it is found below.
    Saves().SaveFormation(0, 2, "Boss", Count(), true, true);
    Await();
    EXPECT_EQ(told, 1);
    const FormationSaveV2Def* const save = Saves().GetFavoriteFormation(2);
    ASSERT_TRUE(save);
    EXPECT_EQ(save->SaveID, 4);
    EXPECT_EQ(save->CampaignID, 901);
    EXPECT_EQ(Saves().GetFamiliarCountInSave(4), 1);

    // From 1001, 1002, 1003 the first swap gives 1002, 1001, 1003; the second moves 1001 to slot
    // 4, and clearing slot 2 removes 1003. Every hero is now away from the saved place, so the
    // load has to move them all.
    Slot(0).SwapIn(Slot(1));
    Slot(1).SwapIn(Slot(4));
    Slot(2).Init(nullptr);
    Familiars().RemoveAllFamiliars(false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(1002, -1, -1, -1, 1001));
    EXPECT_FALSE(GetFamiliar(2).IsAssigned());
    Saves().LoadFormationSave(4, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(1001, 1002, 1003, -1, -1));
    EXPECT_EQ(GetFamiliar(2).Assignment, AssignmentType::Clicks);
    EXPECT_EQ(GetFamiliar(2).GetInstanceAssignmentSlot(1), 3);
    // The save has only familiar 2, so loading it must not assign familiar 1 as well.
    EXPECT_FALSE(GetFamiliar(1).IsAssigned());
    EXPECT_EQ(Saves().MostRecentFormation(), save);

    EXPECT_TRUE(Saves().LoadFormation(nullptr, false));
    EXPECT_THAT(Heroes(), testing::Each(-1)) << "none empties it";
}

// A listener to the heroes' new places may fail; the next formation loads all the same.
TEST_F(FormationSaves, SurviveWhoeverHearsOfThem)
{
    Begin();
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "favorite": 1, "formation": [-1, 1002]},
        {"formation_save_id": 2, "campaign_id": 901, "favorite": 2, "formation": [1003]}])");
    Formation& formation = Party().Controller()->GetFormation();
    // The exception is thrown at the moment the formation lets its events through again, which is
    // the step where a block could be left in place.
    formation.OnUnblockFormationEvents.Add(Bind(&formation, [] { throw std::runtime_error("no ear"); }));
    Saves().LoadFormationSave(1, false);
    // If the block stayed on after the exception, later changes to the formation would go unheard.
    EXPECT_FALSE(formation.TempBlockFormationEvents());
    Saves().LoadFormationSave(2, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(1003, -1, -1, -1, -1));
    EXPECT_THAT(base::Log::TakeWarnings(), testing::SizeIs(2));
}

TEST_F(FormationSaves, GiveTheirFavoriteAway)
{
    Begin();
    // The third save has campaign 0 and is dropped on reading, so two remain.
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "favorite": 1, "name": "Old", "formation": [1002]},
        {"formation_save_id": 2, "campaign_id": 901, "favorite": 0, "name": "New", "formation": [-1, 1002]},
        {"formation_save_id": 3, "campaign_id": 0}])");
    EXPECT_EQ(Saves().FormationSaves().size(), 2u);
    FormationSaveV2Def& old = *Saves().GetFormationDef("Old");
    // Giving number 1 to save 2 takes two calls: first save 1 gives it up, then save 2 takes it.
    // The answers must carry the matching IDs, so newID is 1 for the first and 2 for the second.
    newID = 1;
    Saves().SaveFavorite(*Saves().GetFormationDef(2), 1, Count());
    EXPECT_EQ(old.Favorite, 0);
    newID = 2;
    Await();
    EXPECT_EQ(calls, "SaveFormation SaveFormation ");
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Saves().GetFavoriteFormation(1)->Name, "New");

    // A deletion takes effect and reports back at once, before any answer, which is why told is
    // already 2 without Await.
    Saves().DeleteFormation(1, Count());
    EXPECT_EQ(told, 2);
    EXPECT_FALSE(Saves().GetFormationDef(1));
    // Favorite 1 now belongs to save 2, whose hero 1002 stands on slot 1; the deleted save had the
    // same hero on slot 0.
    Saves().LoadFavouriteFormationSave(1, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(-1, 1002, -1, -1, -1));
    Await();
}

TEST_F(FormationSaves, StayAsTheyWereIfTheServerRefusesAChange)
{
    Begin({}, true);
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "name": "Old", "formation": [1002],
        "specializations": {"1002": [5]}}, {"formation_save_id": 2, "campaign_id": 901, "favorite": 3}])");
    FormationSaveV2Def& save = *Saves().GetFormationDef(1);
    newID = 0;
    Saves().RenameFormation(save, "New", Count());
    Await();
    EXPECT_EQ(save.Name, "Old");
    // Empty specializations would wipe the 5 stored for hero 1002; the refusal must bring it back.
    Saves().ReSpecAndReFeatFormation(save, {}, {}, Count());
    Await();
    EXPECT_THAT(save.Specializations.Get(1002), testing::ElementsAre(5));
    Saves().SaveFavorite(save, 3, Count()); // the one that has the number is asked first, and keeps it
    Await();
    EXPECT_EQ(save.Favorite, 0);
    EXPECT_EQ(Saves().GetFavoriteFormation(3)->SaveID, 2);
    // Saving over ID 1 puts a new object in the list at once. On refusal the old object itself
    // returns, so references to it, like save here, stay valid.
    Saves().SaveFormation(1, 0, "Other heroes", Count(), true, true);
    EXPECT_NE(Saves().GetFormationDef(1), &save);
    Await();
    EXPECT_EQ(Saves().GetFormationDef(1), &save);
    // One report for each of the four refused requests: rename, specializations, favorite and
    // overwrite.
    EXPECT_EQ(told, 4);
    newID = 1;
    Saves().RenameFormation(save, "New", Count());
    Await();
    EXPECT_EQ(save.Name, "New");
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    // The core refers to save 1 for campaign 901, so deleting that save must also undo the link,
    // and a failed deletion must restore it.
    cores.ReadData(*Json::Parse(R"({"tikkor_saves": {"a": {"core_id": 2, "formation_saves": {"901": 1}}}})"));
    TikkorCoreData& core = *cores.GetTikkorCoreData(2);
    success = false;
    Saves().DeleteFormation(1, Count());
    EXPECT_FALSE(Saves().GetFormationDef(1));
    UserData::Instance().EventDispatcher().FireFormationSaveChanged(&save); // as the list does
    EXPECT_FALSE(core.FormationSaves.Contains(901));
    Await();
    EXPECT_EQ(Saves().GetFormationDef(1), &save);
    EXPECT_EQ(core.FormationSaves.Get(901), 1);
    // The accepted rename made it five, the deletion reported at once as six, and its failure
    // reports a second time.
    EXPECT_EQ(told, 7); // the list is shown anew
    base::Log::TakeWarnings({"DeleteFormationSave failed"});
}

TEST_F(FormationSaves, BringHeroesFromTheBenchButNotFromElsewhere)
{
    // Hero 1004 shares seat 1 with hero 1001, and a seat has one hero in the formation, so placing
    // 1004 has to bench 1001.
    Define(R"({"hero_defines": [{"id": 1004, "name": "Ada", "seat_id": 1, "base_cost": 10, "base_damage": 10,
        "base_health": 100, "base_attack_id": 3001, "cost_curves": {"1": 1}, "health_curves": {"1": 1}}]})");
    Begin();
    UserData::Instance().HeroHandler().AddHero(1004);
    GetHero(1004).SetLevel(Party(), 2);
    // Hero 1003 leaves its slot before it is moved to party 2. The save still names it for slot 0,
    // which stays empty because a load does not take heroes from another party.
    Slot(2).Init(nullptr);
    GetHero(1003).SetGameInstanceByID(2, false);
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "formation": [1003, 1004, -1, 1002]}])");
    Saves().LoadFormationSave(1, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(-1, 1004, -1, 1002, -1)) << "in the seat of 1001";
    EXPECT_TRUE(GetHero(1001).Benched());
    // A second load starts from the result of the first and must change nothing, with 1001 still
    // on the bench.
    Saves().LoadFormationSave(1, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(-1, 1004, -1, 1002, -1));
}

TEST_F(FormationSaves, KeepPlacesForHeroesWhoAreBoughtLater)
{
    Define(R"({"hero_defines": [{"id": 1004, "name": "Ada", "seat_id": 4, "base_cost": 10, "base_damage": 10,
        "base_health": 100, "base_attack_id": 3001, "cost_curves": {"1": 1}, "health_curves": {"1": 1}}]})");
    Begin();
    // The hero is owned but has no level yet, so the load leaves slot 4 empty and remembers who
    // belongs there.
    UserData::Instance().HeroHandler().AddHero(1004);
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "formation": [1001, -1, -1, 1002, 1004]}])");
    Saves().LoadFormationSave(1, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(1001, -1, -1, 1002, -1));
    Party().GetActiveCampaignData().SetGold(1e9);
    // The first level costs gold, which is why the party gets plenty; buying it puts the hero on
    // the remembered slot without another load.
    GetHero(1004).BulkLevelUp(Party(), 1, true, false, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(1001, -1, -1, 1002, 1004));
}

TEST_F(FormationSaves, KeepToTheRulesOfTheAdventure)
{
    // The limit of one hero applies to those taken from the save: 1002 on slot 1 comes before 1001
    // on slot 3 and fills it. Hero 1003 is forced and stays on slot 2 besides.
    Begin(R"({"type": "force_use_heroes", "hero_ids": [1003]}, {"type": "limit_active_ostvars", "max": 1})");
    Read(R"([{"formation_save_id": 1, "campaign_id": 901, "formation": [-1, 1002, -1, 1001]}])");
    Saves().LoadFormationSave(1, false);
    EXPECT_THAT(Heroes(), testing::ElementsAre(-1, 1002, 1003, -1, -1)) << "one of the save, and who must stay";
    // Even an empty formation keeps the forced hero.
    EXPECT_TRUE(Saves().LoadFormation(nullptr, false));
    EXPECT_THAT(Heroes(), testing::ElementsAre(-1, -1, 1003, -1, -1));
}

}
