/*
 * Runs the season dialog and its quest rows against a made-up season, number 7, and a scripted
 * server. The fixture defines rewards, quests and progress, and keeps the strings from which the
 * server answers: `details` for getseasondetails and `purchase` for the other calls. Tests change
 * these strings before the step that asks, then compare the names collected in `asked` or the
 * texts on the screen. A second fixture adds a gamepad, whose time has to be moved along with the
 * frames.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_quest_item.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

constexpr std::int32_t season = 7;

// A season in which the player has reached the second of eight levels with rewards.
class SeasonsDialogs : public BattleParty
{
protected:
    // Definitions come first, then the party, the dialog layers and the player's progress in the
    // season and its quests. No dialog is open yet when a test begins; those that need one call
    // Open.
    SeasonsDialogs()
    {
        Logs = false;
        Define(R"({"season_defines": [{"id": 7, "name": "Autumn", "challenge_set_id": 27}],
            "season_reward_tier_defines": [{"id": 71, "season_id": 7, "tier_id": 1}],
            "season_reward_defines": [
                {"id": 701, "season_id": 7, "tier_id": 1, "name": "Gloves", "required_level": 1},
                {"id": 702, "season_id": 7, "tier_id": 1, "name": "Scarf", "required_level": 2},
                {"id": 703, "season_id": 7, "tier_id": 1, "name": "Hat", "required_level": 3},
                {"id": 704, "season_id": 7, "tier_id": 1, "name": "Boots", "required_level": 4},
                {"id": 705, "season_id": 7, "tier_id": 1, "name": "Cape", "required_level": 5},
                {"id": 706, "season_id": 7, "tier_id": 1, "name": "Muff", "required_level": 6},
                {"id": 707, "season_id": 7, "tier_id": 1, "name": "Lantern", "required_level": 7},
                {"id": 708, "season_id": 7, "tier_id": 1, "name": "Sledge", "required_level": 8}],
            "challenge_set_defines": [{"id": 27, "details": {"season_id": 7, "challenges": [
                {"challenge_id": 3001, "daily": true, "user_stat": "a", "ref_stat": "GemsSpent", "goal": 5},
                {"challenge_id": 3002, "daily": true, "user_stat": "b", "ref_stat": "GemsSpent", "goal": 5},
                {"challenge_id": 1011, "milestone": true, "user_stat": "c", "ref_stat": "GemsSpent", "goal": 5},
                {"challenge_id": 1012, "milestone": true, "user_stat": "d", "ref_stat": "GemsSpent", "goal": 6},
                {"challenge_id": 1021, "milestone": true, "user_stat": "e", "ref_stat": "GemsSpent", "goal": 7},
                {"challenge_id": 1022, "milestone": true, "user_stat": "f", "ref_stat": "GemsSpent", "goal": 8}]}}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        GameSettings::Instance().SeasonsEnabled = true;
        Read("current_season_id");
        // Stats e = 7 and f = 8 reach the goals of 1021 and 1022, so these milestones are
        // finished. 1011 is available with no progress, and 1012 isn't in the list of available
        // ones.
        user.ChallengeHandler().ReadData(*Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 27, "user_data": {
            "stats": {"e": 7, "f": 8}, "random_challenges": [3002, 3001],
            "available_milestone_challenges": [1011]}}]})"));
    }

    // `phase` becomes the key that holds the season's number, such as current_season_id or
    // preview_season_id; the rest of the answer is the same for each. At level 2 the rewards 703
    // to 708 are locked, which leaves 701 and 702 to claim. `purchased` is copied in here, so a
    // test must set it before Open.
    std::string Details(std::string_view phase) const
    {
        // Of the three entries in the history, 9999 has no definition. It checks that such quests
        // are passed over.
        return base::Concat(R"({"success": true, "okay": true, "season_details": {")", phase, R"(": 7, "season_data": [
            {"id": 7, "level": 2, "level_goal": 100, "bonus_tokens": 3, "time_to_end": 90,
            "daily_quests_replaced": [0, 0], "rewards_purchased": [)",
            purchased, R"(], "challenge_history": [
                {"season_id": 7, "challenge_id": 1021, "completed_date": "2026-10-01 10:00:00"},
                {"season_id": 7, "challenge_id": 9999, "completed_date": "2026-10-02 10:00:00"},
                {"season_id": 7, "challenge_id": 1022, "completed_date": "2026-10-03 10:00:00"}],
            "reward_items_locked": {"703": ["season_reward_locked_not_req_lvl"],
                "704": ["season_reward_locked_not_req_lvl"], "705": ["season_reward_locked_not_req_lvl"],
                "706": ["season_reward_locked_not_req_lvl"], "707": ["season_reward_locked_not_req_lvl"],
                "708": ["season_reward_locked_not_req_lvl"]}}]}})");
    }
    void Read(std::string_view phase) { user.SeasonsHandler().ReadData(*Json::Parse(Details(phase))); }

    void Offer(std::string_view quests) // of the day
    {
        user.ChallengeHandler().ReadData(*Json::Parse(base::Concat(
            R"({"challenge_sets": [{"challenge_set_id": 27, "user_data": {"random_challenges": [)", quests, "]}}]}")));
    }
    // The answer must be ready before the dialog is shown, since showing it asks for the season's
    // details. Clearing `asked` first makes that getseasondetails the first name in the list.
    void Open(std::string_view phase)
    {
        details = Details(phase);
        asked.clear();
        dialog = &GameDialogs::Instance().ShowSeasonsDialog(false);
        Await();
    }
    void Await() { server.Await(); }
    // A missing button ends only this helper, not the test that called it; the message names the
    // text that wasn't found.
    void Click(std::string_view text)
    {
        engine::DrawableButton* const button = FindButton(*root, text);
        ASSERT_TRUE(button) << text;
        button->Clicked();
    }

    UserData& user = UserData::Instance();
    SeasonsDialog* dialog = nullptr;
    std::string purchased; // the ids of rewards
    std::string details;
    std::string asked;
    // Purchases are refused unless a test says otherwise.
    std::string purchase = R"({"success": true, "okay": false})";
    // Declared after the strings that its lambda uses, so it is built after them and destroyed
    // before them.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return call == "getseasondetails" ? details : purchase;
    }};
};

std::vector<std::int32_t> IDs(const std::vector<Ref<ChallengeDef>>& quests)
{
    std::vector<std::int32_t> ids;
    for (const Ref<ChallengeDef>& quest : quests)
        ids.push_back(quest->ID);
    return ids;
}

}

// Daily quests keep the order of random_challenges, 3002 before 3001, not that of their
// definitions. Of the milestones, 1011 is the one still open, while 1021 and 1022 count as
// completed. The history yields two entries because 9999 is unknown, and season 8 yields nothing.
TEST_F(SeasonsDialogs, ListQuestsAsTheyAreOffered)
{
    const SeasonQuestTypeKey milestones{SeasonChallengeType::Milestone};
    EXPECT_EQ(IDs(SeasonQuests::FindOffered(season, {SeasonChallengeType::Daily})), (std::vector{3002, 3001}));
    EXPECT_EQ(IDs(SeasonQuests::FindOffered(season, milestones)), (std::vector{1011, 1022})); // a finished group's last
    EXPECT_EQ(SeasonQuests::CountIncomplete(season, milestones), 1);
    EXPECT_EQ(SeasonQuests::Count(season, SeasonChallengeType::Milestone).completed, 2);
    const auto completed = SeasonQuests::FindCompleted(season, milestones);
    ASSERT_EQ(completed.size(), 2u);
    EXPECT_EQ(completed.front()->ChallengeID, 1022); // the newest
    EXPECT_TRUE(SeasonQuests::FindOffered(season + 1, milestones).empty());
}

TEST_F(SeasonsDialogs, CountMonstersWhileAStarIsPointedAt)
{
    GameSettings::Instance().ChallengeTrackingEnabled = true;
    const Ref<ChallengeDef> quest = SeasonQuests::FindOffered(season, {SeasonChallengeType::Daily}).front();
    const auto row = New<SeasonQuestItem>();
    root->addChild(row);
    row->Init(*quest, SeasonQuestItem::Rewards::Hidden);
    row->OnGamepadSelectionChanged(true);
    // The value changes while the row is already selected, so Refresh has to renew the text that
    // is on display: 3 of the goal of 5.
    quest->SetUserStatValue(3);
    row->Refresh();
    EXPECT_TRUE(Shows(*root, "3 / 5"));
    EXPECT_TRUE(Shows(*root, quest->QuestLogTrackText()));
}

// The question is about 3002, the first quest offered. In the first round the new day brings only
// 3001, so Yes must not call the server. In the second round 3002 is still offered, though now in
// second place, and is replaced; going by the place would hit 3001 instead.
TEST_F(SeasonsDialogs, ReplaceOnlyTheQuestThatTheyAskedAbout)
{
    purchase = R"({"success": true, "okay": true, "random_challenges": [3001]})";
    const auto row = New<SeasonQuestItem>();
    for (const auto& [nextDay, call] : {std::pair("3001", ""), std::pair("3001, 3002", "replaceseasondaily ")}) {
        Offer("3002, 3001");
        row->Init(
            *SeasonQuests::FindOffered(season, {SeasonChallengeType::Daily}).front(), SeasonQuestItem::Rewards::Hidden);
        // One push to the right leads to the button that replaces the quest, and A asks the
        // question.
        row->OnGamepadAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {1, 0});
        row->OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
        // The day changes between the question and its answer.
        Offer(nextDay);
        asked.clear();
        Click("Yes");
        Await();
        EXPECT_EQ(asked, call);
        for (int i = 0; i < 10; ++i)
            engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f); // the question closes
    }
}

TEST_F(SeasonsDialogs, ShowTheSeasonThatBeginsMeanwhile)
{
    Open("preview_season_id"); // it begins in no time
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Season starts in"));
    // From now on the server reports the season as running. The dialog has to ask again by itself
    // within the ten seconds that follow, 100 steps of 0.1.
    details = Details("current_season_id");
    for (int i = 0; i < 100; ++i) {
        dialog->Update(0.1f);
        engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    }
    Await();
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Season ends in"));
    // Open made the first call; the second and the quests' call come from the dialog once the
    // preview has run out. Later calls aren't checked.
    EXPECT_THAT(asked, testing::StartsWith("getseasondetails getseasondetails getchallengesetdetails "));
}

TEST_F(SeasonsDialogs, OfferToTrackTheQuestsOfANewDay)
{
    GameSettings::Instance().ChallengeTrackingEnabled = true;
    Offer("");
    Open("current_season_id");
    EXPECT_FALSE(FindButton(*root, "Track All Season Quests")) << "nothing is left to track";
    Offer("3002, 3001");
    // The open dialog hears of the new quests through this event alone; it isn't opened again.
    user.EventDispatcher().FireChallengeSetsReloaded();
    EXPECT_TRUE(FindButton(*root, "Track All Season Quests"));
}

TEST_F(SeasonsDialogs, ClaimEachRewardOnce)
{
    Open("current_season_id");
    Click("page Rewards");
    Click("Claim All");
    // Clicked before the first answer has come, so it must not send a second purchase.
    Click("Claim All");
    Await();
    EXPECT_EQ(asked, "getseasondetails purchaseseasonreward ");

    purchase
        = R"({"success": true, "okay": true, "actions": [{"action": "set_season_reward_purchased", "reward_id": 701},
        {"action": "set_season_reward_purchased", "reward_id": 702}],
        "purchase_result": {"successful_purchase_ids": [701, 702]}})";
    Click("Claim All"); // refused before, so it may be tried again
    Await();
    EXPECT_TRUE(user.SeasonsHandler().HasPurchasedReward(702));
    // With 701 and 702 claimed, what remains is locked, so there is nothing for the button to do.
    EXPECT_FALSE(FindButton(*root, "Claim All"));
}

// Six of eight rewards are claimed, so the page should open at the seventh. That LEVEL 1 is
// missing from the texts shows that the list has really moved there.
TEST_F(SeasonsDialogs, OpenAtTheFirstRewardThatIsntClaimed)
{
    purchased = "701, 702, 703, 704, 705, 706";
    Open("current_season_id");
    Click("page Rewards");
    const std::string texts = ShownTexts(*root);
    EXPECT_NE(texts.find("[LEVEL 7]"), std::string::npos) << texts;
    EXPECT_EQ(texts.find("[LEVEL 1]"), std::string::npos) << texts;
}

class SeasonsWithAGamepad : public SeasonsDialogs
{
protected:
    // The console setting and the joystick's name come before Initialize, and the dialog opens
    // only afterwards, so it is built with a gamepad present.
    SeasonsWithAGamepad()
    {
        engine::EngineSettings::Instance().IsConsole = true;
        platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        gamepads.Initialize();
        Open("current_season_id");
        Play(1);
    }
    // The joystick names are static and would reach the tests that run later in the same process.
    ~SeasonsWithAGamepad() override { platform::Input::SetJoystickNames({}); }

    // Moves the frames and the gamepad manager by the same steps of 0.05, so a held button and the
    // dialog's animations age together. Play(1) makes about twenty steps.
    void Play(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f) {
            engine::EnterFrameManager::Instance().EnterFrame(0.05f, 0.05f);
            gamepads.Update(0.05f);
        }
    }

    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
};

// The tiles of one page show the rewards of the next.
TEST_F(SeasonsWithAGamepad, KeepTheRewardThatTheSummaryLedTo)
{
    dialog->GoToRewardInRewardShop(708);
    // Moving to the page takes time; the selection has to stay with 708 until it is over.
    Play(1);
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Sledge"));
}

// A purchase needs A to be held. The press begins on 701 and goes on for half a second before the
// selection moves to 702. Another second of holding must buy nothing, because the press was meant
// for the other reward. After a release, a fresh press of 1.2 seconds buys 702.
TEST_F(SeasonsWithAGamepad, ClaimOnlyTheRewardForWhichTheButtonWasPressed)
{
    dialog->GoToRewardInRewardShop(701);
    Play(1);
    gamepads.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    Play(0.5f);
    dialog->GoToRewardInRewardShop(702);
    Play(1);
    EXPECT_THAT(asked, testing::Not(testing::HasSubstr("purchase")));
    gamepads.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Up);
    gamepads.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    Play(1.2f);
    Await();
    EXPECT_THAT(asked, testing::HasSubstr("purchase"));
}

TEST_F(SeasonsDialogs, UncoverWhatTokensBring)
{
    Open("current_season_id");
    Click("page Bonus Rewards");
    purchase = R"({"success": true, "okay": true,
        "actions": [{"action": "season_spend_bonus_tokens", "season_id": 7, "bonus_tokens_after": 0}],
        "redeem_result": {"reward_ids_received": [701, 703]}})";
    // Both clicks fall before the answer, and only one call may follow, or the tokens would be
    // spent twice.
    Click("x3");
    Click("x3");
    Await();
    EXPECT_EQ(asked, "getseasondetails redeembonusseasontokens ");
    // Four seconds are enough for the rewards to be uncovered: 701 is Gloves, 703 is Hat, and
    // bonus_tokens_after gives the x0.
    for (int i = 0; i < 40; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    const std::string texts = ShownTexts(*root);
    EXPECT_NE(texts.find("[Gloves]"), std::string::npos) << texts;
    EXPECT_NE(texts.find("[Hat]"), std::string::npos) << texts;
    EXPECT_NE(texts.find("[x0]"), std::string::npos) << texts;
}

// The answer must find nobody who minds.
TEST_F(SeasonsDialogs, MayCloseWhileARewardIsClaimed)
{
    purchase
        = R"({"success": true, "okay": true, "actions": [], "purchase_result": {"successful_purchase_ids": [701]}})";
    Open("current_season_id");
    Click("page Rewards");
    Click("Claim All");
    // Closes at once while the purchase is under way; the answer arrives in Await, when its dialog
    // is gone.
    dialog->Hide(true);
    Await();
    EXPECT_FALSE(dialog->Active());
}

// The dialog is left on the Quests page while the season runs. Opened again after the season's
// end, it must not return to that page, but rewards can still be claimed.
TEST_F(SeasonsDialogs, LeaveOutQuestsOfASeasonThatIsOver)
{
    Open("current_season_id");
    Click("page Quests");
    dialog->Hide(true);
    Open("postview_season_id");
    EXPECT_FALSE(FindButton(*root, "page Quests"));
    EXPECT_TRUE(FindButton(*root, "Go to Rewards"));
    Click("Go to Rewards");
    EXPECT_TRUE(FindButton(*root, "Claim All"));
}
