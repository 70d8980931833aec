/*
 * Feeds small definitions and accounts to the handlers for feats, familiars, looks, click skins
 * and chests, and checks what they report and what they would save. Define() comes first, then
 * Begin() or LoadDefinitions(), and only then a handler's ReadData(), which matches the ids of the
 * account with the definitions. The handlers belong to the shared UserData, so each test reads its
 * own account into them. Much of it is about ids without a definition, repeated calls and entries
 * that are absent.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Short names for expected values. A braced list inside a test macro needs parentheses around it,
// or the macro splits it at its commas.
class Collections : public BattleParty
{
protected:
    using List = std::vector<std::int32_t>;
    using Counts = std::vector<std::pair<std::int32_t, std::int32_t>>;
};

}

TEST_F(Collections, FeatsWithoutADefinitionStayInTheirSlots)
{
    Define(R"({"hero_feat_defines": [{"id": 7, "hero_id": 1001}, {"id": 8, "hero_id": 1001}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 3, "active_feats": [99, 7]}]})"));
    // Asks the hero anew at each call, so it shows the slots as a save would hold them at that
    // moment.
    const auto saved = [&] { return GetHero(1001).GetSaveData()["active_feats"_sym].Write(); };
    EXPECT_EQ(saved(), "[99,7]");
    // Feat 99 has no definition and still occupies slot 0, feat 7 is in slot 1, so slot 2 is the
    // first free one.
    EXPECT_EQ(feats.GetHeroFeatAvailableSlotID(1001), 2);
    feats.AssignFeat(*OstvarsGameDataSet::Instance().GetHeroFeatDefByID(8), 0);
    EXPECT_EQ(saved(), "[8,7]") << "the player has given the slot away";
}

TEST_F(Collections, FeatsFillTheSlotsThatLevelsOpen)
{
    Define(R"({"hero_feat_defines": [
        {"id": 7, "hero_id": 1001, "name": "Tough", "effects": [{"effect_string": "hero_dps_multiplier_mult,100"}]},
        {"id": 8, "hero_id": 1001, "name": "Quick", "effects": []}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    // Feat 7 is listed twice as unlocked and must count once. It fills the first of two slots.
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 2, "active_feats": [7],
        "unlocked_feats": [7, 7], "feat_slot_unlocks": [10, 20]}]})"));
    EXPECT_EQ(feats.UnlockedFeats().size(), 1u);
    EXPECT_TRUE(feats.IsFeatLocked(*defs.GetHeroFeatDefByID(8)));
    EXPECT_EQ(feats.GetHeroFeatAvailableSlotID(1001), 1);
    EXPECT_EQ(feats.GetHeroFirstFeatSlotLevel(1001), 10);
    // Slot 1 is free, but feat 7 is already in use and feat 8 is still locked, so there is nothing
    // to put there.
    EXPECT_FALSE(feats.HeroHasAssignableFeat(1001));

    // The second call must change nothing: two feats are unlocked afterwards, not three.
    feats.UnlockFeatFromChest(defs.GetHeroFeatDefByID(8), false);
    feats.UnlockFeatFromChest(defs.GetHeroFeatDefByID(8), false);
    EXPECT_TRUE(feats.UnlockedFeats().size() == 2 && feats.LockedFeats().empty());
    feats.AssignFeat(*defs.GetHeroFeatDefByID(8), 1);
    EXPECT_EQ(feats.GetHeroAssignedFeatCount(1001), 2);
    feats.AssignFeat(*defs.GetHeroFeatDefByID(8), 7); // there is no such slot
    // Removing a feat takes it out of its slot and also out of the unlocked ones: the assigned
    // count goes from 2 to 1, the locked ones from none to 1.
    feats.RemoveFeat(8);
    EXPECT_TRUE(feats.GetHeroAssignedFeatCount(1001) == 1 && feats.LockedFeats().size() == 1);
}

TEST_F(Collections, FamiliarsAreSavedWhereTheyWentUntilTheServerKnows)
{
    Define(R"({"familiar_defines": [{"id": 3, "name": "Owl"}, {"id": 4, "name": "Frog"}]})");
    LoadDefinitions();
    UserFamiliarHandler& familiars = UserData::Instance().FamiliarHandler();
    familiars.ReadData(*Json::Parse(R"({"familiars": [{"familiar_id": 3,
        "assignment": {"Clicks": 2, "game_instance_id": 1}}, {"familiar_id": 4}, {"familiar_id": 99}]})"));
    // Familiar 3 has a place and 99 has no definition, which leaves familiar 4 alone.
    EXPECT_EQ(familiars.UnaassignedCount(), 1);
    // Writes into a fresh document each time, so nothing of an earlier save can show up in the
    // result.
    const auto moved = [&familiars] {
        Json save;
        familiars.AddSaveData(save, false);
        return save["familiar_assignments"_sym].Write();
    };
    // Familiar 3 has an assignment, but it came with the account and is no move, so there is
    // nothing to save.
    EXPECT_EQ(moved(), "{}");
    familiars.GetFamiliarByID(4)->SetAssignment(AssignmentType::Seat, 5, 2, false);
    EXPECT_EQ(moved(), R"({"4":{"Seat":5,"game_instance_id":2}})");
    // Taking a familiar off its seat is saved as an empty object. Without an entry the save would
    // not tell that anything has changed.
    familiars.GetFamiliarByID(4)->SetAssignment(AssignmentType::None, -1, 2, false);
    EXPECT_EQ(moved(), R"({"4":{}})");
    EXPECT_EQ(moved(), R"({"4":{}})"); // the save before failed
    // Only a finished save clears the pending moves; writing them out does not.
    familiars.SaveFinished({});
    EXPECT_EQ(moved(), "{}");
}

TEST_F(Collections, LooksWithoutADefinitionAreSavedAgain)
{
    Define(R"({"familiar_defines": [{"id": 3}], "familiar_skin_defines": [{"id": 30, "familiar_id": 3}],
        "click_skin_defines": [{"id": 1}]})");
    LoadDefinitions();
    // The ids 98, 99 and 77 have no definition. 98 and 77 are active and have to survive a save,
    // while 99 is inactive and may go.
    const Json account = *Json::Parse(R"({"familiars": [{"familiar_id": 3}], "assigned_familiar_skins": [
            {"familiar_skin_id": 30, "active": 1}, {"familiar_skin_id": 98, "active": 1},
            {"familiar_skin_id": 99, "active": 0}],
        "clickskins": [{"click_skin_id": 77, "active": 1}]})");
    UserFamiliarHandler& familiars = UserData::Instance().FamiliarHandler();
    UserClickSkinHandler& clicks = UserData::Instance().ClickSkinHandler();
    Json save;
    // Both handlers read the same account and write into one document, each under its own name.
    for (UserDataHandler* const handler : std::initializer_list<UserDataHandler*>{&familiars, &clicks}) {
        handler->ReadData(account);
        handler->AddSaveData(save, true);
    }
    EXPECT_EQ(save["familiar_skin_assignments"_sym].Write(), "[98,30]");
    EXPECT_EQ(save["active_click_skin"_sym], 77);
    // The undefined skin 77 is kept for saving, while the game itself falls back to skin 1.
    EXPECT_EQ(clicks.ActiveSkin()->ID, 1);
    // Swapping to the skin that is already active still counts as a choice and ends the keeping of
    // 77. The usual skin is saved as -1.
    clicks.SwapSkin(*clicks.ActiveSkin());
    clicks.AddSaveData(save, true);
    EXPECT_EQ(save["active_click_skin"_sym], -1) << "the player has chosen";
}

TEST_F(Collections, ClickSkinsEndWithTheUsualOne)
{
    Define(R"({"click_skin_defines": [{"id": 1, "name": "Finger"}, {"id": 4, "name": "Paw"}, {"id": 5}]})");
    LoadDefinitions();
    UserClickSkinHandler& skins = UserData::Instance().ClickSkinHandler();
    const auto saved = [&skins] {
        Json save;
        skins.AddSaveData(save, true);
        // A save without the entry gives 0 here, which differs both from an id and from the -1 of
        // the usual skin.
        return save.Read("active_click_skin"_sym, 0);
    };
    // Definitions alone make no skin active; that takes a read account, even one with an empty
    // list.
    EXPECT_FALSE(skins.ActiveSkin());
    skins.ReadData(*Json::Parse(R"({"clickskins": []})"));
    EXPECT_TRUE(skins.ActiveSkin()->ID == 1 && saved() == -1);
    skins.ReadData(*Json::Parse(R"({"clickskins": [{"click_skin_id": 4, "active": 1}]})"));
    EXPECT_TRUE(skins.ActiveSkin()->ID == 4 && saved() == 4);
    // Adding the same skin twice leaves one entry.
    skins.AddClickSkin(5);
    skins.AddClickSkin(5);
    List ids;
    for (const Ref<ClickSkinDef>& skin : skins.ClickSkins())
        ids.push_back(skin->ID);
    // The usual skin is always last here, behind those that were read or added.
    EXPECT_EQ(ids, List({4, 5, 1}));
    // The way goes from 4 over 5 to 1, and the next step wraps around to 4.
    skins.ActivateNextSkin();
    skins.ActivateNextSkin();
    EXPECT_EQ(skins.ActiveSkin()->ID, 1);
    skins.ActivateNextSkin();
    EXPECT_EQ(skins.ActiveSkin()->ID, 4);
}

TEST_F(Collections, ChestsInPacksCountTwice)
{
    Define(R"({"chest_type_defines": [{"id": 1, "details": {}}, {"id": 9, "details": {"premium": true}}]})");
    LoadDefinitions();
    UserChestHandler& chests = UserData::Instance().ChestHandler();
    // Pack 3 has 3 chests and 1 is opened, so 2 are left in it. They are contained in the 5 of
    // type 9, which leaves 3 outside of packs.
    chests.ReadData(*Json::Parse(R"({"chests": {"1": 4, "9": 5}, "chest_packs": [
        {"pack_id": 3, "chest_type_id": 9, "total_chests": 3, "opened_chests": 1}]})"));
    EXPECT_EQ(chests.GetChestCount(9), 5);
    EXPECT_EQ(chests.GetChestCount(9, PackMode::PackChests), 2);
    EXPECT_EQ(chests.NonPackChestCounts(), (Counts{{1, 4}, {9, 3}}));
    EXPECT_TRUE(chests.TotalNormalChestCount() == 4 && chests.GenericRareChestsCount() == 5);
    // Taking away all 4 removes the entry itself instead of leaving a zero.
    chests.AddChests(1, -4, true);
    EXPECT_FALSE(chests.ChestCounts().Contains(1));

    // With 3 of 3 opened the pack holds nothing more and no longer counts.
    chests.ReadPackDetails(*Json::Parse(R"({"chest_id": 9, "available_in_shop": true,
        "pack_details": {"pack_id": 3, "chest_type_id": 9, "total_chests": 3, "opened_chests": 3}})"));
    EXPECT_TRUE(chests.IsChestAvailableInShop(9) && chests.PackChestCounts().empty());
    // A document without chests leaves their counts alone, but one that has them is taken as
    // complete: below, type 9 is missing from it and falls to 0.
    chests.ReadData(*Json::Parse(R"({"chest_packs": []})"));
    EXPECT_TRUE(chests.ChestPacks().empty() && chests.GetChestCount(9) == 5);
    chests.ReadData(*Json::Parse(R"({"chests": {"1": 2}})"));
    EXPECT_TRUE(chests.GetChestCount(1) == 2 && chests.GetChestCount(9) == 0) << "the account has lost them";
}
