/*
 * Covers the way from the campaign map to an adventure: the list of adventures at a location, and
 * the map itself with its news, tutorials, patrons and refusals. LocationAdventures opens that
 * list straight from a progress record and reads the rows back from the screen. CampaignMap runs
 * its tests on desktop and console settings against a recorded server, where opening the map sends
 * a request and the map waits for the reply and for its news to be dismissed. Hence the recurring
 * order: open, await the reply, play some frames, then look. Two tests on the plain battle party
 * check the campaign bar and the reward signs.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_reward_indicator.h"
#include "game/dialogs/campaign_map/campaign_selector_item.h"
#include "game/dialogs/campaign_map/console_campaign_selector.h"
#include "game/dialogs/campaign_map/location_adventure_list_item.h"
#include "game/dialogs/campaign_map/location_adventures_dialog.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Two adventures with a variant each; the first one can be played freely once it is done.
class LocationAdventures : public BattleParty
{
protected:
    LocationAdventures()
    {
        // The base adventures are 51 and 54. The others name theirs in variant_adventure_id, and
        // the repeatable 53 is the free play of 51.
        Logs = false;
        Define(R"({"campaign_defines": [{"id": 50, "name": "Lamps"}], "adventure_defines": [
            {"id": 51, "campaign_id": 50, "name": "Road"},
            {"id": 52, "campaign_id": 50, "name": "Bell", "variant_adventure_id": 51},
            {"id": 53, "campaign_id": 50, "name": "Stroll", "variant_adventure_id": 51, "repeatable": 1},
            {"id": 54, "campaign_id": 50, "name": "Bog"},
            {"id": 55, "campaign_id": 50, "name": "Toads", "variant_adventure_id": 54}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
    }

    // Shows the list for a given progress, in place of the one opened before. The campaign is
    // copied anew each time, so no progress is left over from an earlier call, and the copy is a
    // member because the list works with pointers to its adventures.
    LocationAdventuresDialog& Open(std::string_view progress)
    {
        campaign = OstvarsGameDataSet::Instance().GetCampaignDefByID(50)->Copy();
        campaign->ReadUserData(*Json::Parse(progress));
        std::vector<AdventureDef*> here;
        // Filled from the back, which hands the dialog the adventures in reverse; the order seen
        // on screen is thus its own work. Adventures that are neither available nor locked are
        // left out.
        for (const Ref<AdventureDef>& adventure : campaign->Adventures())
            if (campaign->IsAdventureAvailable(adventure->ID, 0, 0) || campaign->IsAdventureLocked(adventure->ID, 0, 0))
                here.insert(here.begin(), adventure);
        if (dialog)
            dialog->Hide(true);
        dialog = &GameDialogs::Instance().ShowLocationAdventuresDialog(Party(), nullptr, here, true);
        // One frame, so that the rows have their places before a test reads them.
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
        return *dialog;
    }

    // The names from top to bottom as they stand on the screen. Rows are sorted by Y, since their
    // order in the tree need not be the visible one.
    std::string Rows()
    {
        std::vector<const LocationAdventureListItem*> rows;
        Collect(*root, rows);
        std::ranges::sort(rows, {}, [](const auto* row) { return row->Y(); });
        std::string names;
        for (const auto* const row : rows)
            names += row->CurrentDef()->Name + " ";
        return names;
    }

    Ref<CampaignDef> campaign;
    LocationAdventuresDialog* dialog = nullptr;

private:
    static void Collect(engine::Drawable& in, std::vector<const LocationAdventureListItem*>& rows)
    {
        // Goes through the whole tree below the node, because the rows may lie at any depth in the
        // dialog.
        if (const auto* const row = dynamic_cast<const LocationAdventureListItem*>(&in))
            rows.push_back(row);
        for (engine::Drawable* const child : in.GetAllChildren())
            Collect(*child, rows);
    }
};

}

TEST_F(LocationAdventures, AreListedWithTheirVariants)
{
    UserOptions& options = UserOptions::Instance();
    Open(R"({"available_adventure_ids": [51, 52, 54], "locked_adventure_ids": [55]})");
    EXPECT_EQ(Rows(), "Road Bell Bog Toads ");
    Open(R"({"available_adventure_ids": [51, 52, 53]})"); // a patron wants the first one again
    EXPECT_EQ(Rows(), "Stroll Road Bell ");
    // The options are shared and stay set for the calls that follow: from here on locked variants
    // are hidden, and further down completed ones as well.
    options.HideLockedVariants = true;
    Open(R"({"available_adventure_ids": [51, 52, 54], "locked_adventure_ids": [55]})");
    EXPECT_EQ(Rows(), "Road Bell Bog ");
    // Road is done and gives way to its free play, which takes the first place. Bell, a completed
    // variant, stays until HideCompletedVariants is set.
    Open(R"({"available_adventure_ids": [51, 52, 53, 54, 55], "completed_adventure_ids": [51, 52]})");
    EXPECT_EQ(Rows(), "Stroll Bell Bog Toads ");
    options.HideCompletedVariants = true;
    Open(R"({"available_adventure_ids": [51, 52, 53, 54, 55], "completed_adventure_ids": [51, 52]})");
    EXPECT_EQ(Rows(), "Stroll Bog Toads ");
}

TEST_F(LocationAdventures, KeepTheSelectionOrItsAdventure)
{
    const std::string_view progress = R"({"available_adventure_ids": [51, 54, 55]})";
    const auto selected = [&] { return dialog->SelectedAdventure() ? dialog->SelectedAdventure()->Name : ""; };
    Open(progress);
    EXPECT_EQ(selected(), "Road");
    // Selects Toads, the last of the five. The choice has to outlive the dialog, as the next Open
    // builds another one on a fresh copy of the campaign.
    dialog->AdventureItemSelected(campaign->Adventures().back(), false);
    Open(progress);
    EXPECT_EQ(selected(), "Toads");
    UserOptions::Instance().HideCompletedVariants = true;
    // Toads is completed and hidden now, so the selection falls back to Bog, the adventure it is a
    // variant of, and not to the first row.
    Open(R"({"available_adventure_ids": [51, 54, 55], "completed_adventure_ids": [55]})");
    EXPECT_EQ(selected(), "Bog");
    dialog->SelectFirstAvailable();
    EXPECT_EQ(selected(), "Road");
    // Refuses whatever isn't forced, so the click on Bog, at index 3, leaves Road selected.
    dialog->CanSelectItem = [](bool force) { return force; };
    dialog->AdventureItemSelected(campaign->Adventures()[3], false);
    EXPECT_EQ(selected(), "Road");
    // Without adventures there is nothing to select; SelectedAdventure is null, which the lambda
    // turns into an empty name.
    Open("{}");
    EXPECT_EQ(selected(), "");
}

namespace
{

// A campaign of two maps, without pictures.
class CampaignMap : public BattleParty, public testing::WithParamInterface<bool>
{
protected:
    // The parameter decides between desktop and console and is set before a dialog is opened,
    // since the two use different dialogs and controls. Adventure 912 has no location, unlike the
    // others.
    CampaignMap()
    {
        Logs = false;
        Define(R"({"map_defines": [{"id": 1, "name": "Lake"}, {"id": 2, "name": "Hill"}],
            "patron_defines": [{"id": 1, "name": "Blot"}],
            "location_defines": [{"id": 61, "map_location_name": "location_a", "map_id": 1},
                {"id": 62, "map_location_name": "location_b", "map_id": 2}],
            "campaign_defines": [{"id": 50, "name": "Lamps"}, {"id": 60, "name": "Soup", "properties": {"is_event": true}},
                {"id": 70, "name": "Reeds"}],
            "tutorial_state_defines": [{"id": 1, "name": "new_campaign_available",
                "details": {"dialog_text": "Another one.", "dialog_hero_id": 1001, "show_close_button": 5}}],
            "adventure_defines": [{"id": 51, "campaign_id": 50, "location_id": 61, "name": "Road"},
                {"id": 52, "campaign_id": 50, "location_id": 62, "name": "Stairs"},
                {"id": 71, "campaign_id": 70, "location_id": 61, "name": "Nests"},
                {"id": 912, "campaign_id": 50, "name": "To the Trials"}]})");
        Begin({.heroes = {{.id = 1001}}});
        engine::EngineSettings::Instance().IsConsole = GetParam();
        MakeDialogLayers(*root);
    }

    void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f)
            Pass();
    }
    // Advances one frame of a tenth and then sweeps. It needs no fixture, so the captureless
    // lambdas given to Await can call it.
    static void Pass()
    {
        engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
        base::Object::Sweep();
    }

    std::string asked;
    // Inserted into the campaign array of the reply, so its text has to begin with a comma.
    std::string moreCampaigns;
    std::string lastReset; // follows the campaigns
    // Refuses to start an adventure and replies to any other call with the campaign list, whatever
    // was asked. The reply is put together when a call is handled, so a test sets the two strings
    // above beforehand.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        if (call == "setcurrentobjective")
            return std::string(R"({"success": false, "failure_reason": "no"})");
        return std::string(R"({"success": true, "okay": true, "campaigns": [
            {"campaign_id": 50, "available_adventure_ids": [51, 52], "locked_adventure_ids": [912],
                "visible_location_ids": [61, 62]},
            {"campaign_id": 60, "locked": true})")
            + moreCampaigns + "]" + lastReset + "}";
    }};
};

}

INSTANTIATE_TEST_SUITE_P(OnDesktopsAndConsoles, CampaignMap, testing::Bool());

TEST_P(CampaignMap, LetsThePlayerChooseOnceItHasShownWhatIsNew)
{
    bool closed = false;
    // An empty object that serves as the owner of the callback; the callback itself just sets the
    // flag.
    struct Listener : base::Object {
    };
    const auto listener = base::New<Listener>();
    CampaignMapDialog& map = GameDialogs::Instance().ShowCampaignMapDialog(
        Party().Controller(), &Party().ObjectiveHandler(), base::Bind(listener, [&closed] { closed = true; }));
    // Two rounds are needed: the reply to the first call lets the map show its news, and the map
    // then reports them as seen with a second call.
    server.Await([] { Pass(); });
    Play(1);
    server.Await([] { Pass(); });
    EXPECT_FALSE(map.Waiting());
    EXPECT_EQ(asked, "getcampaigndetails seenresetdetails ");
    ASSERT_EQ(map.UserCampaignDefs().size(), 2u);
    if (GetParam()) { // a locked campaign is told of, and the map stays
        map.OnGamepadOwnerButton(engine::GamepadButton::RightBump, engine::GamepadButtonMode::Down);
        map.OnGamepadOwnerButton(engine::GamepadButton::Y, engine::GamepadButtonMode::Down);
        map.OnGamepadOwnerAxis(engine::GamepadAxis::RightStick, engine::GamepadAxisMode::Sustain, {0, 1});
        Play(1);
    }
    // A reference to the live set, so that the same name shows the state before and after the game
    // has started.
    const Set<Symbol>& heard = UserData::Instance().CompletedProtipTutorialStates;
    // Choosing an adventure makes the map wait, and the tutorial step isn't counted yet. The start
    // of the game is what completes the step and closes the map.
    map.NewObjectiveStarted();
    EXPECT_TRUE(map.Waiting());
    EXPECT_FALSE(heard.Contains("choose_adventure_b_1"_sym)) << "the server may have refused";
    Party().Events().FireGameStarted();
    Play(1);
    EXPECT_TRUE(heard.Contains("choose_adventure_b_1"_sym));
    EXPECT_FALSE(map.Active());
    // The callback given at the opening must not run when the map goes away because a game has
    // started.
    EXPECT_FALSE(closed);
}

TEST_P(CampaignMap, IsDrawnAnewAfterAnEventWhenNothingLiesOverIt)
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    dialogs.HideAllActiveDialogs();
    // Held by a Ref, so that the old map can still be asked whether it is active after another has
    // taken its place.
    const Ref<CampaignMapDialog> map
        = &GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler());
    server.Await([] { Pass(); });
    Play(1);
    engine::Dialog& over = GameDialogs::Instance().ShowFAQDialog("Gates", "Open");
    const auto event = New<SpecialEventHandler>();
    event->Active = true;
    event->StopActiveEvent();
    // Eleven seconds pass with the other dialog on top, and nothing may be opened over it. Once it
    // is hidden, six are enough for the map to be replaced.
    Play(11);
    EXPECT_EQ(dialogs.GetTopDialog(), &over);
    over.Hide();
    Play(6);
    server.Await([] { Pass(); });
    EXPECT_FALSE(map->Active());
    EXPECT_TRUE(dialogs.IsOpen("CampaignMapDialog"_sym));
}

TEST_P(CampaignMap, DoesNotOfferTheTrialsBeforeTheyAreOpen)
{
    CampaignMapDialog& map
        = GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler());
    server.Await([] { Pass(); });
    // Adventure 912 is shown and selected although the server reports it as locked. The dialog has
    // another name on consoles, but the cast to the common type works for both.
    map.ShowExtraDialogs(false, true);
    const auto* const trials
        = dynamic_cast<LocationAdventuresDialog*>(engine::DialogManager::Instance().GetActiveDialog(
            GetParam() ? "ConsoleLocationAdventuresDialog"_sym : "LocationAdventuresDialog"_sym));
    ASSERT_TRUE(trials);
    EXPECT_EQ(trials->SelectedAdventure()->Name, "To the Trials");
    EXPECT_TRUE(trials->SelectedAdventure()->Locked(Party()));
}

TEST_P(CampaignMap, GoesOnHoweverANewCampaignIsDismissed)
{
    // Reports the event campaign 60 as newly unlocked, which makes the map show a dialog and wait
    // for it.
    lastReset = R"(, "reset_details": {"campaign_id": 50, "unlocks": {"campaigns_unlocked": [60]}})";
    const CampaignMapDialog& map
        = GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, false);
    server.Await([] { Pass(); });
    Play(1);
    EXPECT_TRUE(map.Waiting());
    engine::Dialog* const news = engine::DialogManager::Instance().GetActiveDialog("GenericConfirmationDialog"_sym);
    ASSERT_TRUE(news);
    // Hides the dialog without pressing its button. The map must stop waiting on this way too, or
    // the player would be stuck on it.
    news->Hide(); // as Escape does
    Play(1);
    server.Await([] { Pass(); });
    EXPECT_FALSE(map.Waiting());
}

TEST_P(CampaignMap, IsNeverLeftByEscapeWithoutABattle)
{
    engine::DialogManager::Instance().HideAllActiveDialogs(); // the catch-up lies above the map
    GameDialogs& dialogs = GameDialogs::Instance();
    const CampaignMapDialog& map
        = dialogs.ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, false);
    server.Await([] { Pass(); });
    Play(1);
    HotKeyManager keys; // of a game that has begun on the map
    // One stroke of Escape: the key is taken over by BeginFrame and then seen by the hot keys. The
    // reset clears it before more time is played, so that a stroke counts once, and the second
    // gives dialogs time to open or close.
    const auto press = [&] {
        platform::InjectedInput::Press(platform::KeyCode::Escape);
        platform::Input::BeginFrame();
        keys.Update(0.1f);
        Pass();
        platform::Input::Reset();
        Play(1);
    };
    // Empty until the box is answered, which tells "No" from no answer at all.
    std::optional<bool> answer;
    dialogs.ShowPrettyMessageBox(
        "Really?", "Yes", "No", base::Bind(&UserData::Instance(), [&answer](bool yes) { answer = yes; }));
    Play(1);
    // The first stroke goes to the box on top and answers it with no, without opening the menu as
    // well. The second opens the menu and the third closes it, while the map below stays open
    // throughout.
    press();
    EXPECT_EQ(answer, false);
    const auto menu = GetParam() ? "ConsoleMainMenuDialog"_sym : "MainMenuDialog"_sym;
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen(menu));
    press();
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen(menu));
    press();
    EXPECT_FALSE(engine::DialogManager::Instance().IsOpen(menu));
    EXPECT_TRUE(map.Active() && !map.IsHiding());
}

// The game ends, or reads the account anew.
TEST_P(CampaignMap, TellsItsNewsAgainIfThePlayerHasNotClosedThem)
{
    // Both kinds of news, a campaign and new adventures, have a dialog of their own and must
    // behave alike.
    for (const auto& [unlocks, news] : {std::pair(R"("campaigns_unlocked": [60])", "GenericConfirmationDialog"_sym),
             {R"("adventures_unlocked": [51, 52])", "NewAdventureNotification"_sym}}) {
        lastReset = base::Concat(R"(, "reset_details": {"campaign_id": 50, "unlocks": {)", unlocks, "}}");
        GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, false);
        server.Await([] { Pass(); });
        Play(1);
        const engine::DialogManager& dialogs = engine::DialogManager::Instance();
        EXPECT_TRUE(dialogs.IsOpen(news));
        // Closes the news in place of the player. The call seenresetdetails must be missing
        // afterwards, since the server would take the news as read and not tell them again.
        GameDialogs::Instance().DismissReloadDialogs();
        Play(1);
        server.Await([] { Pass(); });
        EXPECT_FALSE(dialogs.IsOpen(news));
        // Emptied along with the comparison, so that the next round counts its own calls.
        EXPECT_EQ(std::exchange(asked, {}), "getcampaigndetails ") << unlocks;
    }
}

TEST_P(CampaignMap, KeepsItsPatronUntilAllNewsAreTold)
{
    // A shared setting, which is turned off again at the end for the sake of other tests.
    GameSettings::Instance().PatronSystemEnabled = true;
    UserData::Instance().PatronHandler().ReadData(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1}]})"));
    lastReset = R"(, "reset_details": {"campaign_id": 50, "unlocks": {"campaigns_unlocked": [60]}})";
    CampaignMapDialog& map
        = GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, false);
    server.Await([] { Pass(); });
    Play(1);
    Party().GetActiveCampaignData().Clear(); // from here on no pass, which would need it
    // Presses the button that picks a patron and tells whether one is active. It has no effect
    // while news are pending, and RevealsDone stands for the end of them.
    const auto choose = [&] {
        map.OnGamepadOwnerButton(engine::GamepadButton::RightTrigger, engine::GamepadButtonMode::Down);
        return Party().PatronHandler().HasPatronActive();
    };
    EXPECT_FALSE(choose());
    map.RevealsDone();
    EXPECT_EQ(choose(), GetParam()) << "only consoles have that button";
    GameSettings::Instance().PatronSystemEnabled = false;
}

TEST_P(CampaignMap, IsGivenBackWhenTheTutorialIsClosed)
{
    Party().ObjectiveHandler().EndAdventure();
    // The tutorial doesn't show again once its step is in this set, so the set is emptied first.
    UserData::Instance().CompletedProtipTutorialStates.Clear();
    const Symbol step("new_campaign_available");
    // Campaign 70 joins the list with a visible location, which is what brings up the tutorial for
    // a new campaign.
    moreCampaigns = R"(, {"campaign_id": 70, "visible_location_ids": [61]})";
    CampaignMapDialog& map
        = GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, true);
    const auto press
        = [&](engine::GamepadButton button) { map.OnGamepadOwnerButton(button, engine::GamepadButtonMode::Down); };
    server.Await([] { Pass(); });
    Play(1);
    if (engine::Dialog* const top = engine::DialogManager::Instance().GetTopDialog(); top != &map)
        top->Hide(true); // the battle below wants to catch up
    // A fifth of a second is enough for the tutorial to appear, but well short of the 5 that its
    // record gives for show_close_button. Until then neither platform offers a way out.
    Play(0.2f);
    EXPECT_TRUE(Shows(*root, "Another one."));
    EXPECT_FALSE(FindButton(map, "close the map"));
    const auto promptsToSelect = [&] { return GetParam() && map.BottomContextMenu()->Visible(); };
    EXPECT_FALSE(promptsToSelect());
    // Now that time has passed, consoles show their prompts and desktops a button that can be
    // clicked.
    Play(6);
    EXPECT_EQ(promptsToSelect(), GetParam());
    EXPECT_EQ(CanClick(map, "close the map"), !GetParam()) << "who doesn't want to go there may leave";
    // Dismisses the tutorial by the means of each platform. That must complete the step and leave
    // the map open beneath it.
    if (GetParam())
        press(engine::GamepadButton::B);
    else
        Click(*root, "send Hedda home");
    Play(1);
    EXPECT_FALSE(Shows(*root, "Another one."));
    EXPECT_TRUE(map.Active());
    EXPECT_TRUE(UserData::Instance().CompletedProtipTutorialStates.Contains(step));
}

TEST_P(CampaignMap, LeavesNoOtherBelowIt)
{
    const auto open = [this]() -> const CampaignMapDialog& {
        return GameDialogs::Instance().ShowCampaignMapDialog(
            Party().Controller(), &Party().ObjectiveHandler(), {}, false);
    };
    // No reply is awaited between the two, so the second map opens while the first is still busy.
    // Just the second may be left once the replies are in.
    const CampaignMapDialog& before = open();
    Play(1);
    const CampaignMapDialog& now = open();
    Play(1);
    server.Await([] { Pass(); });
    EXPECT_FALSE(before.Active());
    EXPECT_TRUE(now.Active());
}

TEST_P(CampaignMap, OpensAgainWhereTheRefusedAdventureIs)
{
    Party().ObjectiveHandler().EndAdventure();
    moreCampaigns = R"(, {"campaign_id": 70, "available_adventure_ids": [71], "visible_location_ids": [61]})";
    // The server refuses this adventure, and the map then opens by itself. The first wait brings
    // the refusal, the second the campaigns for the map.
    Party().ObjectiveHandler().SelectAdventure(*OstvarsGameDataSet::Instance().GetAdventureDefByID(71), {});
    server.Await([] { Pass(); });
    Play(1);
    server.Await([] { Pass(); });
    auto* const map = engine::DialogManager::Instance().GetActiveDialog<CampaignMapDialog>();
    ASSERT_TRUE(map);
    std::string marked;
    // Takes itself as a parameter, since a lambda can't name itself. It collects the campaigns
    // whose mark is visible, so a second mark would lengthen the string and fail the comparison.
    const auto look = [&marked](const auto& self, const engine::Drawable& in) -> void {
        const auto* const campaign = dynamic_cast<const CampaignSelectorItem*>(&in);
        const engine::Drawable* const mark = campaign ? campaign->childByName("CampaignMapSelection") : nullptr;
        if (mark && mark->Visible())
            marked += campaign->Campaign().Name;
        for (const engine::Drawable* const child : in.GetAllChildren())
            self(self, *child);
    };
    look(look, *map);
    EXPECT_EQ(marked, GetParam() ? "" : "Reeds") << "consoles have no marks";
    // The refusal is logged as a warning; it is expected here and taken out of the log.
    base::Log::TakeWarnings({"failed: no"});
}

TEST_P(CampaignMap, CoversTheScreenWhenTheWindowChanges)
{
    const CampaignMapDialog& map
        = GameDialogs::Instance().ShowCampaignMapDialog(Party().Controller(), &Party().ObjectiveHandler(), {}, false);
    server.Await([] { Pass(); });
    Play(1);
    engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The settings are changed before the manager is told, so a dialog that reads either of them
    // finds the new size. The map has to fill it from the upper left corner.
    screen.ScreenWidth = 1600;
    screen.ScreenHeight = 1000;
    engine::DialogManager::Instance().ResolutionChanged(1600, 1000);
    EXPECT_EQ(map.Position(), (base::Vector2{0, 0}));
    EXPECT_EQ(map.DialogHeight, 1000);
}

TEST_P(CampaignMap, AsksForAnAdventureOnceThoughClickedTwice)
{
    AdventureDef& road = *OstvarsGameDataSet::Instance().GetAdventureDefByID(51);
    // No reply is let in before the count. A finished request might be gone by then, and the count
    // would no longer tell whether there had been two.
    Party().ObjectiveHandler().SelectAdventure(road, {});
    Party().ObjectiveHandler().SelectAdventure(road, {});
    EXPECT_EQ(base::Object::Count<engine::JSONRequestBase>(), 1);
}

TEST_F(BattleParty, CampaignBarGoesBackWhenTheMapRefuses)
{
    Logs = false;
    Define(
        R"({"campaign_defines": [{"id": 50, "name": "Lamps"}, {"id": 60, "name": "Soup"}, {"id": 70, "name": "Reeds"}]})");
    Begin({.heroes = {{.id = 1001}}});
    ConsoleCampaignSelector::Campaigns all;
    for (const std::int32_t id : {50, 60, 70})
        all.emplace_back(OstvarsGameDataSet::Instance().GetCampaignDefByID(id));
    const auto bar = New<ConsoleCampaignSelector>();
    std::vector<std::int32_t> asked;
    // Just notes the wish and never confirms it with SetSelectedItem, as a map does that refuses
    // the campaign.
    bar->OnSelected = Bind(bar, [&](CampaignDef& campaign) { asked.push_back(campaign.ID); });
    bar->Init(all);
    bar->SetSelectedItem(*all.front());
    for (int i = 0; i < 2; ++i)
        bar->OnGamepadOwnerButton(engine::GamepadButton::RightBump, engine::GamepadButtonMode::Down);
    // Both presses start from campaign 50 and ask for 60. A bar that had moved on by itself would
    // ask for 70 the second time.
    EXPECT_EQ(asked, (std::vector{60, 60}));
}

// Pictures may load after they were shown, and few are as wide as their box.
TEST_F(BattleParty, MapRewardsStandInTheMiddleOfTheirPointer)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001}}});
    const auto hero = New<AdventureRewardData>();
    hero->Type = RewardType::Ostvar;
    hero->GraphicID = 20001;
    const auto sign = New<CampaignMapRewardIndicator>();
    root->addChild(sign);
    sign->SetPosition({300, 300});
    sign->Init(std::array{hero.Get()});
    sign->ScaleUp();
    // A second of frames lets the sign grow to its size and gives the picture time to load after
    // it was first laid out.
    for (int i = 0; i < 10; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(0.1f, 0.1f);
    const engine::Drawable* const picture = sign->GetAllChildren().back();
    // Compares the bounds of the picture itself, not of its box, with the sign's own X of 300. A
    // picture narrower than the box would be off if it were aligned to the left.
    EXPECT_EQ(picture->GetAllChildren().front()->ScreenBounds().Center().x, 300);
}
