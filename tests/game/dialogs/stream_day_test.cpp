/*
 * Fills the panels of the stream dialog from made-up server programmes and checks what they show.
 * The fixture reads a programme into the account's UserStreamHandler, whose Def() supplies the
 * weeks and days for the panels, and its server answers calls from the strings `answer` and
 * `programme`. Answers arrive in Await(), so a test can look at a panel between a click and its
 * answer: votes and claims show at once and are corrected afterwards. A change to `programme`
 * reaches the handler with the next fetch, while ReadData() takes effect directly.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/stream/stream_challenges_panel.h"
#include "game/dialogs/stream/stream_day_panel.h"
#include "game/dialogs/stream/stream_dialog.h"
#include "game/dialogs/stream/stream_reward_display.h"
#include "game/dialogs/stream/stream_selector.h"
#include "game/dialogs/stream/stream_vote_item.h"
#include "game/dialogs/stream/stream_week_tab.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_stream_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Yesterday's question is answered, today's is open.
class StreamDay : public BattleParty
{
protected:
    // Leaves the player with one vote to give and the panel still empty; a test fills it with
    // Show().
    StreamDay()
    {
        Logs = false;
        Define(R"({"challenge_set_defines": [{"id": 28, "details": {"stream_id": 1,
            "weeks": [{"week_id": 1, "end_seconds": 7230}, {"week_id": 2}],
            "challenges": [{"challenge_id": 1, "week_id": 1, "user_stat": "a", "ref_stat": "GemsSpent", "goal": 5},
                {"challenge_id": 2, "week_id": 2, "user_stat": "b", "ref_stat": "GemsSpent", "goal": 5}]}}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        handler.ReadData(*Json::Parse(base::Concat("{", Programme(1, 0, false), "}")));
        root->addChild(panel);
    }

    // Day 1 has a result and no ends_in: Soup has the player's vote but lost 30 to 70, and a
    // reward is waiting. Day 2 runs for another 60 seconds, with `votes` as the player's votes for
    // Left. The text is a bare JSON member, so that it can stand beside "success" in a server
    // answer; ReadData() needs the outer braces added.
    static std::string Programme(int available, int votes, bool claimed)
    {
        return base::Concat(R"("stream_vote_dialog_data": {"available_votes": )", available,
            R"(, "ends_in": 900, "weeks": {"1": {"days": {
                "1": {"answers": ["Tea", "Soup"], "votes": [0, 1], "vote_1_percent": 70, "vote_2_percent": 30,
                    "reward_texts": ["Cup", "Bowl"], "reward_is_available": true, "reward_is_claimed": )",
            claimed ? "true" : "false", R"(},
                "2": {"answers": ["Left", "Right"], "votes": [)",
            votes, R"(, 0], "ends_in": 60, "reward_texts": ["Boot"]}}}}})");
    }
    void Show(std::int32_t day)
    {
        panel->Init(*handler.Def()->Weeks.Get(1)->Days.Get(day));
        panel->Layout(700, 500);
    }
    // A failed ASSERT_TRUE leaves just this function, so the calling test goes on without the
    // click.
    void Click(std::string_view text)
    {
        engine::DrawableButton* const button = FindButton(*panel, text);
        ASSERT_TRUE(button && button->Enabled()) << text;
        button->Clicked();
    }
    void Await() { server.Await(); }
    bool Shows(std::string_view text) const { return Shows(*panel, text); }
    // Compares whole texts, not parts of them. An invisible drawable ends the search for its whole
    // branch, so a text counts as shown when each parent up to `in` is visible too.
    static bool Shows(const engine::Drawable& in, std::string_view text)
    {
        return in.Visible()
            && (in.Text() == text || std::ranges::any_of(in.GetAllChildren(), [text](const engine::Drawable* child) {
                   return Shows(*child, text);
               }));
    }

    // Goes depth first and compares the definitions by address. Unlike Shows() it finds hidden
    // drawables as well.
    static const engine::Drawable* FindPicture(const engine::Drawable& in, const engine::GraphicDef* graphic)
    {
        if (in.Graphic() == graphic)
            return &in;
        for (const engine::Drawable* const child : in.GetAllChildren())
            if (const engine::Drawable* const found = FindPicture(*child, graphic))
                return found;
        return nullptr;
    }

    UserStreamHandler& handler = UserData::Instance().StreamHandler();
    Ref<StreamDayPanel> panel = New<StreamDayPanel>();
    std::string answer = R"({"success": true, "okay": false})";
    std::string programme = Programme(1, 0, false);
    std::string asked;
    // Declared after the strings that the lambda reads, so it is built after them and destroyed
    // before them. `asked` collects the names of the calls in order, each followed by a space.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return call == "getstreamweekvotedetails" ? base::Concat(R"({"success": true, )", programme, "}") : answer;
    }};
};

}

// A vote is counted before the server has agreed. Whatever happens meanwhile, the panel has to end
// with what the last programme says.
TEST_F(StreamDay, TakesBackARefusedVote)
{
    Show(2);
    Click("Vote!");
    EXPECT_TRUE(Shows("Your Votes: 1"));
    EXPECT_FALSE(FindButton(*panel, "Vote!")->Enabled()) << "that was the only vote";
    Await();
    EXPECT_FALSE(Shows("Your Votes: 1"));

    // Here new data arrives between the click and the refusal and has already reset the counts.
    // The refusal must not give the vote back a second time, which would make 2 votes available
    // instead of 1.
    Click("Vote!");
    handler.ReadData(*Json::Parse(base::Concat("{", Programme(1, 0, false), "}"))); // knows nothing of the vote
    Await();
    EXPECT_EQ(handler.Def()->AvailableVotes(), 1);
    EXPECT_TRUE(Shows("Your Votes: 0"));

    // The refusal would take the vote away, but the programme fetched with it lists the vote as
    // cast, and that has the last word.
    programme = Programme(0, 1, false); // the vote was cast before, and the answer got lost
    Click("Vote!");
    Await();
    EXPECT_TRUE(Shows("Your Votes: 1"));

    // Back to one free vote, so that the button can be pressed again for the vote that is
    // accepted.
    handler.ReadData(*Json::Parse(base::Concat("{", Programme(1, 0, false), "}")));
    Show(2);
    answer = R"({"success": true, "okay": true})";
    asked.clear();
    Click("Vote!");
    Await();
    EXPECT_EQ(asked, "caststreamvote getstreamweekvotedetails ");
    EXPECT_TRUE(Shows("Your Votes: 1"));
}

// Voting for the loser doesn't cost the reward: the panel names Soup as beaten and still offers
// "Claim!".
TEST_F(StreamDay, PaysForTheAnswerThatWon)
{
    Show(1);
    EXPECT_TRUE(Shows("Cup") && Shows("Bowl") && Shows("Soup did not win the vote."));
    // The claim button must also be among the elements that a gamepad can select, not just be
    // clickable.
    const engine::GamepadElements selectable = engine::GamepadManager::Instance().GetAllChildrenElements(*panel);
    EXPECT_NE(std::ranges::find(selectable, FindButton(*panel, "Claim!")), selectable.end());
    Click("Claim!");
    EXPECT_TRUE(Shows("Claimed"));
    Await();
    EXPECT_FALSE(Shows("Claimed")) << "refused";

    answer = R"({"success": true, "okay": true, "loot_details": [{"add_soft_currency": 10}]})";
    // The programme is fetched again after the claim, so it has to say "claimed" as well, or it
    // would undo what the click showed.
    programme = Programme(1, 0, true);
    asked.clear();
    Click("Claim!");
    Await();
    EXPECT_EQ(asked, "claimstreamvotereward getstreamweekvotedetails ");
    EXPECT_TRUE(Shows("Claimed") && Shows("Soup did not win the vote."));
}

// A roll of 3 has to pick the third sequence, index 2, and rest on the last of its two frames,
// index 1. Without a roll the picture stays at sequence 0, frame 0.
TEST_F(StreamDay, ShowsTheFaceThatWasRolled)
{
    const auto die = New<engine::GraphicDef>(); // of three rolls, and still loading
    die->ID = 90001;
    for (int roll = 0; roll < 3; ++roll) {
        die->Sequences.push_back(New<engine::SpriteSequenceDef>());
        for (int frame = 0; frame < 2; ++frame)
            die->Sequences.back()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
    }
    engine::GraphicFactory::Instance().AddGraphicDef(die);
    const auto reward = New<StreamRewardDisplay>();
    root->addChild(reward);
    // Reads the day with the given state, shows its first reward and returns the sequence and
    // frame of the die, or -1 for both if the die isn't there.
    const auto shown = [&](std::string_view state) {
        handler.ReadData(*Json::Parse(base::Concat(R"({"stream_vote_dialog_data": {"weeks": {"1": {"days": {"1": {
            "answers": ["Tea", "Soup"], "vote_1_percent": 70, "vote_2_percent": 30, "reward_texts": ["Cup", "Bowl"],
            "reward_graphic_ids": [90001, 0], "reward_is_available": true, )",
            state, "}}}}}}")));
        reward->Init(*handler.Def()->Weeks.Get(1)->Days.Get(1), 0);
        // Comes after Init() on purpose: in the first call the sequence is chosen while the
        // graphic is still loading and has to hold once it is loaded.
        die->SetLoaded();
        const engine::Drawable* const picture = FindPicture(*reward, die);
        return picture ? std::pair(picture->GetSequence(), picture->CurrentFrame()) : std::pair(-1, -1);
    };
    EXPECT_EQ(shown(R"("reward_is_claimed": true, "properties": {"dice_roll": 3})"), std::pair(2, 1));
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u) << "it has no file";
    // The same display is used again, so the roll from before must be forgotten.
    EXPECT_EQ(shown(R"("reward_is_claimed": false)"), std::pair(0, 0)) << "of another day";
}

// The tab picks today's day by itself, keeps a day that was chosen by hand over a new Init(), and
// forgets the choice in BeginAnew().
TEST_F(StreamDay, OpensOnTodaysQuestion)
{
    const Ref<StreamWeekTab> tab = New<StreamWeekTab>();
    root->addChild(tab);
    tab->Layout(900, 500);
    const auto open = [&] {
        tab->Init(*handler.Def()->Weeks.Get(1));
        tab->Show();
    };
    open();
    EXPECT_TRUE(Shows(*tab, "Left"));
    tab->Hide();
    handler.ReadData(*Json::Parse(R"({"stream_vote_dialog_data": {"weeks": {"1": {"days": {
        "1": {"answers": ["Tea", "Soup"]}, "2": {"answers": ["Left", "Right"]},
        "3": {"answers": ["Up", "Down"], "ends_in": 900}}}}}})"));
    // Three steps of 61 make 183, well past the 60 that day 2 had left at first and well short of
    // the 900 of day 3.
    for (int i = 0; i < 3; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(0, 61);
    open();
    EXPECT_TRUE(Shows(*tab, "Up"));
    tab->GoToDay(*handler.Def()->Weeks.Get(1)->Days.Get(2));
    open(); // with new data on the same day
    EXPECT_TRUE(Shows(*tab, "Left"));
    // The cast is to a reference, so it throws and fails the test if the default element is
    // something other than a selector.
    const auto selected = [&] { return dynamic_cast<StreamSelector&>(*tab->GetDefaultGamepadElement()).Day()->ID; };
    EXPECT_EQ(selected(), 2);
    // Without this the tab would open on day 2 again, as it did just before.
    tab->BeginAnew();
    open();
    EXPECT_TRUE(Shows(*tab, "Up"));
    EXPECT_EQ(selected(), 3);
    tab->Hide();
}

// "Bed?" isn't in the data that is read before the dialog opens. It can show up only if the open
// dialog fetches a programme when a question ends.
TEST_F(StreamDay, AsksTheNewQuestionsWhileItIsOpen)
{
    // Changes what the server will say next; the handler knows nothing of it until the next fetch.
    const auto tell = [this](std::string_view days) {
        programme = base::Concat(R"("stream_vote_dialog_data": {"weeks": {"1": {"days": {)", days, "}}}}");
    };
    // Passes 183 in three steps, beyond an ends_in of 60 but short of one of 600, and then lets
    // the server answer what was asked on the way.
    const auto passMidnight = [this] {
        for (int i = 0; i < 3; ++i)
            engine::EnterFrameManager::Instance().EnterFrame(0, 61);
        Await();
    };
    tell(R"("1": {"question": "Tea?", "ends_in": 60}, "2": {"question": "Soup?", "starts_in": 60, "ends_in": 600})");
    handler.ReadData(*Json::Parse(base::Concat("{", programme, "}")));
    GameDialogs::Instance().ShowStreamDialog();
    Await();
    EXPECT_TRUE(Shows(*root, "Tea?"));
    tell(R"("2": {"question": "Soup?", "ends_in": 60}, "3": {"question": "Bed?", "starts_in": 60, "ends_in": 600})");
    passMidnight();
    EXPECT_TRUE(Shows(*root, "Soup?"));
    tell(R"("3": {"question": "Bed?", "ends_in": 60})");
    passMidnight();
    EXPECT_TRUE(Shows(*root, "Bed?"));
}

// The fixture's programme has a reward waiting in week 1. The new one names just week 2, so week 1
// must no longer count.
TEST_F(StreamDay, HasNothingToClaimOnceTheServerHasForgottenIt)
{
    EXPECT_TRUE(handler.Def()->RewardAvailable());
    handler.ReadData(
        *Json::Parse(R"({"stream_vote_dialog_data": {"weeks": {"2": {"days": {"1": {"ends_in": 60}}}}}})"));
    EXPECT_FALSE(handler.Def()->RewardAvailable());
}

// The server's times replace the old ones although hardly any frame time has passed: day 2 had 600
// left and is over at once, and day 3 opens without its 600 being waited for.
TEST_F(StreamDay, AsksTodaysQuestionAfterTheMachineHasSlept)
{
    // Returns the IDs of the active week and day after two short frames, or 0 and 0 when no day is
    // active.
    const auto wakeWith = [this](std::string_view weeks) {
        handler.ReadData(*Json::Parse(base::Concat(R"({"stream_vote_dialog_data": {"weeks": )", weeks, "}}")));
        for (int pass = 0; pass < 2; ++pass)
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
        const StreamDayDef* const today = handler.Def()->ActiveDay();
        return today ? std::pair(today->Week->ID, today->ID) : std::pair(0, 0);
    };
    EXPECT_EQ(wakeWith(R"({"1": {"days": {"2": {"ends_in": 600}, "3": {"starts_in": 600, "ends_in": 900},
        "4": {"starts_in": 900, "ends_in": 1200}}}})"),
        std::pair(1, 2));
    EXPECT_EQ(wakeWith(R"({"1": {"days": {"2": {"starts_in": 0, "ends_in": 0}, "3": {"starts_in": 0, "ends_in": 200},
        "4": {"starts_in": 200, "ends_in": 500}}}})"),
        std::pair(1, 3));
    // Week 1 is missing here, so its day 3 must not stay active although it had 200 left.
    EXPECT_EQ(wakeWith(R"({"2": {"days": {"1": {"starts_in": 0, "ends_in": 300}}}})"), std::pair(2, 1));
}

// Week 2 starts in 900: its button is there but can't be pressed. The data is both read and
// served, so a fetch by the dialog changes nothing.
TEST_F(StreamDay, KeepsComingWeeksClosed)
{
    programme = R"("stream_vote_dialog_data": {"weeks": {"1": {"days": {"1": {"ends_in": 60}}},
        "2": {"days": {"1": {"starts_in": 900, "ends_in": 960}}}}})";
    handler.ReadData(*Json::Parse(base::Concat("{", programme, "}")));
    GameDialogs::Instance().ShowStreamDialog();
    Await();
    EXPECT_TRUE(FindButton(*root, "Week 1")->Enabled());
    EXPECT_FALSE(FindButton(*root, "Week 2")->Enabled());
}

TEST_F(StreamDay, LeadsAGamepadFromTheOverviewToTheAnswers)
{
    engine::EngineSettings::Instance().IsConsole = true;
    programme = Programme(1, 0, false);
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(GameDialogs::Instance().ShowStreamDialog());
    Await();
    FindButton(*root, "Vote Now!")->Clicked();
    EXPECT_TRUE(dynamic_cast<StreamVoteItem*>(gamepad.SelectedElement()));

    // Pushes the stick once and returns the ID of the day then selected, or 0 if the selection
    // isn't a day.
    const auto push = [&](Vector2 stick) {
        gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick);
        const auto* const selector = dynamic_cast<StreamSelector*>(gamepad.SelectedElement());
        return selector && selector->Day() ? selector->Day()->ID : 0;
    };
    // It takes two pushes to the left to get from the answers to the list of days, so the result
    // of the first isn't looked at.
    push({-1, 0});
    EXPECT_EQ(push({-1, 0}), 2) << "back to the day whose answers these are";
    EXPECT_EQ(push({0, 1}), 1);
    EXPECT_TRUE(Shows(*root, "Tea")) << "passing a day shows it";
    // A goes on from the selected day to its answers.
    gamepad.ButtonPressed(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(dynamic_cast<StreamVoteItem*>(gamepad.SelectedElement()));

    // Day 1 was shown last, but coming back from the overview leads to today's day 2.
    gamepad.ButtonPressed(engine::GamepadButton::LeftBump, engine::GamepadButtonMode::Down);
    gamepad.ButtonPressed(engine::GamepadButton::RightBump, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(Shows(*root, "Left")) << "from the overview to today's question";
    // Up to day 1 again, where Y claims the reward. "Claimed" shows without waiting for the
    // server.
    push({0, 1});
    gamepad.ButtonPressed(engine::GamepadButton::Y, engine::GamepadButtonMode::Down);
    EXPECT_TRUE(Shows(*root, "Claimed"));
}

// A week's text depends on three things: whether the account has the challenge set, whether the
// set lists the week, and how many seconds the week has left.
TEST_F(StreamDay, TellsHowLongAWeeksChallengesLast)
{
    const auto challenges = New<StreamChallengesPanel>();
    root->addChild(challenges);
    // The week definition carries nothing but its ID, so the times can come only from the
    // challenge set.
    const auto shown = [&](std::int32_t id) {
        const auto week = New<StreamWeekDef>();
        week->ID = id;
        challenges->Init(*week);
        challenges->Layout(700, 500);
        return challenges->getChildAt(0)->Text();
    };
    EXPECT_EQ(shown(1), "Coming soon");
    UserData::Instance().ChallengeHandler().ReadData(
        *Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 28, "user_data": {}}]})"));
    handler.ReadData(*Json::Parse(R"({"stream_vote_dialog_data": {"challenge_set_id": 28}})"));
    // 7230 seconds are 2 hours and 30 seconds, and the seconds are dropped. Week 2 is listed
    // without an end and counts as expired; week 3 isn't listed.
    EXPECT_EQ(shown(1), "Time left: 2 hours 0 minutes");
    EXPECT_EQ(shown(2), "Challenges expired");
    EXPECT_EQ(shown(3), "Coming soon");

    // Week 3 was shown last. Week 1 has to be back before the event, which must refresh the panel
    // without another Init(): stat "a" is 3 of the goal of 5.
    shown(1);
    UserChallengeHandler& sets = UserData::Instance().ChallengeHandler();
    sets.ReadData(*Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 28, "user_data": {"stats": {"a": 3}}}]})"));
    UserData::Instance().EventDispatcher().FireChallengeSetsReloaded();
    EXPECT_TRUE(Shows(*challenges, "3 / 5"));
}
