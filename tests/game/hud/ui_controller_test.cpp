/*
 * Runs the whole interface around a seen battle: the bars at the edges, the arrow to the next
 * area, familiars and their slots, the quest log, popups and the queue of notifications. SetUp
 * defines a handful of things by id and begins a party with one hero, after which Ui() gives the
 * controller the tests work through. They change the account, campaign or window, let the game run
 * and look at positions, visibility and the order of layers. For another window size the engine's
 * settings are written first and then the screen is resized, since the two are separate.
 */
#include "game/hud/ui_controller.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/screen_wipe_effect.h"
#include "game/defs/features/notification_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/hud/boss_powerup_popup.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/notices/external_link_notification.h"
#include "game/hud/notices/familiar_popup2.h"
#include "game/hud/notices/familiar_popup_familiar_item2.h"
#include "game/hud/notices/game_notification.h"
#include "game/hud/notices/quest_log.h"
#include "game/hud/notices/top_notification_stack_display.h"
#include "game/hud/notices/welcome_back_notification.h"
#include "game/hud/notification_manager.h"
#include "game/hud/topbar/dps_display.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/server_actions.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "tests/game/battle/seen_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

class Interface : public SeenParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        // The tests refer to these ids: achievements 3 and 4, familiars 5 and 6, patron 1 and
        // premium item 7.
        Define(R"({"achievement_defines": [{"id": 3, "name": "Hunter"}, {"id": 4, "name": "Miller"}],
            "familiar_defines": [{"id": 5, "name": "Owl"}, {"id": 6, "name": "Newt"}], "patron_defines": [{"id": 1, "name": "Blot"}],
            "premium_item_defines": [{"id": 7}]})");
        BeginSeen({.heroes = {{.id = 1001, .level = 5}}});
    }
    TopBar& Top() const { return Ui().GetTopBar(); }
    std::int32_t Area() const { return Party().GetActiveCampaignData().CurrentAreaID(); }
};

}

TEST_F(Interface, ShowsItsButtonsToWhoHasAFamiliar)
{
    const InventoryButton& buttons = Ui().GetInventoryButton();
    EXPECT_FALSE(buttons.Visible());
    // The buttons must come up at once, with no Run or Layout in between.
    UserData::Instance().FamiliarHandler().AddFamiliar(5);
    EXPECT_TRUE(buttons.Visible() && buttons.FamiliarButton().HasParent());
    // Taken right after the buttons appear. A later update of the action bar must find them in
    // their final place already.
    const Vector2 place = buttons.Position();
    Ui().UpdateActionBarPosition();
    EXPECT_EQ(buttons.Position(), place) << "the buttons would move away later, under the pointer";
}

TEST_F(Interface, TakesFamiliarsAnywhereInAHerosFrame)
{
    engine::EngineSettings::Instance().ScreenWidth = 1280; // all in the hero's box is smaller, and its frame isn't
    engine::EngineSettings::Instance().ScreenHeight = 720;
    Party().Screen()->Resize(1280, 720);
    UserData::Instance().FamiliarHandler().AddFamiliar(5);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    const std::vector<FamiliarSlot*> slots = familiars.AllSlots();
    // A seat's slot may also stand for click damage, and those are passed over.
    const auto seat = std::ranges::find_if(slots, [](const FamiliarSlot* slot) {
        return slot->GetAssignmentType() == AssignmentType::Seat && !slot->IsClickDamage;
    });
    ASSERT_NE(seat, slots.end());
    familiars.ShowDragLocations(FamiliarPlacementType::Drag, false);
    const Rect frame = (*seat)->CutoutBox().ScreenBounds();
    const Rect region = (*seat)->ClickRegion().ScreenBounds();
    const float middle = region.y + region.height / 2;
    // The frame is tried 2 inside its left and right edges, at half the height of the click
    // region. Ten beyond the right edge must not count, or a familiar could land on the wrong
    // hero.
    EXPECT_TRUE((*seat)->OverClickRegion({frame.x + 2, middle}));
    EXPECT_TRUE((*seat)->OverClickRegion({frame.x + frame.width - 2, middle}));
    EXPECT_FALSE((*seat)->OverClickRegion({frame.x + frame.width + 10, middle})) << "there is the next hero";
    FamiliarSlot& wide = *familiars.GetFamiliarSlotByAssignment(AssignmentType::Clicks, 0); // as a row of potions
    // Makes the frame 700 wide after the slot was set up. Its middle must still take a familiar,
    // so the test for a hit has to follow the frame's present size.
    wide.CutoutBox().Sprite().SetAsBox(700, 90);
    EXPECT_TRUE(wide.OverClickRegion(wide.CutoutBox().ScreenBounds().Center()));
    familiars.HideDragLocations(FamiliarPlacementType::Drag);
}

TEST_F(Interface, LeavesAClickedFamiliarWhereItIs)
{
    engine::EngineSettings::Instance().ScreenWidth = 1280; // the places are closer together than at full size
    engine::EngineSettings::Instance().ScreenHeight = 720;
    Party().Screen()->Resize(1280, 720);
    UserData::Instance().FamiliarHandler().AddFamiliar(5);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    FamiliarSlot& slot = *familiars.GetFamiliarSlotByAssignment(AssignmentType::Clicks, 1);
    familiars.AssignFamiliarToSlot(&slot, familiars.GetFamiliarByID(5));
    const Rect region = slot.ClickRegion().ScreenBounds();
    // Lets go just inside the upper and the lower left corner of the region. The familiar must
    // stay in its slot both times, or a click with a small movement would take it away. The second
    // round also shows that the slot can be dragged from again.
    for (const float y : {region.y + 1, region.Bottom() - 1}) {
        slot.BeginDrag();
        slot.EndDrag({region.x + 1, y});
        EXPECT_FALSE(slot.IsEmpty()) << y - region.y;
    }
}

TEST_F(Interface, LeavesAPotionBelowAFamiliarInReach)
{
    const auto slot = New<FamiliarSlot>(Party().Controller()->GetFamiliarDisplay());
    slot->SetAssignment(AssignmentType::BuffSpecific, 1);
    slot->CutoutBox().SetNineRect(engine::Drawable::DefaultNineRect);
    slot->CutoutBox().SetWidth(70);
    slot->CutoutBox().SetHeight(70);
    slot->SaveTrueBounds(70, 70);
    // In the slot's own space of 70 by 70. The region reaches the lower left corner at (5, 65),
    // but leaves the middle at (35, 35) free for the potion and doesn't stick out at the top.
    const Rect region = slot->ClickRegion().GetBoundsInParent();
    EXPECT_TRUE(region.Contains({5, 65}));
    EXPECT_FALSE(region.Contains({35, 35}) || region.Contains({5, -5}));
}

TEST_F(Interface, LetsThePlayerPlaceFamiliarsUntilHeLeaves)
{
    UserData::Instance().FamiliarHandler().AddFamiliar(5);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    familiars.ShowDragLocations(FamiliarPlacementType::Hotkey); // its key is held meanwhile
    familiars.ShowDragLocations(FamiliarPlacementType::PlacementMode, true);
    familiars.ShowDragLocations(FamiliarPlacementType::Hotkey);
    // Letting go of the key ends only what the key began. The placement mode, started in between,
    // has to keep the layer up until Close.
    familiars.HideDragLocations(FamiliarPlacementType::Hotkey);
    EXPECT_TRUE(familiars.KeepShowing() && familiars.DragLayer().HasParent());
    EXPECT_TRUE(Shows(familiars.DragLayer(), "Tap Here to Leave Place Familiar Mode"));
    familiars.Close();
    EXPECT_FALSE(familiars.KeepShowing() || familiars.DragLayer().HasParent());
}

// All tiles of the familiars are made anew when another one is unlocked.
TEST_F(Interface, CallsAFamiliarBackWhateverIsUnlockedMeanwhile)
{
    // The question answered with Yes below needs layers for dialogs.
    MakeDialogLayers(*root);
    UserFamiliarHandler& familiars = UserData::Instance().FamiliarHandler();
    familiars.AddFamiliar(5);
    Ui().ShowFamiliarPopup();
    Run(1);
    FamiliarDef& owl = *familiars.FamiliarsByID().Get(5);
    // Set by hand, so that the owl belongs to seat 1 of party 2 and a click on it has to ask
    // before calling it back.
    owl.Assignment = AssignmentType::Seat;
    owl.AssignmentSlots.Clear();
    owl.AssignmentSlots[2] = 1; // of another party
    // Looks for the tiles of familiars and clicks on their children without going deeper. The
    // lambda is handed to itself so that it can go down the tree.
    const auto click = [](const auto& self, engine::Drawable& in) -> void {
        for (engine::Drawable* const child : in.GetAllChildren())
            if (dynamic_cast<FamiliarPopupFamiliarItem2*>(&in))
                child->Events().FireMouseClick();
            else
                self(self, *child);
    };
    click(click, Party().Controller()->GetFamiliarDisplay());
    // Comes while the question is open and replaces the tile that asked it. The answer must still
    // reach the owl and not depend on that tile.
    familiars.AddFamiliar(6);
    Run(1);
    Click(*root, "Yes");
    EXPECT_FALSE(owl.AssignmentSlots.Contains(2));
}

TEST_F(Interface, TakesDownASaleOnceItIsBought)
{
    UserData::Instance().StatHandler().Resets = 1; // before that there are no notices
    UserFlashSaleHandler& sales = UserData::Instance().FlashSaleHandler();
    const Json answer
        = *Json::Parse(R"({"flash_sales": [{"sale_id": 3, "seconds_remaining": 60, "premium_item": 7}]})");
    sales.ReadData(answer);
    // This is what puts the notice of the sale up; reading the answer alone isn't followed by a
    // check.
    sales.InstanceActivated(Party());
    const auto shown = [this] { return Top().NotificationDisplay().GetAllChildren().size(); };
    EXPECT_EQ(shown(), 1u);
    // The same sale is read a second time, and the item bought is taken from the list only after
    // that. The notice from the first reading has to go nevertheless.
    sales.ReadData(answer); // the shop was opened
    UserData::Instance().EventDispatcher().FirePremiumItemPurchased(*sales.Sales().front()->PremiumItem);
    EXPECT_EQ(shown(), 0u);
}

TEST_F(Interface, PlacesItsBarsAtTheEdgesOfTheScreen)
{
    for (const auto& [width, height] : {std::pair(1920, 1080), {1280, 720}, {1024, 768}}) {
        engine::EngineSettings::Instance().ScreenWidth = width;
        engine::EngineSettings::Instance().ScreenHeight = height;
        Party().Screen()->Resize(width, height);
        const float scale = float(height) / 1080;
        EXPECT_EQ(Top().Position(), Vector2(20, 0));
        EXPECT_EQ(Top().DPSMenuDisplay().X(), 0);
        // The objective box is 520 wide at a height of 1080 and shrinks with the window: at 720
        // the scale is 2/3 and the width about 347. Its right edge must stay 20 from the window's,
        // and 1 is allowed for rounding.
        EXPECT_NEAR(Top().X() + Top().GetObjectiveProgressBox().X() + 520 * scale, width - 20, 1);
        EXPECT_EQ(Ui().GetBottomBar().Y() + float(Ui().GetBottomBar().BarHeight()), height);
    }
}

TEST_F(Interface, OffersTheNextArea)
{
    // Otherwise the party would go on by itself once the area is done, and the arrow would have
    // nothing to offer.
    UserOptions::Instance().SetAutoProgress(Party(), false);
    const std::int32_t area = Area();
    engine::DrawableButton& arrow = Top().NextAreaArrow();
    EXPECT_FALSE(arrow.HasParent());
    Party().GetActiveCampaignData().CurrentArea()->ForceCompleteQuest();
    Run(1);
    EXPECT_TRUE(arrow.HasParent());
    EXPECT_FALSE(arrow.MouseEnabled()) << "while it comes";
    // Two seconds with a layout every 0.2. If a layout started the arrow's arrival again, it would
    // never take the mouse.
    for (int i = 0; i < 10; ++i) { // a hit chance that changes all the time must not keep it out of reach
        Run(0.2);
        Ui().Layout(1920, 1080);
    }
    EXPECT_TRUE(arrow.MouseEnabled());
    arrow.SetDimensions(100, 80); // tests have no graphics
    for (const std::int32_t resets : {0, 1}) { // after a reset it stands right below the bar
        SCOPED_TRACE(resets);
        UserData::Instance().StatHandler().Resets = resets;
        Ui().Layout(1920, 1080);
        Run(0.2);
        const float usual = arrow.Y();
        // The speech is as large as the arrow and 10 above or below it, so they overlap and the
        // arrow has to give way. After a reset it may only go down. An empty rectangle means there
        // is no speech, and brings the arrow back to its usual height.
        for (const float lower : {-10, 10}) {
            Rect speech = arrow.ScreenBounds();
            speech.y += lower;
            Top().KeepArrowClearOf(speech);
            EXPECT_FALSE(arrow.ScreenBounds().Overlaps(speech));
            EXPECT_TRUE(resets == 0 || arrow.Y() > usual) << "the bar's boxes are above";
            Top().KeepArrowClearOf({});
            EXPECT_EQ(arrow.Y(), usual);
        }
    }
    arrow.OnClick();
    // Long enough for the way to the next area. The arrow must be gone there, as that area isn't
    // done yet.
    Run(20);
    EXPECT_EQ(Area(), area + 1);
    EXPECT_FALSE(arrow.HasParent());
}

TEST_F(Interface, OffersTheNextAreaOnArrivalToo)
{
    UserOptions::Instance().SetAutoProgress(Party(), false);
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    campaign.CurrentArea()->ForceCompleteQuest();
    Run(1);
    // The area stays done, but the arrow doesn't come back by itself within a second.
    Top().HideNextAreaArrow(); // as auto-progress does
    Run(1);
    ASSERT_FALSE(Top().NextAreaArrow().HasParent());
    // Fires the event of arrival by hand for an area that is done, and the arrow has to be there
    // without a further Run.
    campaign.EventDispatcher().FireAreaChangedTransitionComplete(*campaign.CurrentArea());
    EXPECT_TRUE(Top().NextAreaArrow().HasParent());
    game::Area& area = Party().Controller()->GetArea();
    EXPECT_TRUE(area.GotoNextArea(true));
    EXPECT_FALSE(area.GotoNextArea(true)) << "the party is on its way already";
}

TEST_F(Interface, ClosesAQuestLogThatWasDraggedAway)
{
    // Tracking, a reset and a patron are in place before the interface is cleared and set up
    // again, so Init finds them when it builds the quest log.
    GameSettings::Instance().ChallengeTrackingEnabled = true;
    UserData::Instance().StatHandler().Resets = 1;
    UserData::Instance().PatronHandler().ReadData(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1}]})"));
    Ui().Clear();
    Ui().Init(Party().GetActiveCampaignData());
    Ui().Layout(1920, 1080);
    Ui().ToggleQuestLog(true);
    ASSERT_TRUE(Ui().GetQuestLog());
    // A log that was pulled out hides its tab. Opening it again from the controller has to bring
    // the tab back.
    Ui().GetQuestLog()->PopOut();
    EXPECT_FALSE(Ui().QuestLogTab()->Visible());
    Ui().ToggleQuestLog(true);
    EXPECT_TRUE(Ui().QuestLogTab()->Visible()) << "nothing else brings it back";
    Ui().ToggleQuestLog(false);
    Ui().Layout(1280, 720);
    Run(1);
    // After closing, the log lies against the right edge of the new window and not where it was
    // dragged or where the old window ended.
    EXPECT_FLOAT_EQ(Ui().GetQuestLog()->X(), 1280 - Ui().GetQuestLog()->Width());
}

TEST_F(Interface, SlidesTheTopBarOutAndBackFromWhereItIs)
{
    const DPSMenuBox& figures = Top().DPSMenuDisplay();
    Top().SetMinimized(true, false, 2);
    Run(1);
    EXPECT_NEAR(figures.Y(), -100, 10);
    // Turned round on its way out, at about -100. The bar must be back at 0 within 1.2 seconds,
    // although a whole slide is given 2, so it sets out from where it is and has less far to go.
    Top().SetMinimized(false, false, 2);
    Run(1.2);
    EXPECT_EQ(figures.Y(), 0);
    // With the second argument true the change is made at once, so no Run is needed.
    Top().SetMinimized(true, true);
    EXPECT_FALSE(figures.Visible()) << "its notices would still be seen";
    Top().SetMinimized(false, true);
    EXPECT_TRUE(figures.Visible());
}

TEST_F(Interface, TellsHowStrongTheStrongestMonsterIs)
{
    const std::vector<Ref<Monster>>& monsters = Party().Controller()->GetArea().ActiveMonsters();
    while (monsters.size() < 2)
        Run(0.5);
    // The list belongs to the area and fills while the battle runs, so the two are taken only once
    // it has both.
    Monster &weak = *monsters[0], &strong = *monsters[1];
    const auto popup = New<BossPowerupPopup>();
    // Parts of the popup are found by their place among its children: 1 is the filled part, 2 the
    // bar and 3 the message.
    const engine::Drawable& message = *popup->getChildAt(3);
    popup->Init(strong, 3, false);
    // The weaker monster comes second and must not replace the 3x. Once the strong one is out, the
    // message falls back to the weak one's 1.4x.
    popup->Init(weak, 1.4, false);
    EXPECT_EQ(message.Text(), "Enemies Powering Up: 3x");
    EXPECT_TRUE(popup->Deinit(strong));
    // False tells that this monster was no longer in the popup.
    EXPECT_FALSE(popup->Deinit(strong));
    EXPECT_EQ(message.Text(), "Enemies Powering Up: 1.4x");
    EXPECT_FALSE(popup->Empty());
    popup->Deinit(weak);
    EXPECT_TRUE(popup->Empty());

    const engine::Drawable& filled = *popup->getChildAt(1);
    // A wide bar makes the growth within one second large enough to measure.
    popup->getChildAt(2)->Sprite().SetAsBox(1000, 10, Color::White); // the bar
    strong.StartPowerBoosting();
    popup->Init(strong, 1, true);
    Run(1);
    const float before = filled.Width();
    EXPECT_GT(before, 0);
    Party().Controller()->Pause();
    // Time goes on here while the battle is paused. The width must stay exactly the same, so the
    // bar has to follow the monster and not a clock of its own.
    Run(1);
    EXPECT_EQ(filled.Width(), before) << "the monster doesn't grow meanwhile";
    Party().Controller()->Resume();
    Run(1);
    EXPECT_GT(filled.Width(), before);
}

TEST_F(Interface, KeepsTheBattleBelowWindows)
{
    engine::Drawable& screen = *Party().Screen();
    engine::Drawable& layer = Ui().UILayer();
    // Compares the places of two layers on the screen, where the lower index is drawn first. The
    // short Run lets the interface change the order after a window opens or closes.
    const auto dropsBelow = [&] {
        Run(0.1);
        return screen.getChildIndex(&Party().Screen()->GooberFlyLayer()) < screen.getChildIndex(&layer);
    };
    EXPECT_FALSE(dropsBelow()) << "coins are seen to fly into their counter";
    Ui().ShowFamiliarPopup();
    EXPECT_TRUE(dropsBelow());
    const std::vector<Ref<Monster>>& monsters = Party().Controller()->GetArea().ActiveMonsters();
    while (monsters.empty())
        Run(0.5);
    Ui().ShowBossPowerupPopup(*monsters[0], 2, false);
    // A copy of the list, so the places found in it stay valid while notices come and go below.
    const std::vector<engine::Drawable*> parts = layer.GetAllChildren();
    const auto popup = std::ranges::find(parts, "boss powerup", [](const auto* node) { return node->Name(); });
    const auto familiars = std::ranges::find(parts, &Party().Controller()->GetFamiliarDisplay());
    // The popup of the boss belongs to the battle and has to be drawn below the window of
    // familiars.
    EXPECT_LT(popup - parts.begin(), familiars - parts.begin());
    NotificationManager& notifications = Ui().GetNotificationManager();
    notifications.PushNotification(*OstvarsGameDataSet::Instance().GetAchievementDefByID(3));
    const engine::Drawable& notice = *engine::DialogManager::Instance().TooltipLayer()->getChildAt(0);
    EXPECT_FALSE(notice.Visible());
    // The welcome comes and goes while the window is open. The achievement must neither be lost by
    // that nor be shown too early.
    notifications.GoldGainedNotification(New<NotificationDef>());
    Run(1);
    notifications.HideWelcomeBackNotification();
    Run(1);
    EXPECT_TRUE(notifications.HasNotifications()) << "nobody has seen the achievement yet";
    EXPECT_FALSE(notice.Visible());
    Ui().HideFamiliarPopup();
    Run(1);
    EXPECT_FALSE(dropsBelow());
    EXPECT_TRUE(notice.Visible());
    // The notice and the popup of the boss are both seen now, and the notice has to end above the
    // popup.
    EXPECT_LE(notice.Y() + float(dynamic_cast<const GameNotification&>(notice).GetHeight()), (*popup)->Y());
}

TEST_F(Interface, KeepsOpenFamiliarsAboveTheBarWhenTheWindowChanges)
{
    Ui().ShowFamiliarPopup();
    const auto& popup
        = dynamic_cast<const FamiliarPopup2&>(*Party().Controller()->GetFamiliarDisplay().GetAllChildren().back());
    // One window is narrow and tall, the other wide and low. In both the popup must be centred and
    // end exactly where the bottom bar begins.
    for (const auto& [width, height] : {std::pair(1280, 960), std::pair(2560, 720)}) {
        engine::EngineSettings::Instance().ScreenWidth = width;
        engine::EngineSettings::Instance().ScreenHeight = height;
        Party().Screen()->Resize(width, height);
        EXPECT_NEAR(popup.X() + float(popup.DialogWidth()) / 2, float(width) / 2, 1);
        EXPECT_FLOAT_EQ(popup.Y() + float(popup.DialogHeight()), Ui().GetBottomBar().Y());
    }
}

// The server may send one before the interface has its first layout.
TEST_F(Interface, KeepsALinkFromTheServerAboveTheBar)
{
    // Answers each request of the interface with success.
    const tests::ServerAnswers server([](std::string_view) { return R"({"success": true})"; });
    Ui().ShowExternalLinkNotification("A stream begins", "", 60, 1, "", {});
    // The first resize after the link was shown. The notice has to get its place from this and not
    // stay where it was made.
    Party().Screen()->Resize(1280, 720);
    const std::vector<engine::Drawable*> parts = Ui().UILayer().GetAllChildren();
    const auto notice = std::ranges::find_if(
        parts, [](const auto* part) { return dynamic_cast<const ExternalLinkNotification*>(part); });
    ASSERT_NE(notice, parts.end());
    EXPECT_GT((*notice)->Y(), 0);
    EXPECT_LT(
        (*notice)->Y() + dynamic_cast<const ExternalLinkNotification&>(**notice).Height(), Ui().GetBottomBar().Y());
    // Keeps the game running until the server has answered, before the test and the server end.
    server.Await([this] { Run(0.1); });
}

TEST_F(Interface, CallsBackOnceItIsReady)
{
    std::string calls;
    const auto note = [&calls] { calls += "ready "; };
    Ui().CallbackOnInited(Bind(&Ui(), note));
    // The interface is ready already, so the call comes at once.
    EXPECT_EQ(calls, "ready ");
    Ui().Clear();
    Ui().CallbackOnInited(Bind(&Ui(), note));
    Ui().OnInitialLayoutComplete = Bind(&Ui(), [&calls] { calls += "laid out "; });
    Ui().Layout(1920, 1080);
    // After Clear the callback has to wait, and a layout without Init must not set it off.
    EXPECT_EQ(calls, "ready ");
    Ui().Init(Party().GetActiveCampaignData());
    Ui().Layout(1920, 1080);
    Ui().Layout(1920, 1080);
    // Init makes the second ready. The end of the first layout is told once, though Layout is
    // called twice.
    EXPECT_EQ(calls, "ready ready laid out ");
}

TEST_F(Interface, ShowsNotificationsOneAfterTheOther)
{
    NotificationManager& notifications = Ui().GetNotificationManager();
    const auto achievement
        = [](std::int32_t id) -> AchievementDef& { return *OstvarsGameDataSet::Instance().GetAchievementDefByID(id); };
    // What is pushed while this is set stays out of the queue, and doesn't enter it when the flag
    // is taken back either.
    notifications.CacheTutorialNotifications = true;
    notifications.PushNotification(achievement(3));
    notifications.CacheTutorialNotifications = false;
    EXPECT_FALSE(notifications.HasNotifications());

    notifications.PushNotification(achievement(3));
    notifications.PushNotification(achievement(4));
    Run(30);
    EXPECT_TRUE(notifications.HasNotifications()) << "achievements wait for the player";
    const auto won = New<NotificationDef>();
    won->TimeAway = 3600;
    won->GoldReceived = 100;
    notifications.GoldGainedNotification(won); // ends the first one, and comes before the second
    std::int32_t welcomed = 0;
    notifications.WelcomedBack.Add(Bind(&notifications, [&welcomed] { ++welcomed; }));
    Run(5);
    // Showing the welcome isn't enough: it counts once the notice has been closed.
    EXPECT_EQ(welcomed, 0);
    ASSERT_TRUE(notifications.GetWelcomeBackNotification());
    notifications.GoldGainedNotification(New<NotificationDef>()); // after another absence: takes its place
    Run(5);
    ASSERT_TRUE(notifications.GetWelcomeBackNotification());
    engine::EngineSettings::Instance().ScreenWidth = 2400;
    Ui().Layout(2400, 1080);
    EXPECT_GE(notifications.GetWelcomeBackNotification()->GetBounds().width, 2400) << "covers the new window";
    // Queued behind the welcome, so there are achievements waiting at the moment it closes.
    notifications.PushNotification(achievement(3));
    notifications.HideWelcomeBackNotification();
    Run(5);
    EXPECT_TRUE(notifications.HasNotifications());
    // Once and not twice, although a second welcome had replaced the first.
    EXPECT_EQ(welcomed, 1) << "lessons don't wait until achievements are closed";
}

TEST_F(Interface, OffersTheNewslettersChestsAfterTheWelcome)
{
    // Applies the server's action anew on every call and gives the number of dialogs open right
    // after it.
    const auto offer = [this] {
        ServerActions::Apply(UserData::Instance(), &Party(),
            *base::Json::Parse(R"({"action": "auto_credit_coupon_available", "num_coupons": 1})"));
        return engine::DialogManager::Instance().ActiveDialogCount();
    };
    NotificationManager& notifications = Ui().GetNotificationManager();
    notifications.GoldGainedNotification(New<NotificationDef>());
    Run(1);
    EXPECT_EQ(offer(), 0) << "they would open behind it";
    notifications.HideWelcomeBackNotification();
    Run(1);
    // The action has come twice by now, but there is one dialog.
    EXPECT_EQ(offer(), 1);
}

TEST_F(Interface, ShowsNotificationsWhileTheBottomBarIsHidden)
{
    BottomBar& bar = Ui().GetBottomBar();
    // The bar is out of sight when the notice gets its place. The space is kept free by the bar's
    // full height, so nothing overlaps when it comes back.
    bar.SetMinimized(true);
    Run(1);
    Ui().Layout(1920, 1080);
    Ui().GetNotificationManager().PushNotification(*OstvarsGameDataSet::Instance().GetAchievementDefByID(3));
    Run(1);
    const auto& notice
        = dynamic_cast<const GameNotification&>(*engine::DialogManager::Instance().TooltipLayer()->getChildAt(0));
    EXPECT_LE(notice.Y() + float(notice.GetHeight()), 1080 - bar.BarHeight()) << "nor may it lie on the bar later";
}

TEST_F(Interface, KeepsNotificationsFromCoveringDialogs)
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    NotificationManager& notifications = Ui().GetNotificationManager();
    notifications.PushNotification(*OstvarsGameDataSet::Instance().GetAchievementDefByID(3));
    Run(1);
    const engine::Drawable& notice = *dialogs.TooltipLayer()->getChildAt(0); // below all tooltips
    EXPECT_TRUE(notice.Visible());
    // An open dialog hides the notice without a Run.
    engine::MessageBox& question = dialogs.ShowMessageBox("Sure?", "Yes");
    EXPECT_FALSE(notice.Visible());
    notifications.GoldGainedNotification(New<NotificationDef>()); // covers the screen, and the question with it
    Run(1);
    ASSERT_TRUE(notifications.GetWelcomeBackNotification());
    // The welcome uses the same notice and may be seen despite the open question.
    EXPECT_TRUE(notice.Visible());
    // Waits behind the welcome. When that is hidden, the queue isn't empty, but the question is
    // still open and the achievement has to stay out of sight until it is answered.
    notifications.PushNotification(*OstvarsGameDataSet::Instance().GetAchievementDefByID(4));
    notifications.HideWelcomeBackNotification();
    Run(1);
    EXPECT_TRUE(notifications.HasNotifications());
    EXPECT_FALSE(notice.Visible());
    question.Hide(true);
    EXPECT_TRUE(notice.Visible());
}

TEST_F(SeenParty, NoNotificationLiesOnTheDarkBetweenAreas)
{
    Logs = false;
    // The lesson starts once the party has 1000 gold and doesn't pause the game, so the 2000 added
    // below open its dialog while time goes on.
    Define(
        R"({"achievement_defines": [{"id": 3, "name": "Hunter"}], "tutorial_state_defines": [{"id": 1, "name": "rich",
        "details": {"start_conditions": ["gold,1000"], "pause": false, "dialog_text": "Well done."}}]})");
    engine::DialogManager::Instance().SetTutorialLayer(*root);
    BeginSeen({.heroes = {{.id = 1001}}, .account = R"({"stats": {"resets": 0}})"});
    OstvarsGameController& controller = *Party().Controller();
    Ui().GetNotificationManager().PushNotification(*OstvarsGameDataSet::Instance().GetAchievementDefByID(3));
    Run(1);
    const engine::Drawable& notice = *engine::DialogManager::Instance().TooltipLayer()->getChildAt(0);
    Party().GetActiveCampaignData().AddGold(Quad(2000), true);
    Run(1);
    TutorialController* const tutorial = controller.GetTutorialController();
    ASSERT_TRUE(tutorial && tutorial->HasDialogOpen());
    // The dialog of a lesson leaves the notice visible, unlike a message box.
    EXPECT_TRUE(notice.Visible());
    const auto dark = New<ScreenWipeEffect>(controller);
    // The notice must go as soon as the dark begins, and return as soon as it is cleared, so there
    // is no Run in between.
    dark->Start(2, {}, {}); // the lesson stays above it
    EXPECT_FALSE(notice.Visible());
    dark->Clear();
    EXPECT_TRUE(notice.Visible());
    // Nothing in the test closes the lesson's dialog, so it is ended by hand.
    tutorial->HardStopTutorial();
}
