/*
 * Checks the bottom bar on a real battle screen with ten heroes: buying levels, the numbers and
 * tooltips shown, the swap list, the save menu, and how the bar slides and takes dropped heroes.
 * The fixture starts the party and sets a narrow window, so some hero boxes are out of view. Tests
 * change gold, levels or rules, act through clicks, keys, events or the pointer, and read the
 * result from heroes or shown texts. Input, dialogs and user data are shared singletons, so steps
 * that press keys also reset them.
 */
#include "game/hud/bottombar/bottom_bar.h"

#include "engine/app/frame.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/journey.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/hud/bottombar/click_damage_box.h"
#include "game/hud/bottombar/formation_save_menu.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/swap_click_damage_skin_panel.h"
#include "game/hud/bottombar/swap_hero_icon.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/battle/call_monster.h"

#include <gmock/gmock.h>

#include <regex>

using namespace game;

namespace
{

class BottomBarOnScreen : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        UseDemoContent();
        // Tooltips and overlays go to the root, so ShownTexts(*root) can find them.
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        engine::DialogManager::Instance().SetOverLayer(*root);
        Start start = TenHeroes(20);
        start.watched = true;
        Begin(start);
        Resize(1024, 768); // too narrow for all boxes
    }
    void Resize(std::int32_t width, std::int32_t height)
    {
        // The settings come first, so whatever reads them during the screen's own Resize finds the
        // new size.
        engine::EngineSettings::Instance().ScreenWidth = width;
        engine::EngineSettings::Instance().ScreenHeight = height;
        Party().Screen()->Resize(width, height);
    }
    BottomBar& Bar() const { return Party().Screen()->GetUIController()->GetBottomBar(); }
    HeroPanel& Panel() const { return Bar().GetHeroPanel(); }
    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
};

}

TEST_F(BottomBarOnScreen, SellsLevelsOutOfViewToo)
{
    constexpr std::int32_t seat = 10;
    // A seat out of view has no seat box, but its hero box item still exists and has to work.
    ASSERT_FALSE(Panel().GetSeatBox(seat));
    HeroBox* const box = Panel().GetHeroBoxItem(seat);
    ASSERT_TRUE(box);
    const Hero& hero = *box->GetHero();
    const std::int32_t level = hero.Level();
    Campaign().SetGold(0);
    Campaign().DoGoldUpdates();
    box->FamiliarClick();
    EXPECT_EQ(hero.Level(), level);

    Campaign().SetGold(1e30);
    // No frame runs in this test, so changes of gold are passed on by hand.
    Campaign().DoGoldUpdates();
    box->FamiliarClick();
    EXPECT_EQ(hero.Level(), level + 1);
    Campaign().EventDispatcher().FireHeroLevelAmount(10); // a key is held
    Panel().GetHeroBoxItem(seat)->LevelUp();
    // One level from the familiar and ten from the held key make 11.
    EXPECT_EQ(hero.Level(), level + 11);

    Panel().ScrollToItemIndex(seat);
    // Scrolled to the last seat, the click damage box has left the display tree, yet it must still
    // sell.
    ASSERT_FALSE(Panel().GetClickDamageBox().HasParent());
    const std::int32_t clicks = Party().ClickLevel;
    Panel().GetClickDamageBox().LevelUp();
    EXPECT_EQ(Party().ClickLevel, clicks + 10);
}

TEST_F(BottomBarOnScreen, TellsWhatAClickDeals)
{
    Monster& monster = CallMonster(Party(), {.Health = 1e9, .Stands = true});
    // The effects add up: the second round runs with both of them in force.
    for (const char* const effect : {"global_click_damage_multiplier_add,200", "click_damage_seconds_global_dps,2"}) {
        Apply(*Panel().GetHeroBoxItem(1)->GetHero(), Json::Dictionary{{"effect_string"_sym, Json(effect)}});
        // The shown value is brought up to date by force, as no frame runs before it is read.
        Campaign().ForceDisplayValuesUpdate();
        const Quad before = monster.Health();
        Party().Controller()->GetArea().MonsterClicked(monster, false);
        // Compared with the health a real click takes, so the text cannot drift away from the
        // damage dealt.
        EXPECT_THAT(ShownTexts(Panel().GetClickDamageBox()),
            testing::HasSubstr(engine::Utils::FormatBigNumber(Quad::Round(before - monster.Health()))))
            << effect;
    }
    Campaign().CurrentRules()->ClickDamageAreaLimit = 0; // clicks are harmless from the first area on
    Campaign().ForceDisplayValuesUpdate();
    EXPECT_THAT(ShownTexts(Panel().GetClickDamageBox()), testing::HasSubstr("[0]"));
}

TEST_F(BottomBarOnScreen, WritesEachNumberInTheChosenNotation)
{
    // Letters must stand right before the bracket: "30.0K]" counts, but "3.00e4]" does not,
    // because digits follow the e.
    const std::regex letters("[0-9][A-Za-z]+\\]"); // 30.0K
    const auto shortened = [&] {
        const std::string texts = ShownTexts(Panel());
        // The empty braces are the end iterator, so this is the number of matches.
        return std::distance(std::sregex_iterator(texts.begin(), texts.end(), letters), {});
    };
    Campaign().SetGold(1e30);
    Campaign().DoGoldUpdates();
    ASSERT_TRUE(Campaign().BuyClickLevels(100));
    EXPECT_GT(shortened(), 2);
    UserOptions::Instance().ForceScientific = true; // while no gold comes
    // Read at once, with no frame and no gold update, so the flag alone has to rewrite the texts.
    EXPECT_EQ(shortened(), 0) << ShownTexts(Panel());
    UserOptions::Instance().ForceScientific = false;
    EXPECT_GT(shortened(), 2);
}

TEST_F(BottomBarOnScreen, FramesThePlacesOfFamiliarsWithinThePanel)
{
    Resize(1400, 720); // one box is half in view
    UserData::Instance().FamiliarHandler().AddFamiliar(1);
    Panel().ScrollToItemIndex(10);
    ASSERT_TRUE(Panel().GetClickDamageBox().HasParent());
    const Rect panel = Panel().PanelMask().ScreenBounds();
    // Makes sure that the box really sticks out on the left; otherwise the check of the slot below
    // would prove nothing.
    ASSERT_LT(Panel().GetClickDamageBox().ScreenX(), panel.x);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    familiars.ShowDragLocations(FamiliarPlacementType::Drag, false);
    const auto slot = std::ranges::find_if(familiars.AllSlots(), &FamiliarSlot::IsClickDamage);
    // The cutout has to be trimmed to the panel's left edge and not follow the box beyond it.
    EXPECT_GE((*slot)->CutoutBox().ScreenBounds().x, panel.x);
    familiars.HideDragLocations(FamiliarPlacementType::Drag);
}

TEST_F(BottomBarOnScreen, TellsTheTutorialOfUpgradesOutOfView)
{
    constexpr std::int32_t seat = 10;
    ASSERT_FALSE(Panel().GetSeatBox(seat));
    Hero& hero = *Panel().GetHeroBoxItem(seat)->GetHero();
    const TutorialEvents& tutorial = Party().Controller()->GetTutorialEvents();
    // A negative time means that the flag is not active.
    EXPECT_LT(tutorial.GetFlagActiveTime("non_spec_upgrade_available"_sym), 0);
    Campaign().SetGold(1e30);
    // The levels are bought on the hero directly, so the flag has to rise without a visible box.
    hero.BulkLevelUp(Party(), 30, true, false, true);
    EXPECT_GE(tutorial.GetFlagActiveTime("non_spec_upgrade_available"_sym), 0);
}

// The key can only be let go before the next frame.
TEST_F(BottomBarOnScreen, SellsOneLevelForAKeyInASlowFrame)
{
    using platform::Input;
    Campaign().SetGold(1e30);
    Campaign().DoGoldUpdates();
    const Hero& hero = *Panel().GetHeroBoxItem(1)->GetHero();
    const std::int32_t level = hero.Level();
    HotKeyManager keys;
    keys.Init(*Party().Controller());
    platform::InjectedInput::Press(platform::KeyCode::F1);
    for (std::int32_t frame = 1; frame <= 2; ++frame) {
        Input::BeginFrame();
        // One slow frame consists of twelve passes of 0.05 seconds. The key stays down through all
        // of them, yet only one level may be sold in each frame.
        for (std::int32_t pass = 0; pass < 12; ++pass) {
            engine::EnterFrameManager::Instance().EnterFrame(0.05f, pass == 0 ? 0.3f : 0);
            keys.Update(0.05f);
            // Ends the fresh press after each pass, so that later passes see a key that is held
            // and not one newly pressed.
            Input::EndPresses();
        }
        EXPECT_EQ(hero.Level(), level + frame) << "a held key repeats";
    }
    // Input is shared by all tests, and F1 would otherwise stay down for the next one.
    Input::Reset();
}

TEST_F(BottomBarOnScreen, LeavesSpecializationsToThePlayer)
{
    HeroBox& box = *Panel().GetHeroBoxItem(1);
    Hero& hero = *box.GetHero();
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    Campaign().SetGold(1e30);
    hero.SetLevel(Party(), 60); // with a choice
    // The familiar's first click may open the dialog. Further clicks, whether it is open or
    // already closed by the player, must neither choose, nor buy a level, nor bring it back.
    box.FamiliarClick();
    SpecializationDialog* const choice = dialogs.GetActiveDialog<SpecializationDialog>();
    ASSERT_TRUE(choice);
    box.FamiliarClick();
    choice->Hide(true);
    Run(1);
    box.FamiliarClick();
    EXPECT_FALSE(dialogs.GetActiveDialog<SpecializationDialog>());
    EXPECT_TRUE(hero.GetChosenSpecializationUpgrades().empty());
    EXPECT_EQ(hero.Level(), 60);
}

TEST_F(BottomBarOnScreen, TellsWhatAnUpgradeDoesBeforeItIsBought)
{
    const HeroBox& box = *Panel().GetHeroBoxItem(1);
    engine::DrawableEventDispatcher& pointer = box.UpgradeButton().Background().Events();
    const auto tooltip = [] { return ShownTexts(*engine::DialogManager::Instance().TooltipLayer()); };
    // Makes sure the words are absent beforehand, so that finding them later is due to the
    // pointer.
    ASSERT_THAT(tooltip(), testing::Not(testing::HasSubstr("Next Upgrade")));
    pointer.MouseEnter(box.UpgradeButton().Background());
    EXPECT_THAT(tooltip(), testing::HasSubstr("Next Upgrade"));
    pointer.MouseExit(box.UpgradeButton().Background());
    // The tooltip is given a second to go away before its absence is checked.
    Run(1);
    EXPECT_THAT(tooltip(), testing::Not(testing::HasSubstr("Next Upgrade")));
}

TEST_F(BottomBarOnScreen, TellsOnlyOfUpgradesThatTheLevelLimitAllows)
{
    HeroBox& box = *Panel().GetHeroBoxItem(1);
    Hero& hero = *box.GetHero();
    const std::int32_t required = hero.GetNextUpgrades(Party()).front()->RequiredLevel;
    const auto told = [] { return ShownTexts(*engine::DialogManager::Instance().TooltipLayer()); };
    UserData::Instance().StatHandler().Resets = 1; // before the first reset nothing is told
    Campaign().SetGold(1e30);
    // The limit lies one level below the upgrade. If the upgrade needs level 10, the first
    // purchase stops at 9 and says nothing, and the second reaches 10 and tells of it.
    Campaign().CurrentRules()->MaxHeroLevel = required - 1;
    // From here on LevelUp buys up to the next upgrade, as far as the limit lets it.
    Campaign().EventDispatcher().FireLevelToNextUpgradePressed(true);
    box.LevelUp();
    EXPECT_EQ(hero.Level(), required - 1);
    EXPECT_THAT(told(), testing::Not(testing::HasSubstr("Upgrade Unlocked")));
    Campaign().CurrentRules()->MaxHeroLevel = required;
    box.LevelUp();
    EXPECT_EQ(hero.Level(), required);
    EXPECT_THAT(told(), testing::HasSubstr("Upgrade Unlocked"));
}

TEST_F(BottomBarOnScreen, OpensAHeroByWhatLiesOnThePortrait)
{
    engine::Drawable* const equipment = Panel().GetHeroBoxItem(1)->childByName("HeroEquipmentCompactDisplay");
    ASSERT_TRUE(equipment);
    // The equipment lies over the portrait, so a click on it has to open the hero's sheet just as
    // well.
    equipment->Events().FireContainerMouseClick();
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("HeroInfoDialogPanel"_sym));
}

// Most items of many chests have no card that tells of them.
TEST_F(BottomBarOnScreen, ShowsEquipmentThatNoCardHasShown)
{
    const auto* const equipment = dynamic_cast<HeroEquipmentCompactDisplay*>(
        Panel().GetHeroBoxItem(1)->childByName("HeroEquipmentCompactDisplay"));
    ASSERT_TRUE(equipment);
    // Starting from 0, the later count of 1 can only come from the loot added here.
    ASSERT_EQ(equipment->LootCount(), 0);
    const auto knocker = New<ChestLootDetails>();
    knocker->AddLootID = 100112;
    UserData::Instance().LootHandler().AddChestLoots(&Party(), {knocker}, true);
    EXPECT_EQ(equipment->LootCount(), 1);
}

TEST_F(BottomBarOnScreen, MarksAHeroWhoCanTakeAFoundFeat)
{
    UserFeatHandler& feats = UserData::Instance().FeatHandler();
    // Gives hero 1001 a feat slot, so that there is a place for the feat found later.
    feats.ReadData(*Json::Parse(R"({"heroes": [{"hero_id": 1001, "feat_slots": 1}]})"));
    const HeroBox& box = *Panel().GetSeatBox(1);
    const std::string before = DescribeTree(box);
    feats.UnlockFeatFromChest(OstvarsGameDataSet::Instance().GetHeroFeatDefByID(1), true);
    // Compares descriptions of the whole box, so any visible change counts and the test is not
    // tied to one kind of mark.
    EXPECT_NE(DescribeTree(box), before);
}

TEST_F(BottomBarOnScreen, TellsWhatNewLevelsBringBesideThem)
{
    HeroBox& box = *Panel().GetHeroBoxItem(1);
    box.childByName("HeroEquipmentCompactDisplay")->Events().FireContainerMouseClick();
    const auto sheets = engine::DialogManager::Instance().GetAllActiveDialogs("HeroInfoDialogPanel"_sym);
    ASSERT_EQ(sheets.size(), 1u);
    // The slash ties the match to health written as "current/maximum", so the same digits
    // elsewhere on the sheet do not count.
    const auto health = [&] { return engine::Utils::FormatBigNumber(box.GetHero()->Health(), true) + "/"; };
    const std::string before = health();
    EXPECT_THAT(ShownTexts(*sheets[0]), testing::HasSubstr(before));
    Campaign().SetGold(1e30);
    box.GetHero()->BulkLevelUp(Party(), 5, true, true, false);
    // If five levels left the health as it was, the next check would pass without any update of
    // the sheet.
    ASSERT_NE(health(), before);
    EXPECT_THAT(ShownTexts(*sheets[0]), testing::HasSubstr(health()));
    box.GetHero()->BulkLevelUp(Party(), 30, true, true, false);
    // The health must follow at once, while the upgrade and the ultimate attack get a moment to
    // appear.
    Run(0.3);
    EXPECT_THAT(ShownTexts(*sheets[0]), testing::HasSubstr("Neighborhood Watch")) << "an upgrade";
    EXPECT_THAT(ShownTexts(*sheets[0]), testing::HasSubstr("CLOSING TIME")) << "the ultimate attack";
}

TEST_F(BottomBarOnScreen, OffersMoreSwapsThanFitInAList)
{
    Resize(1280, 720);
    const auto panel = New<SwapClickDamageSkinPanel>();
    root->addChild(panel);
    std::vector<Ref<ClickSkinDef>> skins;
    // The list only grows from call to call, so the counts have to be asked for in rising order.
    const auto show = [&](std::size_t count) {
        while (skins.size() < count)
            skins.push_back(New<ClickSkinDef>());
        panel->UpdateSkins(*Party().Controller(), skins);
        return Vector2{panel->Background().Width(), panel->Background().Height()};
    };
    // Each column adds 224 and each row 94, with 12 around them: 12 + 224 = 236 and 12 + 94 = 106.
    EXPECT_EQ(show(1), Vector2(236, 106));
    EXPECT_EQ(show(5), Vector2(460, 294)) << "columns of three and two";
    // In threes, 200 skins would need 67 columns, about 15,000 wide, so the width has to stop
    // short of the 1280 of the window.
    EXPECT_LE(show(200).x, 1260);
    EXPECT_EQ(show(200).y, 294);
}

// It lies on a layer of its own, and would stay there when the party goes.
TEST_F(BottomBarOnScreen, ClosesTheListOfSwapsForEscapeAndWithItsParty)
{
    for (const std::int32_t skin : {1, 2})
        UserData::Instance().ClickSkinHandler().AddClickSkin(skin);
    const UIController& ui = *Party().Screen()->GetUIController();
    engine::Drawable* icon = nullptr;
    // A lambda cannot name itself, so it is handed to itself as an argument. If several icons
    // exist, the last one found is kept.
    const auto find = [&](const auto& self, engine::Drawable& node) -> void {
        if (dynamic_cast<SwapHeroIcon*>(&node))
            icon = &node;
        for (engine::Drawable* const child : node.GetAllChildren())
            self(self, *child);
    };
    find(find, Bar());
    ASSERT_TRUE(icon);
    icon->getChildAt(0)->Events().FireMouseUp();
    EXPECT_TRUE(ui.HasWindow());
    HotKeyManager keys;
    keys.Init(*Party().Controller());
    platform::InjectedInput::Press(platform::KeyCode::Escape);
    // The injected press counts as input only once a frame has begun.
    platform::Input::BeginFrame();
    EXPECT_TRUE(keys.CheckForCloseDialog());
    // Lets go of Escape, so that it plays no part when the list is opened again below.
    platform::Input::Reset();
    EXPECT_FALSE(ui.HasWindow());
    icon->getChildAt(0)->Events().FireMouseUp();
    EXPECT_TRUE(ui.HasWindow());
    Bar().Clear();
    EXPECT_FALSE(ui.HasWindow());
}

TEST_F(BottomBarOnScreen, SlidesAwayAndBack)
{
    Bar().SetMinimized(true);
    Run(1);
    // Y grows downwards, so a bar beyond the window's height is out of view.
    EXPECT_GT(Bar().Y(), 768);
    // In a taller window the old place would lie in view again, so the hidden bar has to move down
    // as well.
    Resize(1920, 1080);
    EXPECT_GT(Bar().Y(), 1080);
    Bar().SetMinimized(false);
    Run(0.2);
    EXPECT_GT(Bar().Y(), 1080 - Bar().BarHeight());
    // The window shrinks in the middle of the slide, and the bar must come to rest at the new
    // lower edge, not at the one it started for.
    Resize(1024, 768);
    Run(1);
    EXPECT_EQ(Bar().Y(), 768 - Bar().BarHeight());
}

// The button that empties the party comes up where "+" was.
TEST_F(BottomBarOnScreen, TakesNoSecondPressOnThePlusForAnother)
{
    auto& button = dynamic_cast<engine::DrawableButton&>(Bar().MinimizeButton());
    button.Clicked();
    Run(1);
    // Taken while the bar is down, because the place of the first press is what counts.
    const Vector2 plus = button.Background().ScreenBounds().Center();
    const auto hitsMenu = [&] {
        // Screen bounds count upwards and the hit test counts downwards, so the height is turned
        // over at 768.
        const engine::Drawable* hit = root->GetTopDrawableUnderCoord(std::int32_t(plus.x), std::int32_t(768 - plus.y));
        // The hit may be some part deep inside the menu, so its parents are followed upwards.
        while (hit && hit != &Bar().GetFormationSaveMenu())
            hit = hit->Parent();
        return hit != nullptr;
    };
    button.Clicked();
    const auto pass = [](std::int32_t passes) {
        while (passes-- > 0)
            engine::RunPass({0.05f, 0.05f, true}); // drawn, since nodes only move to their places then
    };
    // After 12 passes, 0.6 seconds, the menu must not yet take a press there; after 32 passes, 1.6
    // seconds, it must.
    pass(12);
    EXPECT_FALSE(hitsMenu());
    pass(20);
    EXPECT_TRUE(hitsMenu());
}

TEST_F(BottomBarOnScreen, StaysInReachWhileTheAreaChanges)
{
    const engine::Drawable& button = Panel().GetSeatBox(1)->LevelUpButton().Background();
    const auto isInReach = [&] {
        const Vector2 place = button.ScreenBounds().Center();
        // The topmost drawable has to be the button itself, so anything laid over it during the
        // change fails the test.
        return root->GetTopDrawableUnderCoord(std::int32_t(place.x), std::int32_t(768 - place.y)) == &button;
    };
    ASSERT_TRUE(isInReach());
    OstvarsGameController& battle = *Party().Controller();
    battle.SetActiveAreaByID(Campaign().CurrentAreaID() - 1, true);
    ASSERT_TRUE(battle.Transitioning());
    // The bound of 20 seconds ends the loop if the change gets stuck, and the last check then
    // reports it.
    for (double seconds = 0; battle.Transitioning() && seconds < 20; seconds += 0.05) {
        engine::RunPass({0.05f, 0.05f, true}); // drawn, since nodes only move to their places then
        EXPECT_TRUE(isInReach()) << "after " << seconds << " seconds";
    }
    EXPECT_FALSE(battle.Transitioning());
}

TEST_F(BottomBarOnScreen, SaysWhyItClearsNoFormationUnderAttack)
{
    CallMonster(Party(), {.Health = 1e9, .At = {0, 500}}); // behind the heroes
    Bar().GetFormationSaveMenu().ClearFormation();
    // The hero must keep his place, and the player must be told the reason.
    EXPECT_TRUE(GetHero(1001).Slot());
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Under attack!"));
}

// A key may open a dialog during a drag.
TEST_F(BottomBarOnScreen, BenchesNobodyThroughADialog)
{
    MakeDialogLayers(*root);
    FormationSlot& slot = *GetHero(1001).Slot();
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // The press goes straight to the slot, but the move and the release pass through the pointer,
    // where an open dialog can come in between.
    const auto dragHere = [&] {
        pointer.MousePos = {};
        slot.MouseDown();
        pointer.MousePos = Bar().ScreenBounds().Center();
        pointer.MouseMove(pointer.MousePos);
        pointer.MouseUp(pointer.MousePos);
    };
    engine::MessageBox& box = engine::DialogManager::Instance().ShowMessageBox("Sure?", "Yes");
    // The same drag is made twice, so the open dialog is the only thing that can explain the
    // different results.
    dragHere();
    EXPECT_TRUE(slot.HasHero());
    box.Hide(true);
    dragHere();
    EXPECT_FALSE(slot.HasHero());
}

TEST_F(BottomBarOnScreen, TakesDroppedHeroesWithoutScrolling)
{
    MakeDialogLayers(*root);
    Resize(1680, 1050); // the bar is higher here
    root->SetY(-1050); // its upper edge is that of the screen
    FormationSlot& slot = *GetHero(1001).Slot();
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    const Vector2 onBar = Panel().PanelMask().ScreenBounds().Position() + Vector2{300, 5};
    const auto press = [&](Vector2 at) {
        pointer.MousePos = at;
        pointer.MouseDown(at);
    };
    // Both drags end in the same flick to the left and a second to settle; the place of seat 3
    // shows how far the panel has scrolled.
    const auto release = [&] {
        pointer.MousePos = onBar;
        pointer.MouseMove(onBar);
        pointer.MouseUp(onBar);
        pointer.MouseFlick({-300, 0});
        Run(1);
        return Panel().GetSeatBox(3)->ScreenX();
    };
    const std::int32_t atFirst = Panel().GetSeatBox(3)->ScreenX();
    press(onBar);
    const std::int32_t scrolled = release();
    // Proves that the flick does scroll the panel when the press began on the bar.
    EXPECT_LT(scrolled, atFirst);
    // This press begins away from the bar and picks up a hero, so the same flick must leave the
    // panel where it is.
    press({});
    slot.MouseDown();
    EXPECT_EQ(release(), scrolled);
    EXPECT_FALSE(slot.HasHero());
}

TEST_F(BottomBarOnScreen, SellsNoLevelsOfHeroesInOtherParties)
{
    HeroBox& box = *Panel().GetSeatBox(1);
    Hero& hero = *box.GetHero();
    Campaign().SetGold(1e9);
    Campaign().DoGoldUpdates();
    // The hero leaves and comes back, so the button has to be enabled again as well as disabled.
    for (const bool elsewhere : {false, true, false}) {
        hero.ActiveGameInstanceId = Party().GameInstanceId() + (elsewhere ? 1 : 0);
        // Setting the id tells nobody; the box learns of the change through this event.
        UserData::Instance().EventDispatcher().FireHeroInstanceChanged(hero, nullptr, false);
        EXPECT_EQ(box.LevelUpButton().Enabled(), !elsewhere);
    }
    hero.ActiveGameInstanceId = Party().GameInstanceId() + 1;
    UserData::Instance().EventDispatcher().FireHeroInstanceChanged(hero, nullptr, false);
    GameSettings::Instance().MultiInstance = true;
    // Clicked is called directly, so the click arrives although the button is not enabled.
    box.LevelUpButton().Clicked();
    EXPECT_EQ(engine::DialogManager::Instance().ActiveDialogCount(), 1) << "asks whether to call the hero back";
}

// A second portrait above the first lights it.
TEST_F(BottomBarOnScreen, LightsALatePortraitOnlyForHeroesOfThisParty)
{
    HeroBox& box = *Panel().GetSeatBox(1);
    Hero& hero = *box.GetHero();
    // The hero has to stand in the formation, or his portrait would have no reason to be lit.
    ASSERT_NE(hero.SlotID(), -1);
    engine::Drawable& portrait = box.HeroPortrait().Contents();
    for (const bool elsewhere : {true, false}) {
        hero.ActiveGameInstanceId = Party().GameInstanceId() + (elsewhere ? 1 : 0);
        UserData::Instance().EventDispatcher().FireHeroInstanceChanged(hero, nullptr, false);
        portrait.LoadFromGraphicID(hero.Def().PortraitGraphic);
        // Reported by hand after the hero's event, so the portrait arrives late and the light has
        // to be decided at that moment.
        portrait.OnGraphicLoaded(portrait);
        // The light is the child right above the portrait. The cast gives null for any other kind
        // of child, which counts as unlit.
        auto* const above
            = dynamic_cast<engine::UniformScaledGraphic*>(box.getChildAt(box.getChildIndex(&box.HeroPortrait()) + 1));
        EXPECT_EQ(above && above->Contents().GraphicID() == portrait.GraphicID(), !elsewhere);
    }
}

TEST(LevelUpButton, OffersAsManyLevelsAsTheGoldPaysFor)
{
    const auto rules = New<GameRules>();
    // Gives the total for a number of levels: 100 for one, 210 for two, 949 for seven and 1144 for
    // eight, so 1000 gold pays for seven.
    const auto cost
        = [](std::int32_t levels) { return Quad(std::round(1000 * (std::pow(1.1, levels) - 1))); }; // 100, 110, 121 …
    struct Case {
        std::int32_t asked;
        double gold;
        std::int32_t offered;
    };
    // 209 and 211 lie on either side of the 210 that two levels cost. Asking for zero or fewer
    // levels offers none, whatever the gold.
    for (const Case& one : std::initializer_list<Case>{{25, 1000, 7}, {5, 1000, 5}, {1, 99, 0}, {1, 100, 1},
             {100, 1e9, 100}, {100, 209, 1}, {100, 211, 2}, {0, 1000, 0}, {-100, 1000, 0}})
        EXPECT_EQ(HeroBoxLevelUpButton::GetMaxAmountOfLevels(*rules, one.asked, one.gold, cost), one.offered)
            << one.asked << " for " << one.gold;
}
