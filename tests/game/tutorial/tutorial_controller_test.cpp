/*
 * Drives the tutorial controller inside a running battle party and checks which step is on, which
 * ones are recorded as done and what stands on the tutorial layer. Each test writes its steps as
 * JSON; Play defines them, begins a battle and lets Restart build a controller from the data set.
 * After that the tests move gold and game time, fire events or open dialogs, and look at the
 * result. Completed steps are kept in the account, not in the controller, so they outlive a
 * Restart within a test.
 */
#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/notification_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/tutorial_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_arrow.h"
#include "game/tutorial/tutorial_blocker.h"
#include "game/tutorial/tutorial_controller_pro_tip_style.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class Tutorial : public BattleParty
{
protected:
    // Takes a JSON list of steps and wraps it into the object that Define reads. The steps must be
    // defined before Restart, which hands the data set's list to the new controller.
    void Play(std::string_view steps)
    {
        Logs = false;
        MakeDialogLayers(*root);
        Define(base::Concat(R"({"tutorial_state_defines": )", steps, "}"));
        Begin({.heroes = {{.id = 1001}}, .watched = true});
        Party().Screen()->Resize(1920, 1080);
        Restart();
    }

    // As another adventure does.
    void Restart()
    {
        if (tutorial)
            tutorial->HardStopTutorial();
        // A controller that finds no step left to offer sets this flag again, so clearing it lets
        // a test see what the new controller decided.
        Account().StatHandler().ForcedTutorialDone = false;
        tutorial = New<TutorialControllerProTipStyle>(*Party().Controller());
        tutorial->Init(std::vector<TutorialStateDef*>(OstvarsGameDataSet::Instance().TutorialStateDefines().begin(),
            OstvarsGameDataSet::Instance().TutorialStateDefines().end()));
        tutorial->Start();
        // Gives the controller its first moments, so a step without start conditions is on when
        // Play or Restart returns.
        Run(0.1);
    }
    void TearDown() override { tutorial->HardStopTutorial(); }

    static UserData& Account() { return UserData::Instance(); }
    bool IsDone(std::string_view step) const { return Account().CompletedProtipTutorialStates.Contains(Symbol(step)); }
    void SetGold(double gold)
    {
        ActiveCampaignData& campaign = Party().GetActiveCampaignData();
        // The difference is added, and it may be negative: from 1000 gold, SetGold(0) adds -1000.
        // The short run lets the controller notice.
        campaign.AddGold(Quad(gold) - campaign.Gold(), true);
        Run(0.2);
    }

    Ref<TutorialControllerProTipStyle> tutorial;
};

}

TEST_F(Tutorial, OffersEachStepWhenItFitsAndRemembersThoseThatAreDone)
{
    // Both "rich" and "first" can start at 1000 gold, and "order" decides between them, not the id
    // or the place in the list. The empty "map" never comes up by itself.
    Play(R"([
        {"id": 1, "order": 2, "name": "rich", "details": {"start_conditions": ["gold,1000"], "pause": false,
            "done_conditions": ["gold,2000"]}},
        {"id": 2, "order": 1, "name": "first", "details": {"start_conditions": ["gold,1000"], "pause": false,
            "done_conditions": ["wait,1"]}},
        {"id": 3, "order": 3, "name": "map", "details": {}}])");
    EXPECT_TRUE(tutorial->Active());
    EXPECT_FALSE(tutorial->InActiveState());

    SetGold(1000);
    EXPECT_TRUE(tutorial->AtOrPastState("first"));
    EXPECT_FALSE(tutorial->AtOrPastState("rich"));
    Run(1.2);
    EXPECT_TRUE(IsDone("first"));
    EXPECT_TRUE(tutorial->AtOrPastState("rich"));

    Restart();
    EXPECT_TRUE(tutorial->AtOrPastState("rich"));
    SetGold(2000);
    EXPECT_TRUE(IsDone("rich"));
    EXPECT_FALSE(tutorial->InActiveState());
    // Completing the last step that can be offered doesn't set the flag; the next controller does,
    // when it finds nothing to offer.
    EXPECT_FALSE(Account().StatHandler().ForcedTutorialDone);

    Restart(); // what others show doesn't keep it going
    EXPECT_FALSE(tutorial->Active());
    EXPECT_TRUE(Account().StatHandler().ForcedTutorialDone);
}

TEST_F(Tutorial, GoesOnWithWhatFollowsTheStepJustDone)
{
    Play(R"([
        {"id": 1, "order": 1, "name": "first", "details": {"start_conditions": [], "pause": false,
            "done_conditions": ["wait,1"]}},
        {"id": 2, "order": 2, "name": "second", "details": {"start_conditions": ["tutorial_state_just_completed,first"],
            "pause": false, "done_conditions": ["wait,1"]}},
        {"id": 3, "order": 3, "name": "third", "details": {"start_conditions": ["tutorial_state_complete,second", "wait,1"],
            "pause": false, "done_conditions": ["gold,1e9"]}}])");
    EXPECT_FALSE(tutorial->AtOrPastState("second"));
    Run(1.5);
    EXPECT_TRUE(tutorial->AtOrPastState("second"));
    Run(1);
    EXPECT_TRUE(IsDone("second"));
    // Counted from Play, "first" ends after about 1 second and "second" after about 2, and the
    // clock now stands at 2.6. The wait of "third" began at about 2, so it is due only after 3;
    // were it counted from the beginning, the step would be on already.
    EXPECT_FALSE(tutorial->InActiveState()) << "the seconds count from the end of the step before";
    Run(1);
    EXPECT_TRUE(tutorial->AtOrPastState("third"));
}

TEST_F(Tutorial, BreaksOffAStepForOneThatCannotWait)
{
    // "calm" is on from the beginning and can't end, as its goal of 1e9 gold stays out of reach.
    // "urgent" comes later in the order but has "interrupts" set.
    Play(R"([
        {"id": 1, "order": 1, "name": "calm", "details": {"start_conditions": [], "pause": false,
            "done_conditions": ["gold,1e9"], "this_state_options": ["no_area_clicks"], "will_manually_complete": true}},
        {"id": 2, "order": 2, "name": "urgent", "details": {"start_conditions": ["gold,1000"], "pause": false,
            "done_conditions": ["gold,2000"], "interrupts": true}}])");
    EXPECT_TRUE(tutorial->InActiveState() && tutorial->Option("no_area_clicks"_sym));
    SetGold(1000);
    EXPECT_TRUE(tutorial->AtOrPastState("urgent"));
    EXPECT_FALSE(tutorial->Option("no_area_clicks"_sym));
    SetGold(2000);
    EXPECT_TRUE(IsDone("urgent"));
    EXPECT_TRUE(tutorial->InActiveState() && tutorial->Option("no_area_clicks"_sym)) << "it comes again";
}

TEST_F(Tutorial, AStepThatIsBrokenOffComesAgain)
{
    Play(R"([{"id": 1, "order": 1, "name": "calm", "details": {"start_conditions": ["!gold,1000"], "pause": false,
        "done_conditions": ["gold,2000"], "break_off_conditions": ["gold,1000"]}}])");
    EXPECT_TRUE(tutorial->InActiveState());
    SetGold(1000);
    EXPECT_FALSE(tutorial->InActiveState() || IsDone("calm"));
    SetGold(0);
    EXPECT_TRUE(tutorial->InActiveState());
    // 2000 gold is past the bound of the break-off condition as well, yet the step has to count as
    // done.
    SetGold(2000);
    EXPECT_TRUE(IsDone("calm"));
}

TEST_F(Tutorial, ShowsTheNextStepAlthoughWhatEndedTheLastWouldEndIt)
{
    Play(R"([
        {"id": 1, "order": 1, "name": "first", "details": {"start_conditions": [], "pause": false,
            "done_conditions": ["swap_button_clicked"]}},
        {"id": 2, "order": 2, "name": "second", "details": {"start_conditions": [], "pause": false,
            "done_conditions": ["swap_button_clicked"]}}])");
    for (const std::string_view step : {"first", "second"}) {
        EXPECT_TRUE(tutorial->AtOrPastState(step));
        // In the second round this is the point of the test: the click of the first round must not
        // have ended "second" too. Each click completes one step.
        EXPECT_FALSE(IsDone(step));
        Party().Controller()->GetTutorialEvents().FireSwapClicked();
        Run(0.2);
        EXPECT_TRUE(IsDone(step));
    }
}

TEST_F(Tutorial, GoesOnAfterRestartsUntilNoStepIsLeft)
{
    Play(R"([{"id": 1, "order": 1, "name": "rich", "details": {"start_conditions": ["gold,1000"], "pause": false,
        "done_conditions": ["gold,2000"]}}])");
    const auto startProgramAgain = [this] {
        // HasEverBeenStarted is stored in the definitions, which outlive the controller. A new
        // program would read them afresh, so the mark is cleared by hand.
        for (const Ref<TutorialStateDef>& state : OstvarsGameDataSet::Instance().TutorialStateDefines())
            state->HasEverBeenStarted = false;
        Restart();
    };
    SetGold(1000);
    EXPECT_TRUE(tutorial->InActiveState());
    startProgramAgain();
    EXPECT_TRUE(tutorial->InActiveState());
    SetGold(2000);
    EXPECT_TRUE(IsDone("rich"));

    bool told = false;
    OstvarsGameController* const controller = Party().Controller();
    // Must be registered before the restart, because the new controller finds "rich" done and
    // reports the end during Restart.
    controller->RunOnTutorialDone(Bind(controller, [&told] { told = true; }));
    startProgramAgain();
    EXPECT_FALSE(tutorial->Active());
    EXPECT_TRUE(Account().StatHandler().ForcedTutorialDone && told);
}

TEST_F(Tutorial, EndsForWhoClosesIt)
{
    // Closing "hello" early runs complete_state for "skipped", which in turn meets the skip
    // condition of "more", the step that when_done names. So one press settles all three.
    Play(R"([
        {"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "pause": false, "dialog_text": "Hello.",
            "finish_on_close_button": true, "continue_on_close_button": false, "when_done": "more",
            "quit_early_actions": ["complete_state,skipped"]}},
        {"id": 2, "order": 2, "name": "more", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
            "skip_conditions": "tutorial_state_complete,skipped"}},
        {"id": 3, "order": 3, "name": "skipped", "details": {}}])");
    EXPECT_TRUE(tutorial->HasDialogOpen());
    // Stands for another dialog opening above the speech; until ResumeAfterDialog the B button
    // must not close the tutorial's own.
    tutorial->PauseForDialog();
    Run(0.5);
    tutorial->OnGamepadOwnerButton(engine::GamepadButton::B, engine::GamepadButtonMode::Down);
    Run(0.2);
    EXPECT_TRUE(tutorial->HasDialogOpen()); // the button was meant for the dialog above
    tutorial->ResumeAfterDialog();
    Run(0.5);
    EXPECT_TRUE(tutorial->OnGamepadOwnerButton(engine::GamepadButton::B, engine::GamepadButtonMode::Down));
    Run(0.2);
    EXPECT_FALSE(tutorial->HasDialogOpen());
    EXPECT_FALSE(tutorial->InActiveState());
    EXPECT_TRUE(IsDone("hello") && IsDone("more") && IsDone("skipped"));
}

TEST_F(Tutorial, SpeaksBetweenTheBoxesOfTheTopBarOrBelowThem)
{
    Play(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "pause": false, "dialog_text": "Look.", "dialog_loc": "345,15", "dialog_size_x": 560}}])");
    // Sets the size in the settings and on the screen, gives the layout half a second and returns
    // where the speech stands. Without a speech it returns (-1, -1), which fails the expectations
    // below.
    const auto placeAt = [&](std::int32_t width, std::int32_t height) {
        engine::EngineSettings::Instance().ScreenWidth = width;
        engine::EngineSettings::Instance().ScreenHeight = height;
        root->SetY(float(-height)); // its upper edge is that of the screen
        Party().Screen()->Resize(width, height);
        Run(0.5);
        for (engine::Drawable* const child : engine::DialogManager::Instance().TutorialLayer()->GetAllChildren())
            if (const auto* const speech = dynamic_cast<TutorialDialog*>(child))
                return speech->Position();
        return Vector2(-1, -1);
    };
    EXPECT_EQ(placeAt(1280, 720), Vector2(345, 15));
    const Vector2 below = placeAt(1280, 960);
    EXPECT_GT(below.y, Party().Controller()->GameScreen().GetUIController()->GetTopBar().BarHeight());
    EXPECT_GT(below.x, 345) << "it would cover the heroes' heads";
}

TEST_F(Tutorial, SaysNothingAboveADialogThatCoversWhatItPointsAt)
{
    Define(R"({"familiar_defines": [{"id": 1, "name": "Owl"}]})");
    Play(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "pause": false, "dialog_text": "Look.", "arrow_target": "quest_display", "finish_on_close_button": true}}])");
    engine::Drawable& layer = *engine::DialogManager::Instance().TutorialLayer();
    const auto showsArrow = [&layer] {
        // An arrow may stay on the layer while hidden, so being a child isn't enough.
        return std::ranges::any_of(layer.GetAllChildren(),
            [](engine::Drawable* child) { return dynamic_cast<TutorialArrow*>(child) && child->Visible(); });
    };
    Run(0.5);
    EXPECT_TRUE(Shows(layer, "Look.") && showsArrow());
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look.") || showsArrow());
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Run(0.5);
    EXPECT_TRUE(Shows(layer, "Look.") && showsArrow() && tutorial->IsSeen());
    // The covers follow one another, each with half a second for the tutorial to notice it. The
    // speech coming back afterwards shows that being covered doesn't end the step.
    UIController& hud = *Party().Controller()->GameScreen().GetUIController();
    hud.ShowFamiliarPopup();
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look.") || showsArrow() || tutorial->IsSeen());
    hud.HideFamiliarPopup();
    Account().FamiliarHandler().AddFamiliar(1);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    familiars.ShowDragLocations(FamiliarPlacementType::Drag);
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look.")) << "it covers places for familiars";
    familiars.HideDragLocations(FamiliarPlacementType::Drag);
    Run(0.5);
    EXPECT_TRUE(Shows(layer, "Look.") && showsArrow());
    const Ref<QuestDef> quest = New<QuestDef>();
    hud.ShowQuestPopUp(*quest, {});
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look.")) << "both lie on the same place";
    // Nothing here hides the quest popup, so the speech can return only after it has gone by
    // itself.
    Run(8);
    EXPECT_TRUE(Shows(layer, "Look."));
    tutorial->PauseForDialog();
    Run(0.1);
    EXPECT_FALSE(Shows(layer, "Look."));
}

TEST_F(Tutorial, TimesWhatItSaysOnlyWhileItIsSeen)
{
    // Two clocks run on this step: it is done after 5 seconds, and the number in
    // finish_on_close_button brings the close button after 2.
    Play(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "done_conditions": ["wait,5"],
        "pause": false, "dialog_text": "Look.", "finish_on_close_button": 2}}])");
    const auto canClose = [] {
        const auto* const speech
            = dynamic_cast<TutorialDialog*>(engine::DialogManager::Instance().TutorialLayer()->getChildAt(0));
        return speech && speech->CloseButtonShown();
    };
    // The step has been seen for 1.1 seconds, counting the 0.1 of Restart. The three stretches of
    // 6 seconds below must add nothing to that.
    Run(1);
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Run(6);
    EXPECT_FALSE(IsDone("hello") || canClose());
    engine::DialogManager::Instance().HideAllActiveDialogs();
    tutorial->PauseForDialog(); // as a hero's summary does while the pointer rests on him
    Run(6);
    EXPECT_FALSE(IsDone("hello") || canClose());
    tutorial->ResumeAfterDialog();
    NotificationManager& notifications = Party().Screen()->GetUIController()->GetNotificationManager();
    notifications.GoldGainedNotification(New<NotificationDef>());
    Run(6);
    EXPECT_FALSE(IsDone("hello") || canClose());
    notifications.HideWelcomeBackNotification();
    // Seen time is now 3.1 seconds: past the 2 for the button and short of the 5 for the end. The
    // 4 after that bring it to 7.1.
    Run(2);
    EXPECT_TRUE(canClose());
    EXPECT_FALSE(IsDone("hello"));
    Run(4);
    EXPECT_TRUE(IsDone("hello"));
}

TEST_F(Tutorial, IsNotClosedByWhoAttacksWithAGamepad)
{
    Play(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "pause": false, "dialog_text": "Look.", "finish_on_close_button": 2}}])");
    const auto press
        = [&] { tutorial->OnGamepadOwnerButton(engine::GamepadButton::B, engine::GamepadButtonMode::Down); };
    // Each press of B starts the wait for closing anew. Five presses a second apart therefore
    // never leave the 2 quiet seconds that it needs, though the speech has been up for about 5 in
    // the end.
    for (int i = 0; i < 5; ++i) {
        press();
        Run(1);
        EXPECT_FALSE(tutorial->ClosesWithB());
    }
    Run(1);
    EXPECT_TRUE(tutorial->ClosesWithB());
    press();
    Run(0.2);
    EXPECT_FALSE(tutorial->HasDialogOpen());
}

// Runs the same test with different pieces of JSON put into the details. A piece follows
// dialog_text directly, so one that adds a key has to begin with a comma.
class TutorialWithoutTarget : public Tutorial, public testing::WithParamInterface<const char*>
{
};

INSTANTIATE_TEST_SUITE_P(, TutorialWithoutTarget, testing::Values("", R"(, "arrow_target": "event_token")"));

TEST_P(TutorialWithoutTarget, SaysNothingAboveADialog)
{
    Play(base::Concat(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [],
        "done_conditions": ["gold,1e9"], "pause": false, "dialog_text": "Look.")",
        GetParam(), "}}]"));
    engine::Drawable& layer = *engine::DialogManager::Instance().TutorialLayer();
    Run(0.5);
    EXPECT_TRUE(Shows(layer, "Look."));
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look."));
}

TEST_F(Tutorial, SaysNothingWhileAnotherDialogCoversThatOfItsTarget)
{
    // The target lies on the hero's panel, which is a dialog itself. So an open dialog alone is no
    // reason to be silent; it matters whether it is the one that holds the target.
    Play(R"([{"id": 1, "order": 1, "name": "hello", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "pause": false, "dialog_text": "Look.", "arrow_target": "hero_info"}}])");
    engine::Drawable& layer = *engine::DialogManager::Instance().TutorialLayer();
    Hero* const hedda = Account().HeroHandler().GetHeroByID(1001);
    GameDialogs::Instance().ShowHeroInfoPanelDialog(hedda, Party().Controller(), 0, 0);
    Run(1);
    EXPECT_TRUE(Shows(layer, "Look."));
    const Ref<QuestDef> quest = New<QuestDef>();
    Party().Controller()->GameScreen().GetUIController()->ShowQuestPopUp(*quest, {});
    Run(0.5);
    EXPECT_TRUE(Shows(layer, "Look.")) << "the party has reached the next area behind the dialog";
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Run(0.5);
    EXPECT_FALSE(Shows(layer, "Look."));
}

TEST_F(Tutorial, LeavesWhatItCancelsAsItWas)
{
    // "pause" is left out here, and the step pauses the battle. It also sets up a blocker, two
    // options, a quest of its own and an arrow, so that cancelling has something to undo in each
    // place.
    Play(R"([{"id": 1, "order": 1, "name": "all", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "blocker_mode": "all", "this_state_options": ["fake_quest", "block_next_area"],
        "arrow_target": "quest_display", "arrow_highlight": true}}])");
    OstvarsGameController& controller = *Party().Controller();
    EXPECT_TRUE(controller.Paused() && tutorial->HasDialogOpen());
    EXPECT_TRUE(tutorial->Option("block_next_area"_sym) && tutorial->FakeArea());
    tutorial->CancelTutorial();
    EXPECT_FALSE(controller.Paused() || tutorial->HasDialogOpen() || controller.GetTutorialBlocker()->Active());
    EXPECT_FALSE(tutorial->Option("block_next_area"_sym) || tutorial->FakeArea() || tutorial->Active());
    EXPECT_FALSE(Account().StatHandler().ForcedTutorialDone);
}

TEST_F(Tutorial, ShowsAndBlocksPlacesOfTheFormationAndAQuestOfItsOwn)
{
    root->SetY(float(-engine::EngineSettings::Instance().ScreenHeight)); // its upper edge is that of the screen
    Play(R"([{"id": 1, "order": 1, "name": "move", "details": {"start_conditions": [], "done_conditions": ["gold,1e9"],
        "blocker_mode": "formation", "formation_arrows": "0,1", "this_state_options": ["fake_quest"]}}])");
    OstvarsGameController& controller = *Party().Controller();
    const std::vector<engine::Drawable*> onField = controller.GameScreen().CharacterLayer().GetAllChildren();
    EXPECT_TRUE(
        std::ranges::any_of(onField, [](engine::Drawable* node) { return dynamic_cast<ArrowContainer*>(node); }));
    const FormationSlot* const slot = controller.GetFormation().GetSlotByHeroID(1001);
    const Vector2 feet = slot->SlotBasePosition();
    // The blocker's bounds are in screen coordinates and the slot's place in those of the
    // character layer, so a rectangle of 1 by 1 at the hero's feet is converted before the
    // comparison.
    EXPECT_TRUE(controller.GetTutorialBlocker()->getChildAt(0)->ScreenBounds().Contains(
        controller.GameScreen().CharacterLayer().LocalRectToGlobal({feet.x, feet.y, 1, 1}).Position()));

    const std::int32_t farthest = controller.ActiveCampaign().HighestAvailableAreaLevel();
    EXPECT_FALSE(tutorial->FakeArea()->IsComplete());
    // The made-up quest completes through an option of the step. It must leave the campaign alone,
    // so the highest area level is compared with the value from before.
    tutorial->AddOption("fake_quest_completed"_sym);
    EXPECT_TRUE(tutorial->FakeArea()->IsComplete());
    EXPECT_EQ(controller.ActiveCampaign().HighestAvailableAreaLevel(), farthest);
}

TEST_F(Tutorial, ArrowStandsBesideItsTargetAndFollowsIt)
{
    Play("[]");
    EXPECT_TRUE(Account().StatHandler().ForcedTutorialDone); // there is nothing to explain
    root->SetY(float(-engine::EngineSettings::Instance().ScreenHeight)); // its upper edge is that of the screen
    const Ref<engine::Drawable> target = New<engine::Drawable>();
    root->addChild(target);
    // The part spans x 100 to 150 and y 100 to 120. An arrow that points up stands at the middle
    // of the lower edge, (125, 120); one that points left at the middle of the right edge, (150,
    // 110).
    const TutorialArrowLook look{.Part = Rect{100, 100, 50, 20}};
    const Ref<TutorialArrow> arrow = New<TutorialArrow>();
    using enum TutorialDirection;
    for (const auto& [direction, place] : {std::pair(Up, Vector2{125, 120}), {Left, Vector2{150, 110}},
             {Down, Vector2{125, 100}}, {Right, Vector2{100, 110}}}) {
        arrow->Show(direction, *target, look);
        EXPECT_EQ(arrow->Position(), place) << int(direction);
        arrow->Hide();
    }
    arrow->Show(Up, *target, look);
    // The arrow looks the place up again as time runs: 125 + 10 = 135.
    target->SetPosition({10, 0});
    Run(0.2);
    EXPECT_EQ(arrow->Position(), Vector2(135, 120));

    const engine::Drawable& picture = *arrow->GetAllChildren().back();
    // The part now spans x 110 to 160, so (135, 110) is on it. (200, 110) is 40 beyond its right
    // edge and still hides the picture, while (0, 0) is far enough away to show it.
    for (const auto& [pointer, shown] :
        {std::pair(Vector2{135, 110}, false), {Vector2{200, 110}, false}, {Vector2{}, true}}) {
        engine::MouseUpdater::Instance().MousePos = pointer;
        Run(0.2);
        EXPECT_EQ(picture.Visible(), shown) << "tooltips stand where the arrow does";
    }
    const Ref<TutorialArrow> onGround = New<TutorialArrow>(); // the pointer is somewhere on it all the time
    onGround->Show(Down, *target, {.Part = look.Part, .OnMiddle = true});
    engine::MouseUpdater::Instance().MousePos = {135, 110};
    Run(0.2);
    EXPECT_TRUE(onGround->GetAllChildren().back()->Visible());
    onGround->Hide();

    // A new part is still relative to the target, which stands at 10: 10 + 200 + 25 = 235.
    arrow->SetPart(Rect{200, 100, 50, 20});
    Run(0.2);
    EXPECT_EQ(arrow->Position(), Vector2(235, 120));
    arrow->Hide();
}
