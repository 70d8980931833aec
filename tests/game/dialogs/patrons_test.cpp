#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/dialogs/patron_shop_panel.h"
#include "game/dialogs/patrons/challenge_list_item.h"
#include "game/dialogs/patrons/patron_perks_panel.h"
#include "game/dialogs/patrons/patron_select_display.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An account that knows Blot, of whom it has 70 influence, and Ink.
class Patrons : public BattleParty
{
protected:
    Patrons()
    {
        Logs = false;
        // Permits costs 10 for its first level and doubles with each further one: 10, 20, 40.
        // Overtime costs just 1, but its tier stays closed until two perk levels of this patron
        // were bought.
        Define(R"({"patron_defines": [{"id": 1, "name": "Blot"}, {"id": 2, "name": "Ink"}, {"id": 3, "name": "Dot"}],
            "patron_perk_defines": [
                {"id": 12, "patron_id": 1, "tier_id": 1, "type": 2, "levels": 1, "name": "Refunds",
                    "cost": {"base_cost": 20, "scaling": 1}},
                {"id": 11, "patron_id": 1, "tier_id": 1, "type": 1, "levels": 5, "name": "Permits",
                    "cost": {"base_cost": 10, "scaling": 2}},
                {"id": 13, "patron_id": 1, "tier_id": 2, "type": 1, "levels": 5, "name": "Overtime",
                    "cost": {"base_cost": 1, "scaling": 1}}],
            "patron_perk_tier_defines": [{"id": 1, "patron_id": 1, "tier_id": 1},
                {"id": 2, "patron_id": 1, "tier_id": 2, "requirements": [
                    {"condition": "patron_perks_purchased", "patron_id": 1, "amount": 2}]}]})");
        Begin({.heroes = {{.id = 1001}}});
        user.ReadData(*Json::Parse(R"({"patrons": [
            {"patron_id": 1, "unlocked": 1, "influence_current_amount": 70}, {"patron_id": 2, "unlocked": 1}]})"));
    }

    // The member hides the free function of the same name, hence the game:: in front of the call.
    void Click(std::string_view name) { game::Click(*root, name); }
    bool CanClick(std::string_view name) { return game::CanClick(*root, name); }

    UserPatronHandler& user = UserData::Instance().PatronHandler();
    void AwaitAnswers() { server.Await(); }

    std::string asked;
    std::string answer = R"({"success": true, "okay": true})";
    std::string details = R"({"success": true, "patrons": [{"patron_id": 3, "unlocked": 0}]})";
    // Declared last because the callback uses the strings above: members are destroyed in reverse
    // order, so the server goes before them.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return call == "getpatrondetails" ? details : answer;
    }};
};

TEST_F(Patrons, SellTheirPerksTierByTier)
{
    const auto page = New<PatronPerksPanel>();
    root->addChild(page);
    page->Init(Party().Controller(), *user.GetPatronByID(1));
    page->Show();
    page->Layout(900, 560);
    EXPECT_FALSE(CanClick("buy Overtime"));
    // Nothing was bought yet, so there is nothing to give back.
    EXPECT_FALSE(CanClick("Reset Influence"));
    Click("buy Permits");
    Click("buy Permits");
    // The two levels cost 10 and 20, which leaves 40 of the 70.
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 40);
    EXPECT_TRUE(CanClick("buy Overtime")); // two levels open it
    // Costs 20 and leaves 20, while the third level of Permits would cost 40.
    Click("buy Refunds");
    EXPECT_FALSE(FindButton(*root, "buy Refunds")); // the perk has one level
    EXPECT_FALSE(CanClick("buy Permits")); // 40 are too many now
    // Buying makes no call of its own, as the purchases wait for the next save.
    EXPECT_EQ(asked, "");

    Click("Reset Influence");
    // All 50 spent points are back at once, before the server has answered.
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 70);
    EXPECT_FALSE(CanClick("buy Overtime"));
    AwaitAnswers();
    EXPECT_EQ(asked, "resetpatronperks ");
}

TEST_F(Patrons, FillAnOpenShopWhenTheWeekEnds)
{
    user.ReadInPlay(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1, "next_shop_reset": 5}]})"));
    const auto shop = New<PatronShopPanel>();
    root->addChild(shop);
    shop->Init(Party().Controller(), *user.GetPatronByID(1));
    shop->Show();
    // One second is short of the 5 until the reset, and the next frame brings the total to 32. The
    // open shop has to ask for its new items by itself, and just once.
    for (const float seconds : {1.f, 31.f})
        engine::EnterFrameManager::Instance().EnterFrame(seconds, seconds);
    AwaitAnswers();
    EXPECT_EQ(asked, "getpatrondetails ");
}

TEST_F(Patrons, KeepPerksThatTheServerHasNotHeardOf)
{
    PatronPerkDef* const permits = user.GetPatronPerks(1).at(1);
    user.PurchasePatronPerk(*permits);
    user.PurchasePatronPerk(*permits);
    // The server reports level 0 and 70 influence, as it doesn't know of the two purchases. They
    // have to be put on top of its numbers each time: level 2, and 70 - 10 - 20 = 40.
    const auto expectTwoLevels = [&](std::string_view when) {
        user.ReadInPlay(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1, "influence_current_amount": 70}],
            "patron_perks": [{"patron_perk_id": 11, "level": 0}]})")); // as after buying in the shop
        EXPECT_EQ(permits->Level, 2) << when;
        EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 40) << when;
    };
    // Collects what a save would carry, which also marks these purchases as being on their way.
    const auto sent = [this] {
        Json save;
        user.AddSaveData(save, false);
        return save["purchase_patron_perk_ids"_sym].Write();
    };
    expectTwoLevels("before they are sent");
    EXPECT_EQ(sent(), "[11,11]");
    expectTwoLevels("while a save is on its way");
    // A failed save must not lose the purchases: they still count, and the next save sends both
    // ids again.
    user.SaveFailed();
    expectTwoLevels("after it has failed");
    EXPECT_EQ(sent(), "[11,11]");
    // Once the save has succeeded the purchases are the server's to count, so the next save must
    // not repeat them.
    user.SaveFinished({});
    EXPECT_EQ(sent(), "[]");
}

TEST_F(Patrons, CountAPerkOnceWhenOnlyTheAnswerToItsSaveGotLost)
{
    PatronPerkDef* const permits = user.GetPatronPerks(1).at(1);
    user.PurchasePatronPerk(*permits);
    Json save;
    user.AddSaveData(save, false);
    user.SaveFailed();
    // The save did arrive, as the server's level, influence and last purchase show, although the
    // client was told that it failed. Adding the waiting purchase once more would give level 2 and
    // 60 - 20 = 40 influence.
    user.ReadInPlay(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1, "influence_current_amount": 60}],
        "patron_perks": [{"patron_perk_id": 11, "level": 1}], "last_patron_perk_purchase": 1})"));
    EXPECT_EQ(permits->Level, 1);
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 60);
}

TEST_F(Patrons, KeepPerksThatTheServerDoesNotTakeBack)
{
    user.ReadData(*Json::Parse(R"({"patron_perks": [{"patron_perk_id": 11, "level": 1}]})"));
    PatronPerkDef* const permits = user.GetPatronPerks(1).at(1);
    // The second level costs 20, so 50 influence is left before the reset.
    user.PurchasePatronPerk(*permits); // the server hasn't heard of this one
    answer = R"({"success": false, "failure_reason": "no"})";
    user.ResetPatronPerks(*user.GetPatronByID(1));
    EXPECT_EQ(permits->Level, 0);
    // The reset pays back both levels at once: 50 + 10 + 20 = 80.
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 80);
    AwaitAnswers();
    // After the refusal the level that the server knows is back and its 10 points are taken again.
    // The purchase it had not heard of stays undone, so 70 remain.
    EXPECT_EQ(permits->Level, 1);
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 70);
    // The refusal is expected to leave this warning in the log.
    base::Log::TakeWarnings({"resetpatronperks failed"});
}

TEST_F(Patrons, TellWhenTheServerRefusesToUnlockThem)
{
    MakeDialogLayers(*root);
    // The call itself succeeds and "okay" alone tells of the refusal, so both have to be looked
    // at.
    answer = R"({"success": true, "okay": false})";
    PatronDef& dot = *user.GetPatronByID(3);
    EXPECT_TRUE(user.UnlockPatron(dot, {}));
    // The first request is still waiting for its answer, so this one is turned down without a
    // call.
    EXPECT_FALSE(user.UnlockPatron(dot, {})); // a second click pays nothing
    AwaitAnswers();
    EXPECT_EQ(asked, "unlockpatron ");
    EXPECT_FALSE(dot.Unlocked());
    // The refusal is told in a box that the player has to close.
    EXPECT_TRUE(FindButton(*root, "Ok"));
}

TEST_F(Patrons, CostWhatTheServerTakes)
{
    MakeDialogLayers(*root);
    PatronDef& dot = *user.GetPatronByID(3);
    dot.UnlockCosts.emplace_back(*Json::Parse(R"({"soft_currency": 100})"));
    UserData::Instance().SetRedRubies(500);
    const auto unlock = [&](std::string_view told) {
        answer = told;
        user.UnlockPatron(dot, {});
        AwaitAnswers();
        return UserData::Instance().RedRubies();
    };
    // The refusal brings a new price of 200. Nothing may be paid for it, so all 500 rubies are
    // still there.
    EXPECT_EQ(unlock(R"({"success": true, "okay": false, "defines": {"patron_defines": [
        {"id": 3, "unlock_costs": [{"soft_currency": 200}]}]}})"),
        500);
    EXPECT_EQ(dot.UnlockCosts.at(0).Amount, 200);
    // The server took 150, which is neither the old price of 100 nor the new one of 200. Its
    // number decides: 500 - 150 = 350.
    EXPECT_EQ(unlock(R"({"success": true, "okay": true, "price": 150})"), 350);
}

TEST_F(Patrons, GiveBackPerksThatCostMoreThanWasShown)
{
    MakeDialogLayers(*root);
    PatronPerkDef* const permits = user.GetPatronPerks(1).at(1);
    answer = R"({"success": true, "okay": false,
        "defines": {"patron_perk_defines": [{"id": 11, "cost": {"base_cost": 15, "scaling": 1}}]}})";
    user.PurchasePatronPerk(*permits);
    Json save;
    user.AddSaveData(save, false);
    // The save carries the price that the player was shown, so that the server can compare it with
    // its own.
    EXPECT_EQ(save["purchase_patron_perk_price"_sym].To(0), 10);
    // The save succeeds as a whole but leaves out the perks. The handler then asks for the
    // purchase by a call of its own, whose answer brings the new cost of 15 and has the 10 points
    // given back.
    user.SaveFinished(*Json::Parse(R"({"success": true, "patron_perks_cost_more": true})"));
    AwaitAnswers();
    EXPECT_EQ(asked, "purchasepatronperk ");
    EXPECT_EQ(user.GetPatronByID(1)->InfluenceCurrentAmount, 70);
    EXPECT_TRUE(permits->Level == 0 && permits->PurchaseCost() == 15);
}

TEST_F(Patrons, StayUnlockedWhenOlderDetailsArrive)
{
    PatronDef& dot = *user.GetPatronByID(3);
    // Asked for before the unlocking, so its answer still describes Dot as locked and must not
    // overwrite the newer state.
    user.GetPatronDetails();
    user.UnlockPatron(dot, {});
    AwaitAnswers();
    EXPECT_TRUE(dot.Unlocked()); // else he could be paid for again
}

TEST_F(Patrons, AreChosenForTheNextAdventure)
{
    Party().GetActiveCampaignData().Clear();
    const auto choice = New<PatronSelectDisplay>();
    root->addChild(choice);
    choice->Init(Party().Controller(), nullptr);
    choice->Layout(300, 400);
    // No patron is active yet, so this choice is the current one and can't be made again.
    EXPECT_FALSE(CanClick("activate No Patron"));
    EXPECT_FALSE(CanClick("activate Dot")); // isn't unlocked
    Click("activate Ink");
    EXPECT_EQ(Party().PatronHandler().ActivePatronID(), 2);
    EXPECT_FALSE(CanClick("activate Ink"));
    EXPECT_TRUE(CanClick("activate Blot"));
    Click("activate No Patron");
    EXPECT_FALSE(Party().PatronHandler().HasPatronActive());

    // A campaign in which nothing was done yet takes no patron.
    choice->OnSelected = Bind(choice.Get(), [this] { Party().PatronHandler().SetActivePatron(nullptr); });
    // The handler above takes the choice back at once. The display has to show what the party
    // holds afterwards, so Ink can still be clicked.
    Click("activate Ink");
    EXPECT_TRUE(CanClick("activate Ink"));
}

TEST_F(Patrons, CountMonstersWhileAStarIsPointedAt)
{
    MakeDialogLayers(*root);
    GameSettings::Instance().ChallengeTrackingEnabled = true;
    const auto challenge = New<ChallengeDef>(nullptr, nullptr);
    challenge->ReadData(*Json::Parse(R"({"ref_stat": "kills", "goal": 20, "description": "Kill $goal"})"));
    const auto row = New<ChallengeListItem>();
    root->addChild(row);
    row->Init(*challenge, user.GetPatronByID(1));
    row->Layout(530, 70);
    // Setting the value alone tells nobody, and the event is what makes the row and the text
    // beside the star read it again.
    const auto count = [&](int to) {
        challenge->SetUserStatValue(to);
        UserData::Instance().EventDispatcher().FireChallengeChanged(*challenge);
    };
    row->TrackToggle().OnGamepadSelectionChanged(true);
    count(7);
    EXPECT_TRUE(Shows(*root, "7 / 20"));
    EXPECT_TRUE(Shows(*root, challenge->QuestLogTrackText()));
    // At the goal of 20 there is nothing left to track. The star disappears while it is still
    // selected, so its text has to go with it.
    count(20);
    EXPECT_FALSE(row->TrackToggle().Visible());
    EXPECT_FALSE(Shows(*root, challenge->QuestLogTrackText()));
}

}
