/*
 * Checks the guide quest page and the handler behind it: which quests stand on which tab, how
 * rewards are claimed and what happens when the server refuses. The fixture defines four quests,
 * starts a battle and then reads the player's progress, leaving quests 2 and 3 to be claimed.
 * Tests either build the page themselves or call the handler directly, and let pending requests be
 * answered before looking at the results.
 */
#include "base/log.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "game/dialogs/collections/guide_quest_page.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/completion/user_completion_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// One quest to do, two whose rewards wait, a claimed one.
class GuideQuests : public BattleParty
{
protected:
    GuideQuests()
    {
        Logs = false;
        Define(R"({"collection_quest_defines": [
            {"collection_quest_id": 1, "name": "Walk", "required_amount": 100},
            {"collection_quest_id": 2, "name": "Run", "type": 0, "quest_set_id": 7},
            {"collection_quest_id": 3, "name": "Jump", "type": 2, "quest_set_id": 1},
            {"collection_quest_id": 4, "name": "Sit"}]})");
        Begin({.heroes = {{.id = 1001}}});
        quests.ReadData(*Json::Parse(R"({"guidequest": [{"id": 1, "progress": 40}, {"id": 2, "complete": 1},
            {"id": 3, "complete": 1}, {"id": 4, "complete": 1, "rewards_claimed": 1}]})"));
    }

    // The names of the quests on this tab, from the first to the last.
    std::string Shown(std::string_view tab)
    {
        // Clicks the tab only if its button exists and is enabled, so asking for the tab that is
        // already open simply reads the page. A misspelt tab would also read the current page, and
        // shows up through the names returned.
        if (engine::DrawableButton* const button = FindButton(*root, tab); button && button->Enabled())
            button->Clicked();
        std::string names;
        Collect(*page, names);
        return names;
    }
    static void Collect(const engine::Drawable& in, std::string& names)
    {
        // Texts must match in full, so a longer text that merely contains a name is not counted.
        // Names are added in tree order, which is how the tests notice sorting.
        for (const char* const name : {"Walk", "Run", "Jump", "Sit"})
            if (in.Visible() && in.Text() == name)
                names += std::string(name) + " ";
        for (const engine::Drawable* const child : in.GetAllChildren())
            if (in.Visible())
                Collect(*child, names);
    }
    void AwaitAnswers() { server.Await(); }
    static bool RewardsAreShown() { return engine::DialogManager::Instance().IsOpen("GuideQuestRewardDialog"_sym); }

    // Bound before the constructor body runs, so the base class must already have created the
    // handler, and that handler must stay the same object through Define and Begin.
    GuideQuestHandler& quests = *GuideQuestHandler::Existing();
    Ref<GuideQuestPage> page;
    std::string asked;
    std::string answer;
    // Logs the name of each call with a trailing space and returns the current answer, so an
    // answer must be in place before the request is dealt with.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};

TEST_F(GuideQuests, StandOnThreeTabs)
{
    page = New<GuideQuestPage>(quests);
    root->addChild(page);
    page->Layout(1260, 620);
    EXPECT_EQ(Shown("To Do"), "Walk ");
    EXPECT_TRUE(FindButton(*page, "To Claim"));
    // The button for claiming everything belongs to the second tab and must not show on the first.
    EXPECT_FALSE(FindButton(*page, "CLAIM ALL"));
    EXPECT_EQ(Shown("To Claim"), "Jump Run "); // gold first
    EXPECT_TRUE(FindButton(*page, "CLAIM ALL"));
    EXPECT_EQ(Shown("Claimed"), "Sit ");
    // Three of four quests are complete, which gives 0.75. Claimed and unclaimed ones count alike,
    // and the 40 of 100 steps of "Walk" add nothing.
    EXPECT_FLOAT_EQ(quests.GetProgress(false), 0.75f);
}

TEST_F(GuideQuests, AreClaimedWithAGamepad)
{
    answer = R"({"success": true, "okay": false})";
    engine::EngineSettings::Instance().IsConsole = true;
    page = New<GuideQuestPage>(quests);
    root->addChild(page);
    page->Layout(1260, 620);
    const auto press
        = [&](engine::GamepadButton button) { return page->ButtonPressed(button, engine::GamepadButtonMode::Down); };
    EXPECT_FALSE(press(engine::GamepadButton::X)); // nothing to claim on the first tab
    // Moves on to the tab with rewards, where the button refused a moment ago is accepted. Both
    // waiting quests are then claimed with a single call.
    EXPECT_TRUE(press(engine::GamepadButton::RightTrigger));
    EXPECT_TRUE(press(engine::GamepadButton::X));
    AwaitAnswers();
    EXPECT_EQ(asked, "claimcollectionquestrewards ");
}

TEST_F(GuideQuests, GiveTheirRewardsOnce)
{
    answer = R"({"success": true, "okay": true, "awarded_items": {"loot_details": [{"add_soft_currency": 25}]},
        "guidequest": [{"id": 2, "complete": 1, "rewards_claimed": 1}, {"id": 3, "complete": 1}]})";
    quests.Claim(2);
    // The second claim comes before the answer to the first and must not send another request. The
    // answer marks quest 2 as claimed and leaves quest 3 open, so unclaimed quests remain.
    quests.Claim(2);
    AwaitAnswers();
    EXPECT_EQ(asked, "claimcollectionquestrewards ");
    EXPECT_TRUE(RewardsAreShown());
    EXPECT_TRUE(GuideQuestHandler::GetHasUserClaimedQuest(2));
    EXPECT_TRUE(GuideQuestHandler::UserHasUnclaimedQuests());
}

TEST_F(GuideQuests, TellThatTheyAreDoneAlsoWithoutRewards)
{
    // Neither items nor quest data are in this answer, yet a successful claim still has to open
    // the reward dialog.
    answer = R"({"success": true, "okay": true})";
    quests.Claim(2);
    AwaitAnswers();
    EXPECT_TRUE(RewardsAreShown());
}

TEST_F(GuideQuests, StayWhenAClaimFails)
{
    for (const char* const failed : {R"({"success": false})", R"({"success": true, "okay": false})"}) {
        answer = failed;
        // Without an id the claim covers all waiting quests. Whether the call fails or is merely
        // refused, they must stay claimable; the refusal leaves no warning, so one is expected
        // over both rounds.
        quests.Claim();
        AwaitAnswers();
        EXPECT_FALSE(RewardsAreShown());
        EXPECT_TRUE(GuideQuestHandler::UserHasUnclaimedQuests());
    }
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u); // of the first call
}

TEST_F(GuideQuests, CanBeReadWhileNothingElseLoads)
{
    answer = R"({"success": false})"; // to the collections and the shop
    UserCompletionHandler& completion = UserData::Instance().CompletionHandler();
    completion.RefreshData();
    // Loading ends when the answers are in, even if they are failures; otherwise one failed
    // request would keep the quests read earlier out of reach.
    EXPECT_FALSE(completion.IsLoaded());
    AwaitAnswers();
    EXPECT_TRUE(completion.IsLoaded());
    EXPECT_TRUE(GuideQuestHandler::UserHasUnclaimedQuests());
    EXPECT_FALSE(base::Log::TakeWarnings().empty());
}

}
