/*
 * Tests the trials dialogs from finding a campaign to claiming its rewards: list, lobby, choice of
 * a hero, the form for a new campaign, the running campaign and its results. State comes as JSON
 * into the account's UserTrialsHandler, either by Read or in an answer of the fake server, and the
 * dialogs have to follow it. Calls are noted in order and stay unanswered until Await(), which
 * lets tests put news, clicks and passing time between a question and its answer. Several cases
 * are about answers that fail, get lost or come too late.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/dialogs/trials/trials_campaign_dialog.h"
#include "game/dialogs/trials/trials_complete_dialog.h"
#include "game/dialogs/trials/trials_create_dialog.h"
#include "game/dialogs/trials/trials_dialog.h"
#include "game/dialogs/trials/trials_hero_select_dialog.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// An account with two heroes. Anna waits for a party, and Bert, whose campaign is harder, too.
class TrialsDialogs : public BattleParty
{
protected:
    TrialsDialogs()
    {
        Logs = false;
        // Only the first difficulty has a cost, so a campaign on the second one starts free. Role
        // 3 has its long title for the test that moves a gamepad between the boxes. Hero 1002 gets
        // the effect with $target in its text, and hero 1001 gets none here.
        Define(R"({"trials_role_defines": [{"id": 1, "name": "Door"}, {"id": 2, "name": "Kettle"},
                {"id": 3, "name": "A trial with a long name, which is easier to hit"}],
            "trials_difficulty_defines": [
                {"id": 1, "name": "Drizzle", "zhavarr_health": 25, "cost": [{"difficulty_token_id": "normal", "count": 1}]},
                {"id": 2, "name": "Hail", "zhavarr_health": 50}],
            "hero_defines": [{"id": 1002, "properties": {"trials_effect_id": 900}}],
            "effect_defines": [{"id": 900, "description": {"desc": "Twice the gold for $target"}}]})");
        std::string potions;
        // Thirty kinds, numbered 100 to 129, more than the campaign dialog shows at once.
        for (int id = 100; id < 130; ++id)
            potions
                += base::Concat(potions.empty() ? "" : ", ", R"({"properties": {"for_trials": true}, "id": )", id, "}");
        Define(base::Concat(R"({"buff_defines": [)", potions, "]}"));
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        MakeDialogLayers(*root);
        GameSettings::Instance().TrialsRevampEnabled = true;
        Read(Open());
    }
    // The settings outlive the fixture, so the switch is put back, also after a test that has
    // failed half-way.
    ~TrialsDialogs() override { GameSettings::Instance().TrialsRevampEnabled = false; }

    static std::string Data(std::string_view more)
    {
        // Gives one member without outer braces, so that Read can wrap it and an answer can put
        // "success" and "okay" beside it. The argument must not be empty, as a comma stands before
        // it. It may repeat a key from above: CreateWithAGamepad gives the highest difficulty as 2
        // that way and counts on the later value.
        return base::Concat(R"("trials_data": {"player_name": "Eve", "highest_available_difficulty": 1,
            "difficulty_token_inventory": {"normal": 3, "any": 0}, )",
            more, "}");
    }
    // Anna's campaign as it is before one is in it, and Bert's.
    static std::string Open()
    {
        // An index of -1 for the active player means that Eve has no seat; the empty second player
        // is the one she can take.
        return Data(R"("campaigns": [
            {"campaign_id": 7, "difficulty_id": 1, "join_key": "ANNA", "host_index": 0, "players": [{"name": "Anna"}, {}], "active_player_index": -1},
            {"campaign_id": 8, "difficulty_id": 2, "join_key": "BERT", "host_index": 0, "players": [{"name": "Bert"}, {}], "active_player_index": -1}])");
    }
    static std::string InCampaign(std::string_view seat, std::string_view more = "")
    {
        // Anna is player 0 and hosts; the seat is the whole object of player 1, the account's own.
        // The other argument goes in before "players", so unless it is empty it must end with a
        // comma.
        return Data(base::Concat(
            R"("active_campaign_id": 7, "campaigns": [{"campaign_id": 7, "difficulty_id": 1, "join_key": "ANNA",
            "host_index": 0, "active_player_index": 1, )",
            more, R"("players": [{"name": "Anna", "role_id": 1, "hero_id": 1001}, )", seat, "]}]"));
    }
    static std::string NewsInFiveSeconds()
    {
        return Data(R"("refresh_seconds": 5, "active_campaign_id": 7, "campaigns": [
            {"campaign_id": 7, "difficulty_id": 1, "active_player_index": 0, "players": [{"name": "Eve"}]}])");
    }
    void Read(const std::string& data) const { trials.ReadData(Json::Parse("{" + data + "}").value()); }

    void Click(std::string_view name) { game::Click(*root, name); }
    bool CanClick(std::string_view name) { return game::CanClick(*root, name); }
    void Await() { server.Await(); }
    static void Pass(int seconds)
    {
        // One frame a second, and no answers are let in, so a call that falls due here stays under
        // way until Await().
        for (; seconds > 0; --seconds)
            engine::EnterFrameManager::Instance().EnterFrame(0, 1);
    }
    // Hands out the calls since the last time and empties the record, so a bare Asked() throws
    // away what a test doesn't look at.
    std::string Asked() { return std::exchange(asked, {}); }

    UserTrialsHandler& trials = UserData::Instance().TrialsHandler();
    std::string asked;
    std::string answer;
    std::string news; // the answer to a question for them, if it is another
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        // Both calls ask without acting, so one text can stand for what the server knows and the
        // other for its reply to an action.
        const bool isNews = call == "trialsrefreshdata" || call == "getcampaigndetails";
        return isNews && !news.empty() ? news : answer;
    }};
};

TEST_F(TrialsDialogs, JoinOnceAndWaitInTheLobby)
{
    GameDialogs::Instance().ShowTrialsDialog();
    trials.RefreshDataOnDialogOpen = false;
    // This empties the known list while the dialog is open, so both names found below have to come
    // from the answer to Join.
    Read(Data(R"("campaigns": [])"));
    trials.ReadTime = 0; // long ago
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    Click("Join a Campaign");
    Await();
    EXPECT_EQ(Asked(), "trialsrefreshdata "); // others may have begun one since the last answer
    EXPECT_FALSE(CanClick("join the selected campaign")); // nothing is selected
    engine::Drawable* const annas = FindText(*root, "Anna");
    ASSERT_TRUE(annas && FindText(*root, "Bert"));
    // The click goes to the first child of the row that holds the name, not to the text itself.
    annas->Parent()->getChildAt(0)->Events().FireMouseClick();
    answer = "{\"success\": true, \"okay\": false, \"fail_message\": \"It is full\"}";
    Click("join the selected campaign");
    // The second press comes before any answer, and one call to join must be all. After the
    // refusal the list is asked for again.
    Click("join the selected campaign");
    Await();
    EXPECT_EQ(Asked(), "trialsjoincampaign trialsrefreshdata ");
    EXPECT_TRUE(FindText(*root, "It is full"));
    EXPECT_FALSE(FindText(*root, "Assault Front"));

    answer = "{\"success\": true, \"okay\": true, " + InCampaign(R"({"name": "Eve"})") + "}";
    Click("join the selected campaign");
    Await();
    EXPECT_TRUE(FindText(*root, "Assault Front"));
    EXPECT_TRUE(CanClick("Leave"));
    EXPECT_FALSE(FindButton(*root, "Start Campaign")); // Anna leads
    // She starts; whoever waits goes along.
    Asked();
    // Both players have a role and a hero now, and the campaign has started, so the lobby has to
    // give way when it is refreshed.
    Read(InCampaign(R"({"name": "Eve", "role_id": 2, "hero_id": 1002})", R"("started": true, "ends_in": 60, )"));
    engine::DialogManager::Instance().GetActiveDialog<TrialsDialog>()->Refreshed();
    Await();
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("TrialsDialog"_sym));
}

TEST_F(TrialsDialogs, ForgetACampaignThatFilledUpMeanwhile)
{
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    Click("Join a Campaign");
    FindText(*root, "Anna")->Parent()->getChildAt(0)->Events().FireMouseClick();
    // Anna's campaign is the selected one, and the news after the refusal no longer hold it. The
    // selection must go with it instead of passing to Bert's, which nobody has chosen.
    answer = R"({"success": true, "okay": false, "fail_message": "It is full"})";
    news = "{\"success\": true, \"okay\": true, " + Data(R"("campaigns": [
        {"campaign_id": 8, "difficulty_id": 2, "join_key": "BERT", "host_index": 0, "players": [{"name": "Bert"}, {}], "active_player_index": -1}])")
        + "}";
    Click("join the selected campaign");
    Await();
    EXPECT_FALSE(FindText(*root, "Anna"));
    EXPECT_TRUE(FindText(*root, "Bert"));
    EXPECT_FALSE(CanClick("join the selected campaign"));
}

// An earlier answer was lost.
TEST_F(TrialsDialogs, FindTheLobbyOfACampaignThatWasJoinedBefore)
{
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    // Joining is refused, but the news put Eve into campaign 7. The call gets an empty callback,
    // so the dialog has to reach the lobby through the state that was read.
    answer = R"({"success": true, "okay": false, "fail_message": "You are in a campaign already"})";
    news = "{\"success\": true, \"okay\": true, " + InCampaign(R"({"name": "Eve"})") + "}";
    trials.JoinCampaign("ANNA", {});
    Await();
    EXPECT_TRUE(FindText(*root, "Assault Front"));
}

// The server refuses another campaign only at the end of the form.
TEST_F(TrialsDialogs, AskToClaimRewardsBeforeTheNextCampaign)
{
    Read(Data(R"("pending_unclaimed_campaign": 7, "campaigns": [{"campaign_id": 7, "difficulty_id": 1, "started": true,
        "rewards_locked": true, "players": [{"name": "Eve"}], "active_player_index": 0}])"));
    GameDialogs::Instance().ShowTrialsDialog();
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    Click("Create a Campaign");
    EXPECT_FALSE(dialogs.IsOpen("TrialsCreateDialog"_sym));
    // The question lies on top, so the buttons are looked for in the last active dialog alone. No
    // leads nowhere, and Yes to the results of the finished campaign.
    game::Click(*dialogs.ActiveDialogs().back(), "No");
    EXPECT_FALSE(dialogs.IsOpen("TrialsCreateDialog"_sym));
    Click("Join a Campaign");
    game::Click(*dialogs.ActiveDialogs().back(), "Yes");
    EXPECT_TRUE(dialogs.IsOpen("TrialsCompleteDialog"_sym));
}

TEST_F(TrialsDialogs, StayUpToDateThoughAnAnswerIsLost)
{
    Read(NewsInFiveSeconds());
    answer = R"({"success": true, "okay": false})";
    trials.RefreshData({}, true);
    Pass(7); // the next question is due while the first is under way
    Await();
    Asked();
    // A refusal brings no new refresh_seconds, so the handler has to choose a time by itself:
    // within 61 seconds it asks once, neither never again nor every few seconds.
    Pass(61);
    Await();
    EXPECT_EQ(Asked(), "trialsrefreshdata ");
}

TEST_F(TrialsDialogs, BelieveNoNewsThatAreOld)
{
    Read(NewsInFiveSeconds());
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    // Seven seconds run beyond the five, so a question for news goes out before Eve leaves, and
    // its answer, still with her in campaign 7, comes after the one that let her go. It must not
    // bring the campaign back.
    news = "lost";
    Pass(7);
    news = "{\"success\": true, \"okay\": true, " + NewsInFiveSeconds() + "}"; // comes last
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    Click("Abandon");
    Click("Yes");
    Await();
    EXPECT_EQ(Asked(), "trialsrefreshdata trialskickplayer trialsrefreshdata ");
    EXPECT_TRUE(FindButton(*root, "Join a Campaign"));
}

// The gamepad's menu asks for the map, which brings them, too.
TEST_F(TrialsDialogs, BelieveNoOldNewsOfTheMap)
{
    Read(NewsInFiveSeconds());
    news = "lost";
    Party().ObjectiveHandler().GetCampaignDetails({});
    Pass(1);
    news = "{\"success\": true, \"okay\": true, " + NewsInFiveSeconds() + "}"; // comes last
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    // Leaving is kicking oneself: the call takes Eve's own player.
    trials.KickPlayer(*trials.ActiveCampaign()->ActivePlayer, {});
    Await();
    EXPECT_EQ(Asked(), "getcampaigndetails trialskickplayer getcampaigndetails ");
    EXPECT_FALSE(trials.ActiveCampaign());
}

TEST_F(TrialsDialogs, SayNothingOfACampaignThatThePlayerLeaves)
{
    Read(InCampaign(R"({"name": "Eve"})"));
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    Click("Leave");
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    Click("Yes");
    Read(Open()); // the news come first
    // Eve has left on her own, so a refresh must not add a box that tells her the campaign has
    // gone.
    const std::size_t dialogs = engine::DialogManager::Instance().ActiveDialogs().size();
    engine::DialogManager::Instance().GetActiveDialog<TrialsDialog>()->Refreshed();
    EXPECT_EQ(engine::DialogManager::Instance().ActiveDialogs().size(), dialogs);
    Await();
    EXPECT_TRUE(FindButton(*root, "Join a Campaign"));
}

TEST_F(TrialsDialogs, AskBeforeSomebodyLeavesTheParty)
{
    Read(InCampaign(R"({"name": "Eve"})"));
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    GameSettings::Instance().TrialsRevampEnabled = false; // nobody pays
    Click("Choose");
    auto* const heroes = engine::DialogManager::Instance().GetActiveDialog<TrialsHeroSelectDialog>();
    ASSERT_TRUE(heroes);
    EXPECT_TRUE(FindText(*heroes, "Twice the gold for all Valdruns"));
    answer = "{\"success\": true, \"okay\": true, " + InCampaign(R"({"name": "Eve"})") + "}";
    // This hero is in the party, so the choice must first bring up a question; the call goes out
    // after Yes, not before.
    heroes->OnHeroSelected(*UserData::Instance().HeroHandler().GetHeroByID(1002));
    Await();
    EXPECT_EQ(Asked(), "");
    Click("Yes");
    Await();
    EXPECT_EQ(Asked(), "trialspickrolehero ");
}

TEST_F(TrialsDialogs, LeadAGamepadToTheSummit)
{
    engine::EngineSettings::Instance().IsConsole = true;
    trials.RefreshDataOnDialogOpen = false;
    // Buttons that take a payment are told by their name, the others by their text; an empty
    // string means that no button is selected.
    const auto first = [](const engine::Dialog& dialog) -> std::string {
        const auto* const button = dynamic_cast<engine::DrawableButton*>(dialog.GetDefaultGamepadElement());
        return !button ? "" : button->Name().starts_with("pay") ? button->Name() : button->GetText()->Text();
    };
    const auto press = [](engine::Dialog& dialog, engine::GamepadButton button) {
        return dialog.OnGamepadOwnerButton(button, engine::GamepadButtonMode::Down);
    };
    Read(InCampaign(R"({"name": "Eve"})"));
    EXPECT_EQ(first(GameDialogs::Instance().ShowTrialsDialog()), "Choose");

    // Campaign 7 runs while the rewards of campaign 8 are still unclaimed, which is what lets the
    // trigger open the results from here.
    Read(Data(R"("active_campaign_id": 7, "pending_unclaimed_campaign": 8, "campaigns": [
        {"campaign_id": 7, "difficulty_id": 1, "started": true, "ends_in": 60, "active_player_index": 0,
            "players": [{"name": "Eve", "role_id": 2, "hero_id": 1002}]},
        {"campaign_id": 8, "difficulty_id": 1, "started": true, "rewards_locked": true, "players": [{"name": "Eve"}]}])"));
    // An answer without "trials_data" leaves the state as it was read.
    answer = "{\"success\": true, \"campaign_defines\": []}";
    TrialsCampaignDialog& campaign = GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    EXPECT_EQ(first(campaign), "Start");
    EXPECT_TRUE(FindButton(campaign, "messages"));
    EXPECT_TRUE(press(campaign, engine::GamepadButton::R3));
    EXPECT_FALSE(FindButton(campaign, "messages"));
    EXPECT_TRUE(press(campaign, engine::GamepadButton::B)); // closes them, not the dialog
    EXPECT_TRUE(FindButton(campaign, "messages"));
    EXPECT_FALSE(campaign.IsHiding());

    // Rewards of the last campaign can be claimed from here, once.
    EXPECT_TRUE(press(campaign, engine::GamepadButton::RightTrigger));
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("TrialsCompleteDialog"_sym));
    // This data has no pending campaign any more, so the event has to take the claim button away.
    Read(InCampaign(R"({"name": "Eve", "role_id": 2, "hero_id": 1002})", R"("started": true, "ends_in": 60, )"));
    UserData::Instance().EventDispatcher().FireTrialsRewardClaimed(*trials.ActiveCampaign());
    EXPECT_FALSE(FindButton(campaign, "Claim Rewards"));
}

TEST_F(TrialsDialogs, ShowManyKindsOfPotions)
{
    Read(InCampaign(R"({"name": "Eve", "role_id": 2, "hero_id": 1002})", R"("started": true, "ends_in": 60, )"));
    TrialsCampaignDialog& campaign = GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    const float left = campaign.LocalToGlobal({}).x; // it slides in
    int shown = 0;
    // Walks the whole tree; the lambda is handed to itself, as it has no name inside its own body.
    // No item may lie left of the dialog.
    const auto look = [&](const auto& self, const engine::Drawable& node) -> void {
        if (dynamic_cast<const InventoryItem*>(&node)) {
            ++shown;
            EXPECT_GE(node.ScreenBounds().x, left);
        }
        for (const engine::Drawable* const child : node.GetAllChildren())
            self(self, *child);
    };
    look(look, campaign);
    // With thirty kinds defined, 4 to 29 items mean that the list is filled but draws only a part.
    EXPECT_GT(shown, 3); // the others scroll
    EXPECT_LT(shown, 30);
}

TEST_F(TrialsDialogs, KeepABonusWhoseToolTipIsRead)
{
    const std::string seat = R"({"name": "Eve", "role_id": 2, "hero_id": 1002})";
    Read(InCampaign(seat, R"("started": true, "ends_in": 60, )"));
    TrialsCampaignDialog& campaign = GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    const auto bonus = [](const auto& self, engine::Drawable& in) -> ActiveBuffBox* {
        if (auto* const box = dynamic_cast<ActiveBuffBox*>(&in))
            return box;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (ActiveBuffBox* const box = self(self, *child))
                return box;
        return nullptr;
    };
    // Holding the box keeps its address from being used again, so an equal pointer below really
    // means the same box.
    const Ref<ActiveBuffBox> read = bonus(bonus, campaign);
    ASSERT_TRUE(read);
    // Only the time left has changed, so the box must stay, or its tool tip would vanish while it
    // is read.
    Read(InCampaign(seat, R"("started": true, "ends_in": 50, )"));
    campaign.Refreshed();
    EXPECT_EQ(bonus(bonus, campaign), read);
    // Without a hero there is no effect to show.
    Read(InCampaign(R"({"name": "Eve", "role_id": 2})", R"("started": true, "ends_in": 40, )"));
    campaign.Refreshed();
    EXPECT_FALSE(bonus(bonus, campaign));
}

TEST_F(TrialsDialogs, CreateWithAGamepad)
{
    engine::EngineSettings::Instance().IsConsole = true;
    Read(Data(R"("highest_available_difficulty": 2, "campaigns": [])"));
    TrialsCreateDialog& dialog = GameDialogs::Instance().ShowTrialsCreateDialog(trials);
    std::string started;
    // Writes down each start in words: a null cost is "free", and the first start below gives "2
    // free private; ".
    dialog.OnStart = Bind(&dialog, [&started](TrialsCampaignDef& campaign, Cost* cost, bool autoStart) {
        started += base::Concat(campaign.DifficultyID, cost ? " paid" : " free", campaign.Private ? " private" : "",
            autoStart ? " auto; " : "; ");
    });
    const auto press = [&dialog](engine::GamepadButton button) {
        EXPECT_TRUE(dialog.OnGamepadOwnerButton(button, engine::GamepadButtonMode::Down));
    };
    // An impulse moves by one difficulty, and three long frames let the change finish before the
    // next button.
    const auto push = [&dialog](float x) {
        EXPECT_TRUE(
            dialog.OnGamepadOwnerAxis(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {x, 0}));
        for (int i = 0; i < 3; ++i)
            engine::EnterFrameManager::Instance().EnterFrame(1, 1);
    };
    push(1); // already the hardest
    press(engine::GamepadButton::X); // there is no second price
    EXPECT_EQ(started, "");
    // Between them, Y and the left bumper make the campaign private and turn off the automatic
    // start.
    press(engine::GamepadButton::Y);
    press(engine::GamepadButton::LeftBump);
    press(engine::GamepadButton::A);
    EXPECT_EQ(std::exchange(started, {}), "2 free private; ");

    // Showing it again must put both options back: the next start isn't private and is automatic.
    // One push to the left gives difficulty 1, which has a cost.
    dialog.Hide(true);
    dialog.Show(trials);
    push(-1);
    press(engine::GamepadButton::A);
    EXPECT_EQ(started, "1 paid auto; ");
}

TEST_F(TrialsDialogs, JoinWithAGamepad)
{
    engine::EngineSettings::Instance().IsConsole = true;
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    const auto press
        = [&](engine::GamepadButton button) { gamepad.ButtonPressed(button, engine::GamepadButtonMode::Down); };
    trials.RefreshDataOnDialogOpen = false;
    auto& dialog = GameDialogs::Instance().ShowTrialsDialog();
    // The manager passes input to its owner, so the dialog is made one by hand.
    gamepad.PushOwner(dialog);
    dialog.FinishSlide(); // nobody gets input before
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}"; // the list may be asked for anew
    Click("Join a Campaign");
    Await();
    Asked();
    EXPECT_TRUE(FindText(dialog, "BERT")); // the hardest is selected first
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {0, -1});
    EXPECT_TRUE(FindText(dialog, "ANNA"));

    press(engine::GamepadButton::RightTrigger); // A ticks boxes there, and joins nothing
    const engine::GamepadElements boxes = dialog.GetAllGamepadElements();
    // Role 3 has by far the longest title, so a search by mere nearness could pass over the second
    // box.
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {0, -1});
    EXPECT_EQ(gamepad.SelectedElement(), boxes[1]) << "the next one, however short its title is";
    // A ticks the box and the trigger leads back to the list; the empty record shows that nothing
    // was joined on the way.
    press(engine::GamepadButton::A);
    press(engine::GamepadButton::RightTrigger);
    EXPECT_EQ(Asked(), "");
    answer = "{\"success\": true, \"okay\": true, " + InCampaign(R"({"name": "Eve"})") + "}";
    press(engine::GamepadButton::A);
    Await();
    EXPECT_EQ(Asked(), "trialsjoincampaign ");
    EXPECT_TRUE(FindText(dialog, "Assault Front"));
}

TEST_F(TrialsDialogs, BeginAnewWhenTheCampaignHasEndedUnnoticed)
{
    Read(InCampaign(R"({"name": "Eve", "role_id": 2, "hero_id": 1002})", R"("started": true, "ends_in": 60, )"));
    trials.RefreshDataOnDialogOpen = true;
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    GameDialogs::Instance().ShowTrialsDialog();
    Await();
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen("TrialsCampaignDialog"_sym));
    EXPECT_TRUE(FindButton(*root, "Join a Campaign"));
}

// The adventures of the campaign come with news of it.
TEST_F(TrialsDialogs, HeedTheNewsThatComeWithTheAdventures)
{
    constexpr std::string_view seat = R"({"name": "Eve", "role_id": 2, "hero_id": 1002})";
    Read(InCampaign(seat, R"("started": true, "ends_in": 60, )"));
    trials.RefreshDataOnDialogOpen = false;
    // The details will say that Eve is in no campaign, so the dialog just opened has to give way
    // to the first one.
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    EXPECT_EQ(Asked(), "getcampaigndetails ");
    EXPECT_TRUE(FindButton(*root, "Join a Campaign")) << "it has ended";

    Read(InCampaign(seat, R"("started": true, "ends_in": 60, )"));
    // Puts a request for a refresh into the data, before "player_name". The campaign goes on, so
    // the dialog stays open and asks once more.
    answer = base::Concat(R"({"success": true, "okay": true, )",
        base::Replace(InCampaign(seat, R"("started": true, "ends_in": 60, )"), R"("player_name")",
            R"("refresh_on_dialog_open": true, "player_name")"),
        "}");
    GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    EXPECT_EQ(Asked(), "getcampaigndetails trialsrefreshdata ");
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("TrialsCampaignDialog"_sym));
}

TEST_F(TrialsDialogs, TellThatTheCampaignHasGoneWhenItCantBegin)
{
    // Eve hosts, has a role and a hero, and is alone: that is enough for the start button.
    Read(Data(R"("active_campaign_id": 7, "campaigns": [{"campaign_id": 7, "difficulty_id": 1, "host_index": 0,
        "active_player_index": 0, "players": [{"name": "Eve", "role_id": 2, "hero_id": 1002}]}])"));
    trials.RefreshDataOnDialogOpen = false;
    GameDialogs::Instance().ShowTrialsDialog();
    // The refusal itself takes the campaign away, so the lobby has lost its subject when the
    // message is due. The box must appear all the same.
    answer = "{\"success\": true, \"okay\": false, \"fail_message\": \"Too late\", " + Open() + "}";
    Click("Start Campaign");
    Click("Yes"); // though nobody else is there
    Await();
    EXPECT_EQ(Asked(), "trialsstartcampaign ");
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("PrettyMessageBox"_sym));
}

TEST_F(TrialsDialogs, TellOnceThatTheCampaignHasEnded)
{
    Read(InCampaign(R"({"name": "Eve", "role_id": 2, "hero_id": 1002})", R"("started": true, "ends_in": 60, )"));
    trials.RefreshDataOnDialogOpen = false;
    answer = "{\"success\": true, \"campaign_defines\": []}";
    TrialsCampaignDialog& campaign = GameDialogs::Instance().ShowTrialsCampaignDialog(trials);
    Await();
    Read(Open());
    const std::size_t dialogs = engine::DialogManager::Instance().ActiveDialogs().size();
    campaign.Refreshed(); // after the victory
    campaign.Refreshed(); // at the end of the day
    // Two refreshes, one box: the second must see that the end has been told.
    EXPECT_EQ(engine::DialogManager::Instance().ActiveDialogs().size(), dialogs + 1);
    Click("Ok");
    EXPECT_TRUE(campaign.IsHiding());
}

TEST_F(TrialsDialogs, ForgetDamageOfRunsThatHaveEnded)
{
    const std::string seat = R"({"name": "Eve", "role_id": 2, "hero_id": 1002})";
    Read(InCampaign(seat, R"("started": true, "ends_in": 60, )"));
    // Used again after the next Read, so reading the same campaign has to update this player and
    // not replace it.
    TrialsPlayerDef& player = *trials.ActiveCampaign()->ActivePlayer;
    Party().StatHandler().ThisResetDamageDealt = 1000;
    player.UpdateActiveAdventureDamage(&Party());
    player.UpdateActivePlayer();
    EXPECT_EQ(player.ActiveAdventureDamageDPS, 3);
    // New data from the server starts the local count again from 0.
    Read(InCampaign(seat, R"("started": true, "ends_in": 60, )"));
    EXPECT_EQ(player.ActiveAdventureDamageDPS, 0);
}

TEST_F(TrialsDialogs, ClaimAgainAfterARefusal)
{
    Read(Data(R"("pending_unclaimed_campaign": 7, "campaigns": [{"campaign_id": 7, "difficulty_id": 1, "started": true,
        "rewards_locked": true, "players": [{"name": "Anna"}, {"name": "Eve"}], "host_index": 0, "active_player_index": 1}])"));
    engine::Dialog& results
        = GameDialogs::Instance().ShowTrialsCompleteDialog(*trials.PendingUnclaimedCampaign(), false);
    EXPECT_TRUE(FindText(results, "DEFEAT!"));
    answer = "{\"success\": true, \"okay\": false, \"fail_message\": \"Not yet\"}";
    Click("Claim Rewards");
    // While the call is under way the button is off; the refusal must turn it on again, or the
    // second claim below couldn't be made.
    EXPECT_FALSE(CanClick("Claim Rewards"));
    Await();
    EXPECT_FALSE(results.IsHiding());
    answer = "{\"success\": true, \"okay\": true, " + Open() + "}";
    Click("Claim Rewards");
    Await();
    EXPECT_TRUE(results.IsHiding() || !results.Active());
    EXPECT_EQ(Asked(), "trialsclaimrewards trialsclaimrewards ");
}

}
