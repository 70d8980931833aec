/*
 * Tests two dialogs that offer time gates, TimeGateDialog2 and the plain TimeGateDialog, and the
 * scroll panel that sorts and filters gates. JSON goes into the account's UserTimeGateHandler, the
 * dialogs build themselves from it, and tests press buttons by name and look at what then stands
 * on the screen. Calls to the server are noted in one string and answered with text that a test
 * has set, so that text has to be in place before the press that leads to the call.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/timegate/time_gate_dialog.h"
#include "game/dialogs/timegate/time_gate_dialog2.h"
#include "game/dialogs/timegate/time_gate_scroll_panel.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// A party that is on no adventure, and three gates. Marta is hired.
class TimeGateDialogs : public BattleParty
{
protected:
    TimeGateDialogs()
    {
        Logs = false;
        Define(R"({"campaign_defines": [{"id": 17, "properties": {"is_time_gate": true}}],
            "adventure_defines": [{"id": 9301, "campaign_id": 17, "name": "Last Year's Soup"}]})");
        // Only hero 1001 is hired, so of the gates for 1001, 1002 and 1003 just the first leads to
        // an owned hero.
        Begin({.heroes = {{.id = 1001}}});
        Party().ObjectiveHandler().EndAdventure();
        MakeDialogLayers(*root);
    }

    // With the second half of "time_gates".
    static std::string Details(std::string_view more)
    {
        // The argument goes in as further members of "time_gates" after a comma, so it must hold
        // at least one complete member and no comma at its ends. The gates cost 6, 6 and 3 pieces.
        return base::Concat(R"({"success": true, "okay": true, "time_gates": {"time_gate_available": {
            "time_to_free_gate": 9000, "available_valdruns": [)",
            Gate(1001, 6), ", ", Gate(1002, 6), ", ", Gate(1003, 3), "]}, ", more, "}}");
    }
    static std::string Gate(int hero, int cost)
    {
        // The hero's number serves as popularity as well, so 1003 is the most popular; the test of
        // the list counts on that.
        return base::Concat(R"({"valdrun_id": )", hero, R"(, "adventure_id": 9301, "objective_levels": [50, 75],
            "rewards": [[{"reward": "red_rubies", "amount": 5}], [], []], "cost": )",
            cost, R"(, "sort_stats": {"popularity": )", hero, "}}");
    }
    static std::string OpenGate(std::string_view claimed)
    {
        // An open gate comes together with the list of available ones, as Details wraps both. The
        // argument is a JSON array that tells which levels' rewards are claimed.
        return Details(base::Concat(
            R"("time_gate_open": {"valdrun_id": 1002, "adventure_id": 9301, "objective_levels": [50, 75],
                "time_to_close": 9000, "rewards": [[], [], []], "rewards_claimed": )",
            claimed, R"(, "variant_adventure_details": {"name": "Damp"}})"));
    }

    TimeGateDialog2& Show(const std::string& details)
    {
        handler.ReadData(*Json::Parse(details));
        return GameDialogs::Instance().ShowTimeGateDialog(UserData::Instance(), Party().Controller());
    }
    void LetItAnswer() const { server.Await(); }
    void Click(std::string_view name)
    {
        // Twenty frames of 0.1 make two seconds for boxes to close. Since answers are let in here,
        // a test that needs a call to stay unanswered presses the button through Clicked()
        // instead.
        game::Click(*root, name);
        LetItAnswer();
        for (int i = 0; i < 20; ++i) // until boxes have left
            engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    }
    std::string Playable()
    {
        std::string names;
        for (const std::string_view name : {"Complete Area 50", "Complete Area 75", "Damp", "Free Play"})
            if (CanClick(*root, base::Concat("play ", name)))
                names += base::Concat(name, ", ");
        return names;
    }

    UserTimeGateHandler& handler = UserData::Instance().TimeGateHandler();
    std::string asked;
    std::string answer;
    std::string news; // else "gettimegatedetails" gets the same answer
    // Declared after the strings that its lambda uses, so they are built before it and destroyed
    // after it.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return call == "gettimegatedetails" && !news.empty() ? news : answer;
    }};
};

TEST_F(TimeGateDialogs, OpenAGateForItsPieces)
{
    TimeGateDialog2& dialog = Show(Details(R"("time_gate_key_pieces": 5)"));
    Click("View Available Time Gates");
    TimeGateData& gate = *handler.AvailableGates()[1];
    dialog.TimeGateClicked(gate);
    Click("Okay"); // there are too few
    EXPECT_EQ(asked, "");

    struct : base::Object {
        void Count() { ++count; }
        int count = 0;
    } opened; // as challenges count it
    // Connected before the refused attempt, so the count of 1 at the end shows that a refusal
    // doesn't count as an opening.
    UserData::Instance().EventDispatcher().TimeGateOpened.Add(Bind<&decltype(opened)::Count>(&opened));
    handler.GatePieces = 6;
    // With news empty, the question after the refusal gets this refusal again, and the dialog has
    // to keep the gates it knows.
    answer = R"({"success": true, "okay": false, "fail_message": "Not on a Monday"})";
    dialog.TimeGateClicked(gate);
    Click("Open");
    EXPECT_EQ(asked, "opentimegate gettimegatedetails ");
    EXPECT_TRUE(FindText(*root, "Not on a Monday"));
    Click("Ok");
    EXPECT_TRUE(FindButton(*root, "View Available Time Gates"));

    answer = OpenGate("[false, false, false]");
    dialog.TimeGateClicked(gate);
    Click("Open");
    // No reward is claimed yet, so the first level has to be completed before the second, the
    // variant or free play can be pressed.
    EXPECT_EQ(Playable(), "Complete Area 50, ");
    EXPECT_FALSE(FindButton(*root, "View Available Time Gates"));
    EXPECT_EQ(opened.count, 1);
}

TEST_F(TimeGateDialogs, PayOnlyWhatWasAskedFor)
{
    TimeGateDialog2& dialog = Show(Details(R"("time_gate_key_pieces": 20)"));
    Click("View Available Time Gates");
    // The Ref keeps this gate alive whatever the next ReadData does with the list.
    const Ref<TimeGateData> free = handler.AvailableGates()[1];
    free->Cost = 0;
    dialog.TimeGateClicked(*free);
    // The same gate costs 6 again, and 20 pieces would pay for it, but the box on the screen has
    // offered it for nothing. Open must not send the call at the new price.
    handler.ReadData(*Json::Parse(Details(R"("time_gate_key_pieces": 20)"))); // the weekend is over
    Click("Open");
    EXPECT_EQ(asked, "");
    Click("Okay");

    answer = OpenGate("[false, false, false]");
    dialog.TimeGateClicked(*handler.AvailableGates()[1]);
    // Clicked() leaves the call unanswered, and the frames only let the box go, so the next gate
    // is pressed while the first is still being opened.
    FindButton(*root, "Open")->Clicked();
    for (int i = 0; i < 20; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    dialog.TimeGateClicked(*handler.AvailableGates()[0]); // before the server has answered
    EXPECT_FALSE(FindButton(*root, "Open"));
    Click("FAQ");
    EXPECT_EQ(asked, "opentimegate ");
}

TEST_F(TimeGateDialogs, WaitBeforeTheyAskAServerAgainThatKnowsNothingNew)
{
    answer = R"({"success": true, "okay": true, "time_gates": {"time_gate_key_pieces": 1}})";
    // Ten rounds of ten frames of 0.12 make 12 seconds, with the answer let in after every round.
    // A dialog that asked again as soon as an answer came without gates would leave several calls
    // here.
    const auto expectOneCall = [&](engine::Dialog& dialog) {
        asked.clear();
        for (int second = 0; second < 10; ++second) {
            for (int i = 0; i < 10; ++i)
                engine::EnterFrameManager::Instance().EnterFrame(0.12f, 0.12f);
            LetItAnswer();
        }
        EXPECT_EQ(asked, "gettimegatedetails ");
        dialog.Hide(true);
    };
    expectOneCall(Show(answer));
    auto& plain = engine::DialogManager::Instance().GetDialog<TimeGateDialog>();
    plain.Show(UserData::Instance(), Party().Controller(), {});
    expectOneCall(plain);
}

TEST_F(TimeGateDialogs, CloseAGateOnceNobodyIsInside)
{
    engine::DialogManager::Instance().HideAllActiveDialogs(); // Escape closes the one on top
    Show(OpenGate("[true, false, false]"));
    // One claimed reward opens the next level, the variant and free play at once in this dialog,
    // and the completed level can't be pressed any more.
    EXPECT_EQ(Playable(), "Complete Area 75, Damp, Free Play, ");
    HotKeyManager keys;
    keys.Init(*Party().Controller());
    Click("Close Gate Early");
    platform::InjectedInput::Press(platform::KeyCode::Escape);
    platform::Input::BeginFrame();
    keys.Update(0);
    platform::Input::Reset();
    Click("CANCEL");
    EXPECT_EQ(asked, "") << "Escape isn't \"CLOSE GATE\"";
    answer = Details(R"("time_gate_key_pieces": 0)");
    Click("Close Gate Early");
    Click("CLOSE GATE");
    EXPECT_EQ(asked, "closetimegate ");
    EXPECT_TRUE(FindButton(*root, "View Available Time Gates"));
}

// The server may have opened or closed it before, with the answer lost.
TEST_F(TimeGateDialogs, LookForTheGateAfterAFailure)
{
    const std::string closed = Details(R"("time_gate_key_pieces": 20)");
    TimeGateDialog2& dialog = Show(closed);
    // Opening is refused, yet the news say that the gate is open, and the dialog has to go by the
    // news.
    answer = R"({"success": true, "okay": false})";
    news = OpenGate("[true, true, true]");
    dialog.TimeGateClicked(*handler.AvailableGates()[1]);
    Click("Open");
    Click("Ok");
    EXPECT_FALSE(FindButton(*root, "View Available Time Gates"));
    // Now the other way round: closing gets the same refusal, while the news list no open gate.
    news = closed;
    Click("Close Gate Early");
    Click("CLOSE GATE");
    EXPECT_TRUE(FindButton(*root, "View Available Time Gates"));
}

TEST_F(TimeGateDialogs, AskAgainWhenTheTimeIsUp)
{
    TimeGateDialog2& dialog = Show(OpenGate("[]"));
    handler.TimeToClose.Init(0);
    answer = Details(R"("time_gate_key_pieces": 0)");
    dialog.Update(1.1f);
    dialog.Update(1.1f); // the first call is still unanswered
    Click("FAQ");
    EXPECT_EQ(asked, "gettimegatedetails ");
    EXPECT_TRUE(FindButton(*root, "View Available Time Gates"));
}

TEST_F(TimeGateDialogs, StayUntilTheAdventureReallyBegins)
{
    Define(R"({"adventure_defines": [{"id": 9301, "campaign_id": 17, "area_set_id": 1,
        "game_changes": [{"type": "force_use_heroes", "hero_ids": [1001]}]}]})");
    LoadDefinitions();
    // The adventure forces hero 1001 on the party while she is in another one, so the start has to
    // ask first, and Cancel must leave everything as it was.
    GetHero(1001).ActiveGameInstanceId = 2;
    int started = 0;
    const auto expectNothing = [&](engine::Dialog& dialog, std::string_view card) {
        Click(card);
        Click("Cancel"); // she stays in her party
        EXPECT_EQ(started, 0) << card;
        EXPECT_TRUE(dialog.Active() && !dialog.IsHiding()) << card;
        dialog.Hide(true);
    };
    TimeGateDialog2& dialog = Show(OpenGate("[true, false, false]"));
    dialog.OnAdventureStarted = Bind(&handler, [&started] { ++started; });
    expectNothing(dialog, "play Complete Area 75");
    auto& plain = engine::DialogManager::Instance().GetDialog<TimeGateDialog>();
    plain.Show(UserData::Instance(), Party().Controller(), {});
    plain.OnAdventureStarted = dialog.OnAdventureStarted;
    expectNothing(plain, "play Complete Area 75");
    EXPECT_EQ(asked, "");
}

// The names on the panel, in order.
std::string Listed(engine::Drawable& panel)
{
    // Hidden children are left out, and substr(8) cuts off the eight characters of "gate of ".
    std::string names;
    for (engine::Drawable* const child : panel.GetAllChildren())
        if (child->Visible() && child->Name().starts_with("gate of "))
            names += child->Name().substr(8) + " ";
    return names;
}

TEST_F(TimeGateDialogs, ThePlainOneOffersThreeAndStartsTheirAdventure)
{
    handler.ReadData(*Json::Parse(Details(R"("time_gate_key_pieces": 6)")));
    auto& dialog = engine::DialogManager::Instance().GetDialog<TimeGateDialog>();
    int closed = 0;
    dialog.Show(UserData::Instance(), Party().Controller(), Bind(&handler, [&closed] { ++closed; }));
    const std::string second = handler.AvailableGates()[1]->ValdrunName();
    EXPECT_EQ(Listed(dialog),
        base::Concat(handler.AvailableGates()[0]->ValdrunName(), " ", second, " ",
            handler.AvailableGates()[2]->ValdrunName(), " "));
    answer = OpenGate("[true, false, false]");
    dialog.childByName("gate of " + second)->getChildAt(0)->Events().FireMouseClick();
    Click("Open");
    EXPECT_EQ(asked, "opentimegate ");
    EXPECT_EQ(Listed(dialog), "");
    // Unlike TimeGateDialog2, this dialog offers neither the variant nor free play after one
    // claimed reward.
    EXPECT_EQ(Playable(), "Complete Area 75, ") << "one after the other";
    EXPECT_EQ(closed, 0);
    Click("play Complete Area 75");
    // The objective is set before the user's details are fetched, and it is this start, not the
    // opening of the gate, that runs the callback given to Show.
    EXPECT_EQ(asked, "opentimegate setcurrentobjective getuserdetails ");
    EXPECT_EQ(closed, 1);
}

TEST_F(TimeGateDialogs, ThePlainOneSelectsWhatCanBePressed)
{
    handler.ReadData(*Json::Parse(OpenGate("[true, false, false]")));
    auto& dialog = engine::DialogManager::Instance().GetDialog<TimeGateDialog>();
    const auto selected = [&dialog] { return dynamic_cast<engine::Drawable*>(dialog.GetDefaultGamepadElement()); };
    dialog.Show(UserData::Instance(), Party().Controller(), {});
    EXPECT_EQ(selected()->Name(), "play Complete Area 75");
    // On another adventure nothing can be played from here, so the selection has to move to a
    // button that still works. Show is called again to choose it anew.
    Party().ObjectiveHandler().ReadData(*Json::Parse(R"({"current_adventure_id": 9001})"));
    dialog.Show(UserData::Instance(), Party().Controller(), {});
    EXPECT_EQ(selected(), FindButton(dialog, "Close Gate Early"));
}

TEST_F(TimeGateDialogs, ListHeroesByWhatIsChosen)
{
    handler.ReadData(*Json::Parse(Details(R"("time_gate_key_pieces": 0)")));
    // The vector is a copy but shares the gates with the handler, so changes to their popularity
    // and cost below reach the panel at its next Init.
    std::vector<Ref<TimeGateData>> gates = handler.AvailableGates();
    const auto panel = New<TimeGateScrollPanel>();
    const std::string first = gates[0]->ValdrunName(), second = gates[1]->ValdrunName(),
                      third = gates[2]->ValdrunName();
    const auto list = [&](const TimeGateListOrder& by) {
        panel->Init(gates, by, 800);
        panel->ShowPart(0, 400);
        return Listed(*panel);
    };
    EXPECT_EQ(list({}), base::Concat(third, " ", second, " ", first, " "));
    EXPECT_EQ(list({.Order = TGOrderMode::Ascending}), base::Concat(first, " ", second, " ", third, " "));
    gates[0]->Popularity = gates[1]->Popularity = gates[2]->Popularity;
    EXPECT_EQ(list({}), base::Concat(first, " ", second, " ", third, " ")); // equal ones keep their order
    // Hero 1001 is the only one hired, but a gate that costs nothing passes the filter as well.
    EXPECT_EQ(list({.Filter = TGFilterMode::Owned}), base::Concat(first, " "));
    for (const Ref<TimeGateData>& gate : gates)
        gate->Cost = 0;
    EXPECT_EQ(
        list({.Filter = TGFilterMode::Owned}), base::Concat(first, " ", second, " ", third, " ")); // a free weekend
    panel->ShowPart(1000, 1400);
    EXPECT_EQ(Listed(*panel), "") << "hundreds of heroes would take seconds to draw";
}

}
