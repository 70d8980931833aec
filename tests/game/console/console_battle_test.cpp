/*
 * Runs a watched battle as the console shows it, with two heroes, and works it through the gamepad
 * manager as a player would. Buttons and stick act on cards, formation slots, ultimates and menu
 * entries; the tests then read the party's state, the screen's mode or the texts that are drawn.
 * State often changes with the input, but lights, hints and prompts may follow only after a Run,
 * which moves the game on. Settings and managers are shared singletons, so the console setup has
 * to stand before the battle begins.
 */
#include "base/text.h"
#include "engine/app/screen_controller.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/attack_screen_controller.h"
#include "game/console/console_area_change.h"
#include "game/console/console_card_display.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_click_damage_box.h"
#include "game/console/console_hero_card.h"
#include "game/console/console_hero_panel.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/console_ultimate_display.h"
#include "game/console/console_ultimate_item.h"
#include "game/console/distraction_quicktime_handler.h"
#include "game/console/formation_selection_wheel_handler.h"
#include "game/console/menu/console_dps_message.h"
#include "game/console/menu/console_menu_display.h"
#include "game/console/menu/console_spell_damage_message.h"
#include "game/console/menu_wheel_handler.h"
#include "game/console/ultimates_wheel_handler.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/effects/core/effect.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/distraction.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;
using engine::GamepadAxis;
using engine::GamepadAxisMode;
using engine::GamepadButton;
using engine::GamepadButtonMode;
using engine::GamepadManager;

namespace
{

// Two heroes in the formation, a screen for gamepads, and nobody who pushes anything but the test.
class ConsoleBattle : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        engine::EngineSettings::Instance().IsConsole = true;
        // The pad is named before the manager is initialized, and TearDown empties the list again
        // for the tests that follow.
        platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        // Both layers are the test's own root, which is where the message tests look for texts and
        // for their order.
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        engine::DialogManager::Instance().SetOverLayer(*root);
        GamepadManager::Instance().Initialize();
        // Chosen to fit heroes of level 5: five more levels reach Oil at 10, and fifty after that
        // reach 60, where Door and Key ask for a choice. The patron is for the quest log.
        Define(R"({"patron_defines": [{"id": 1, "name": "Blot"}], "upgrade_defines": [
            {"id": 91, "hero_id": 1001, "default_enabled": 1, "required_level": 10, "name": "Oil"},
            {"id": 92, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Door"},
            {"id": 93, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Key"}]})");
        // Area 4 leaves three areas to go back to, while its own unfinished quest bars the way
        // forward.
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}, .area = 4, .watched = true});
        Party().Screen()->Resize(1920, 1080);
        // Enough that a purchase that fails isn't failing for want of gold.
        Campaign().SetGold(1e9);
        Run(0.5);
    }
    void TearDown() override { platform::Input::SetJoystickNames({}); }

    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
    // The cast isn't checked. It holds because SetUp turns IsConsole on before Begin makes the
    // screen.
    ConsoleOstvarsGameScreen& Screen() const { return static_cast<ConsoleOstvarsGameScreen&>(*Party().Screen()); }
    ConsoleCardPanel& Panel() const { return *Screen().GetUIController()->GetBottomBar().CardPanel(); }
    // Down and up without any time between them, so this can't count as a hold.
    void Press(GamepadButton button)
    {
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Down);
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Up);
    }
    // One impulse is one step. A positive y goes up, from the cards to the row above them.
    void Push(Vector2 stick)
    {
        GamepadManager::Instance().AxisEngaged(GamepadAxis::LeftStick, GamepadAxisMode::Impulse, stick);
    }
    // Repeats the stick every 0.05 seconds and then lets go. The 0.01 taken off the end keeps
    // rounding from adding a step: 1.2 seconds make 24 of them.
    void HoldRight(float x, float seconds)
    {
        for (float t = 0; t < seconds - 0.01f; t += 0.05f) {
            GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Sustain, {x, 0});
            Run(0.05, 0.05);
        }
        GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Release, {x, 0});
    }
};

}

TEST_F(ConsoleBattle, BuysLevelsForTheSelectedCard)
{
    Hero* const first = Panel().SelectedHero();
    ASSERT_TRUE(first);
    Press(GamepadButton::X);
    EXPECT_EQ(first->Level(), 6);
    Push({1, 0});
    Hero* const second = Panel().SelectedHero();
    ASSERT_TRUE(second && second != first);
    // The amount stays at ten for the other cards too: the second hero goes from 5 to 15, and the
    // player's own attack gains ten further down.
    Press(GamepadButton::RightBump); // ten at once
    Press(GamepadButton::X);
    EXPECT_EQ(second->Level(), 15);
    Push({1, 0});
    EXPECT_EQ(Panel().SelectedHero(), second) << "there is no other";
    // The first step leads back to the first hero, the second past him to the card that has no
    // hero.
    Push({-1, 0});
    Push({-1, 0});
    EXPECT_EQ(Panel().SelectedHero(), nullptr) << "the player's own attack";
    const std::int32_t before = Party().ClickLevel;
    Press(GamepadButton::X);
    EXPECT_EQ(Party().ClickLevel, before + 10);
}

TEST_F(ConsoleBattle, FillsTheLevelBarBeforeItBeginsAnew)
{
    Hero& hero = *Panel().SelectedHero();
    const engine::Drawable& bar = *Panel().CardDisplay().SelectedCard().ProgressBar();
    // The filled part is the second child, measured against the first, which gives the full width.
    const auto filled = [&] { return bar.getChildAt(1)->Width() / bar.getChildAt(0)->Width(); };
    Run(1);
    const float before = filled();
    // From level 5 to 10, where Oil is due. The bar has to run on to its end first, so after half
    // a second it is fuller than before, and only later does it show the small start of the next
    // stretch.
    hero.BulkLevelUp(Party(), 5, true, true, false);
    Run(0.5);
    EXPECT_GT(filled(), before) << "an upgrade was reached";
    Run(2);
    EXPECT_LT(filled(), before);
    // From 10 to 60, where the open choice of a specialization keeps the bar full instead of
    // starting it anew.
    hero.BulkLevelUp(Party(), 50, true, true, false);
    Run(3);
    EXPECT_NEAR(filled(), 1, 0.02f) << "a specialization is to be chosen";
}

TEST_F(ConsoleBattle, CarriesHeroes)
{
    Hero& hero = *Panel().SelectedHero();
    FormationSlot* const from = hero.Slot();
    Press(GamepadButton::A);
    ASSERT_EQ(Screen().CarriedHero(), &hero);
    // This event makes the cards refresh. The card of a carried hero must still offer the bench
    // afterwards.
    Campaign().EventDispatcher().FireAvailableHeroesChanged({});
    EXPECT_THAT(ShownTexts(Panel().CardDisplay().SelectedCard()), testing::HasSubstr("Bench")) << "when a seat opens";
    Press(GamepadButton::B);
    EXPECT_EQ(Screen().CarriedHero(), nullptr);
    EXPECT_EQ(hero.Slot(), from) << "cancelled";

    Press(GamepadButton::A);
    Push({-1, 0});
    // While the right trigger is held, A belongs to something else and must not put the hero down
    // at the place the stick has just reached. Once it is released, the same press does.
    GamepadManager::Instance().ButtonPressed(GamepadButton::RightTrigger, GamepadButtonMode::Down);
    Press(GamepadButton::A);
    EXPECT_EQ(Screen().CarriedHero(), &hero) << "the button was meant for a lamp moth";
    GamepadManager::Instance().ButtonPressed(GamepadButton::RightTrigger, GamepadButtonMode::Up);
    Press(GamepadButton::A);
    EXPECT_EQ(Screen().CarriedHero(), nullptr);
    EXPECT_NE(hero.Slot(), from);
    EXPECT_TRUE(hero.Slot());

    Press(GamepadButton::A);
    // With a hero in hand, Y sends him to the bench. From there he can be picked up and the move
    // cancelled like from a slot.
    Press(GamepadButton::Y);
    EXPECT_TRUE(hero.Benched());
    Press(GamepadButton::A);
    Press(GamepadButton::B);
    EXPECT_EQ(Screen().CarriedHero(), nullptr);
    // Picking up from the bench doesn't enter the formation yet: the screen stays in card mode
    // until the stick goes up to the places.
    Press(GamepadButton::A);
    EXPECT_EQ(Screen().Mode(), ScreenMode::Card) << "until the stick takes him along";
    EXPECT_THAT(ShownTexts(Panel()), testing::HasSubstr("Choose a Place"));
    Push({0, 1});
    Press(GamepadButton::A);
    EXPECT_FALSE(hero.Benched()) << "from the bench to a free place";
    EXPECT_EQ(Panel().SelectedHero(), &hero);
}

TEST_F(ConsoleBattle, LightsTheHeroOfTheCardWhereverHeStands)
{
    const auto isLit = [](const FormationSlot& slot) { return !slot.SelectUnder().GetAllChildren().empty(); };
    FormationSlot& before = *Panel().SelectedHero()->Slot();
    FormationSlot& after = *GetHero(1002).Slot();
    ASSERT_TRUE(isLit(before));
    // Swaps the two heroes without any input from the player, so the light has to find the slot of
    // the selected hero by itself. A Run is needed before it does.
    after.SwapIn(before); // as when a formation is loaded
    Run(0.1);
    EXPECT_TRUE(isLit(after));
    EXPECT_FALSE(isLit(before)) << "another hero stands there";
}

TEST_F(ConsoleBattle, SelectsSlotsWhereAnAreaHasMovedThem)
{
    FormationSlot& slot = *Panel().SelectedHero()->Slot();
    // The element that the stick selects has to be centred on the slot's new height, 900, and not
    // on where the slot was at first.
    slot.SetBasePosition({300, 900});
    Press(GamepadButton::A);
    const auto& place = dynamic_cast<engine::Drawable&>(*GamepadManager::Instance().SelectedElement());
    EXPECT_EQ(place.Y() + place.Height() / 2, 900);

    // The slot moves from 900 to 700 with its hero in hand. After the change of area both the
    // place for the stick and the hand itself must have followed.
    const float handY = slot.DragClip().Y();
    slot.SetBasePosition({300, 700});
    Party().Controller()->SetActiveAreaByID(3, true);
    Run(10);
    ASSERT_TRUE(Screen().CarriedHero());
    EXPECT_EQ(place.Y() + place.Height() / 2, 700) << "while a hero is carried";
    EXPECT_LT(slot.DragClip().Y(), handY);
}

TEST_F(ConsoleBattle, HearsTriggersThatAreReleasedBetweenTwoAreas)
{
    // Keeps the party from going on by itself, so the one change of area is that to 3.
    UserOptions::Instance().SetAutoProgress(Party(), false, false);
    Press(GamepadButton::A);
    for (const GamepadButton trigger : {GamepadButton::LeftTrigger, GamepadButton::RightTrigger})
        GamepadManager::Instance().ButtonPressed(trigger, GamepadButtonMode::Down);
    Party().Controller()->SetActiveAreaByID(3, true);
    Run(0.5);
    // Makes sure that the triggers are released during the change. If that were missed, the right
    // one would still count as held, and B would not put the hero back at the end.
    ASSERT_TRUE(Party().Controller()->Transitioning());
    for (const GamepadButton trigger : {GamepadButton::LeftTrigger, GamepadButton::RightTrigger})
        GamepadManager::Instance().ButtonPressed(trigger, GamepadButtonMode::Up);
    Run(10);
    ASSERT_TRUE(Screen().CarriedHero());
    EXPECT_FALSE(Screen().DetailsShown());
    Press(GamepadButton::B);
    EXPECT_FALSE(Screen().CarriedHero()) << "it isn't taken for a lamp moth's";
}

TEST_F(ConsoleBattle, GreysPickUpWhileTheHeroMustStay)
{
    // Goes depth first and is handed itself to recurse, since a lambda can't name itself. The
    // button is found by its first label, "Pick Up", and then kept, because the same button
    // changes its words later on.
    const auto hintIn = [](const engine::Drawable& node, const auto& self) -> const engine::ConsoleButton* {
        if (const auto* const hint = dynamic_cast<const engine::ConsoleButton*>(&node))
            return ShownTexts(*hint).find("Pick Up") == std::string::npos ? nullptr : hint;
        for (const engine::Drawable* const child : node.GetAllChildren())
            if (const engine::ConsoleButton* const found = self(*child, self))
                return found;
        return nullptr;
    };
    const engine::ConsoleButton* const hint = hintIn(Panel(), hintIn);
    ASSERT_TRUE(hint);
    FormationSlot& slot = *Panel().SelectedHero()->Slot();
    // The last round checks that unlocking brings the hint back. B puts the hero down again where
    // he was lifted, so each round begins with an empty hand.
    for (const bool mustStay : {false, true, false}) {
        slot.SetLocked(mustStay);
        Run(0.1);
        EXPECT_EQ(hint->Enabled(), !mustStay);
        Press(GamepadButton::A);
        EXPECT_EQ(Screen().CarriedHero() == nullptr, mustStay);
        Press(GamepadButton::B);
    }
    Press(GamepadButton::A);
    Push({-1, 0});
    // Valid because the step left has brought the carried hero over another slot; otherwise the
    // pointer would be null.
    FormationSlot& other = *slot.DraggingOverSlot();
    for (const bool isLocked : {false, true}) {
        other.SetLocked(isLocked);
        Run(0.1);
        EXPECT_EQ(hint->Enabled(), !isLocked) << "to drop him there";
        EXPECT_EQ(slot.DraggingOverSlot(), isLocked ? nullptr : &other) << "arrows show whom he would help";
    }
    // The place is locked by now, so the hero stays in hand.
    Press(GamepadButton::A);
    EXPECT_TRUE(Screen().CarriedHero());
    // Locked while its hero is away. Refusing him here would leave him in hand without a place to
    // go back to.
    slot.SetLocked(true);
    Push({1, 0});
    Press(GamepadButton::A);
    EXPECT_FALSE(Screen().CarriedHero()) << "his own place takes him back in any case";
    // An attacker holds the slot now, and the hint gives that as the reason. The holder is taken
    // off again to keep their number even.
    slot.AddHolder();
    Run(0.1);
    EXPECT_THAT(ShownTexts(*hint), testing::HasSubstr("Attacked"));
    slot.RemoveHolder();
}

TEST_F(ConsoleBattle, LeavesHeroesToTheirOtherPartyUntilTheyAreRecalled)
{
    Hero& hero = *Panel().SelectedHero();
    // An id other than this party's marks the hero as busy elsewhere.
    hero.ActiveGameInstanceId = Party().GameInstanceId() + 1;
    // He is attacked as well, to show which reason goes first on the card: the recall does, not
    // the attack.
    hero.Slot()->AddHolder();
    Press(GamepadButton::RightBump); // the price is shown anew
    Run(0.1);
    EXPECT_THAT(ShownTexts(Panel().CardDisplay().SelectedCard()),
        testing::AllOf(testing::HasSubstr("Recall from Another Party"), testing::Not(testing::HasSubstr("Attacked"))));
    hero.Slot()->RemoveHolder();
    const Quad gold = Campaign().Gold();
    Press(GamepadButton::X);
    EXPECT_EQ(Campaign().Gold(), gold) << "his levels are the other party's";
    Press(GamepadButton::A);
    EXPECT_EQ(Screen().CarriedHero(), nullptr) << "he could be put down nowhere";
}

TEST_F(ConsoleBattle, SellsNoLevelsToAHeroWhoIsAtTheTrials)
{
    const Hero& hero = *Panel().SelectedHero();
    // Puts the hero among the players of the active campaign 5. That, and not a lack of gold, has
    // to stop the purchase, and the card must say so.
    UserData::Instance().TrialsHandler().ReadData(*Json::Parse(base::Concat(R"({"trials_data": {"active_campaign_id": 5,
            "campaigns": [{"campaign_id": 5, "players": [{"name": "Anna", "hero_id": )",
        hero.Def().ID, "}]}]}}")));
    ASSERT_TRUE(UserData::Instance().TrialsHandler().IsAssaultHero(hero));
    Press(GamepadButton::X);
    EXPECT_EQ(hero.Level(), 5);
    EXPECT_THAT(ShownTexts(Panel().CardDisplay().SelectedCard()), testing::HasSubstr("At the Trials"));
}

TEST_F(ConsoleBattle, PutsCarriedHeroesBackBeforeTheFormationChanges)
{
    Press(GamepadButton::A);
    ASSERT_TRUE(Screen().CarriedHero());
    // Long enough to start a change of area, which puts the hero back although no button was
    // pressed. The Run after it lets the change end before he is picked up again.
    HoldRight(-1, 1.2f);
    EXPECT_FALSE(Screen().CarriedHero()) << "to another area";
    Run(8);
    Press(GamepadButton::A);
    ASSERT_TRUE(Screen().CarriedHero());
    // A new start of the game has to empty the hand too, and must leave picking up in working
    // order.
    Party().Events().FireGameStarted();
    EXPECT_FALSE(Screen().CarriedHero());
    Press(GamepadButton::A);
    EXPECT_TRUE(Screen().CarriedHero());
    Press(GamepadButton::B);
}

TEST_F(ConsoleBattle, PutsCarriedHeroesBackWhenTheyAreAttackedOrDie)
{
    Press(GamepadButton::A);
    ASSERT_TRUE(Screen().CarriedHero());
    // Taken while the hero is carried, since CarriedHero gives null as soon as he is put back.
    FormationSlot& slot = *Screen().CarriedHero()->Slot();
    slot.AddHolder();
    Run(0.1);
    EXPECT_FALSE(Screen().CarriedHero()) << "his picture is gone";
    EXPECT_EQ(Screen().Mode(), ScreenMode::Card);
    slot.RemoveHolder();

    Press(GamepadButton::A);
    ASSERT_TRUE(Screen().CarriedHero());
    // Dying ends the carrying as well, but the hero keeps his slot.
    slot.KillHero(false);
    Run(0.1);
    EXPECT_FALSE(Screen().CarriedHero());
    EXPECT_TRUE(slot.HasHero());
}

TEST_F(ConsoleBattle, LeadsToOtherAreas)
{
    HoldRight(1, 1.2f);
    EXPECT_EQ(Campaign().CurrentAreaID(), 4) << "its quest isn't done";
    HoldRight(-1, 0.5f);
    EXPECT_EQ(Screen().AreaChange().Direction(), AreaStep::None);
    EXPECT_EQ(Campaign().CurrentAreaID(), 4) << "not held long enough";
    // Held without a release while time passes: the first area back has come by 1.05 seconds and
    // the second by 1.6, so the steps get shorter. Letting go then leads from 4 to 2.
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Sustain, {-1, 0});
    Run(1.05, 0.05);
    EXPECT_EQ(Screen().AreaChange().AreasBack(), 1);
    Run(0.55, 0.05);
    EXPECT_EQ(Screen().AreaChange().AreasBack(), 2) << "faster and faster";
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Release, {-1, 0});
    Run(8);
    EXPECT_EQ(Campaign().CurrentAreaID(), 2);
    // One area is left before 2, so the count has to stop at 1 however long the stick is held.
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Sustain, {-1, 0});
    Run(3, 0.05);
    EXPECT_EQ(Screen().AreaChange().AreasBack(), 1) << "there are no more";
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Release, {-1, 0});
}

// As the banner of a new area does.
struct OtherOwner : base::Object, engine::IGamepadElementOwner {
    base::Object& AsObject() override { return *this; }
};

// With auto progress on, nothing else would lead the party out of an area that is done.
TEST_F(ConsoleBattle, GoesOnThoughTheStickMovesOrAMenuOpens)
{
    const auto other = New<OtherOwner>();
    // 0 stands for an owner that takes the gamepad and gives it back; the other two are short
    // moves of the stick to either side, too brief to change the area by themselves.
    for (const float stick : {0.f, 0.5f, -0.5f}) {
        UserOptions::Instance().SetAutoProgress(Party(), false, false);
        Party().Controller()->SetActiveAreaByID(2, true); // done long ago
        Run(15);
        ASSERT_EQ(Campaign().CurrentAreaID(), 2);
        // Turns auto progress back on. The party should then go from 2 by way of 3 to 4, where the
        // quest holds it, and what follows must not cancel that.
        Press(GamepadButton::R3);
        if (stick != 0)
            HoldRight(stick, 0.1f);
        else {
            GamepadManager::Instance().PushOwner(*other);
            GamepadManager::Instance().RemoveOwner(*other);
        }
        Run(15);
        EXPECT_EQ(Campaign().CurrentAreaID(), 4) << "with the stick at " << stick;
    }
}

TEST_F(ConsoleBattle, GreysItsPromptsWhileAnotherHasTheGamepad)
{
    const auto lit = [&] {
        // Time passes before the count, because the prompts don't change at the moment the owner
        // does.
        Run(0.1, 0.05); // the cards hear of it a pass later
        std::int32_t count = 0;
        // Leaves out an invisible node with all that is below it, so prompts of hidden cards don't
        // count, and adds one for an enabled prompt.
        const auto look = [&count](const engine::Drawable& node, const auto& self) -> void {
            if (!node.Visible())
                return;
            if (const auto* const prompt = dynamic_cast<const engine::ConsoleButton*>(&node))
                count += prompt->Enabled();
            for (const engine::Drawable* const child : node.GetAllChildren())
                self(*child, self);
        };
        look(Panel().CardDisplay(), look);
        return count;
    };
    EXPECT_EQ(lit(), 3) << "X, Y and A of the hero's card";
    const auto other = New<OtherOwner>();
    // The new owner takes the gamepad from the battle, so its prompts must all go grey. Removing
    // it has to bring back the same three.
    GamepadManager::Instance().PushOwner(*other);
    EXPECT_EQ(lit(), 0);
    GamepadManager::Instance().RemoveOwner(*other);
    EXPECT_EQ(lit(), 3);
    Push({-1, 0});
    Push({-1, 0});
    EXPECT_GT(lit(), 0) << "the player's own attack";
    GamepadManager::Instance().PushOwner(*other);
    EXPECT_EQ(lit(), 0);
    GamepadManager::Instance().RemoveOwner(*other);
}

TEST_F(ConsoleBattle, HidesTheDetailsThoughTheOtherTriggerIsHeld)
{
    GamepadManager& gamepads = GamepadManager::Instance();
    gamepads.ButtonPressed(GamepadButton::LeftTrigger, GamepadButtonMode::Down);
    EXPECT_TRUE(Screen().DetailsShown());
    gamepads.ButtonPressed(GamepadButton::RightTrigger, GamepadButtonMode::Down);
    // The left trigger showed the details, and its release has to hide them, even with the right
    // one still down.
    gamepads.ButtonPressed(GamepadButton::LeftTrigger, GamepadButtonMode::Up);
    EXPECT_FALSE(Screen().DetailsShown());
    gamepads.ButtonPressed(GamepadButton::RightTrigger, GamepadButtonMode::Up);
}

TEST_F(ConsoleBattle, SelectsTheUltimateThatTookTheSelectedPlace)
{
    GameSettings::Instance().NewDPS = true; // the party's ultimate damage comes last
    for (const std::int32_t id : {1001, 1002})
        GetHero(id).SetNewUltimateAttack(3002, false);
    ConsoleUltimateDisplay& ultimates = Panel().TopPanel().UltimateDisplay();
    ultimates.Init();
    // One tile for each of the two heroes and one for the party, which is the last.
    ASSERT_EQ(ultimates.Tiles().size(), 3u);
    ultimates.Enter(1);
    // Emptying the slot takes the tile of hero 1001 out of a row that is in use. The selection
    // must end on hero 1002, not on the party's tile, and the lookup by hero must agree with the
    // row.
    GetHero(1001).Slot()->Init(nullptr);
    EXPECT_EQ(ultimates.SelectedTile(), ultimates.GetHeroUltimate(1002));
    const UIController& ui = *Screen().GetUIController();
    EXPECT_EQ(ui.FindUltimate(GetHero(1002)), &ultimates.GetHeroUltimate(1002)->AttackIcon());
    EXPECT_FALSE(ui.FindUltimate(GetHero(1001)));
}

TEST_F(ConsoleBattle, TellsTheDamageOfAnUltimateAsItChanges)
{
    Hero& hero = GetHero(1001);
    hero.SetNewUltimateAttack(3002, false);
    ConsoleUltimateDisplay& ultimates = Panel().TopPanel().UltimateDisplay();
    ultimates.Init();
    // Up enters the menu entries, and one step to the left leads from there to the ultimates.
    Push({0, 1});
    Push({-1, 0});
    Run(0.5); // until the row has grown
    // Cuts out what stands between the last "[" before " Damage]" and that word, so "[12 Damage]"
    // gives "[12". The bracket is kept, as the text is only compared with itself.
    const auto damage = [&] {
        const std::string texts = ShownTexts(ultimates);
        const std::size_t end = texts.find(" Damage]");
        return end == std::string::npos ? "" : texts.substr(0, end).substr(texts.rfind('[', end));
    };
    const std::string before = damage();
    ASSERT_NE(before, "");
    const Ref<Effect> effect = Apply(hero, *EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,900"));
    // The number isn't redrawn at once, hence more than a second of play after the effect.
    Run(1.5);
    EXPECT_NE(damage(), before);
}

TEST_F(ConsoleBattle, TellsWhyAnUltimateDoesNotStart)
{
    Hero& hero = GetHero(1001);
    hero.SetNewUltimateAttack(3002, false);
    const AttackDef& attack = *hero.UltimateAttack();
    ConsoleUltimateDisplay& ultimates = Panel().TopPanel().UltimateDisplay();
    ultimates.Init();
    Push({0, 1});
    Push({-1, 0});
    const auto waits = [&] { return ShownTexts(ultimates).find("Waits for enemies") != std::string::npos; };
    // With no enemies about and the cooldown at zero, the attack is ready but has nothing to hit,
    // so pressing A queues it.
    Party().Controller()->GetArea().KillAllMonsters();
    hero.UltimateAttack()->SetCooldownTimer(0);
    Press(GamepadButton::A);
    // Gives him up to 5 seconds to end his last attack and the message to appear, then up to 20
    // for new enemies on which the queued attack can be used.
    for (int i = 0; i < 50 && !waits(); ++i) // until his last attack has ended
        Run(0.1);
    EXPECT_TRUE(waits());
    for (int i = 0; i < 200 && attack.Queued; ++i)
        Run(0.1);
    // A running cooldown shows that the attack was really made. Queued alone would also turn false
    // if it had just been dropped.
    EXPECT_GT(attack.CooldownTimer(), 0) << "it has struck the next enemies";
    Run(0.1);
    EXPECT_FALSE(waits());

    hero.UltimateAttack()->SetCooldownTimer(0);
    // The attack is ready again, but during a change of area the press must not queue it.
    Party().Controller()->SetActiveAreaByID(2, true);
    ASSERT_TRUE(Party().Controller()->Transitioning());
    Press(GamepadButton::A);
    EXPECT_FALSE(attack.Queued) << "the next area would forget it";
}

TEST_F(ConsoleBattle, GoesRoundTheMenu)
{
    Push({0, 1});
    ConsoleMenuDisplay& menu = Panel().TopPanel().MenuDisplay();
    ASSERT_TRUE(menu.GetMenuItem(ConsoleMenuType::Inventory));
    EXPECT_EQ(menu.SelectedTile(), menu.GetMenuItem(ConsoleMenuType::Inventory));
    // As many steps as there are entries, so the selection passes over the end of the row on its
    // way.
    for (std::size_t i = 0; i < menu.Tiles().size(); ++i)
        Push({1, 0});
    menu.RemoveItem(menu.GetMenuItem(ConsoleMenuType::Shop));
    EXPECT_FALSE(menu.GetMenuItem(ConsoleMenuType::Shop));
    Push({0, -1});
    // Buying a level, from 5 to 6, shows that X reaches the cards again after an entry was removed
    // above them.
    Press(GamepadButton::X);
    EXPECT_EQ(Panel().SelectedHero()->Level(), 6) << "the cards are in use again";
}

TEST_F(ConsoleBattle, UpLeadsToWhatATutorialPointsAt)
{
    ConsoleCardTopPanel& row = Panel().TopPanel();
    ConsoleMenuItem* const shop = row.MenuDisplay().GetMenuItem(ConsoleMenuType::Shop);
    // Up leads to the target when the row is entered, and again from within the row after the
    // player has strayed from it.
    row.SetTarget(shop);
    Push({0, 1});
    EXPECT_EQ(row.MenuDisplay().SelectedTile(), shop);
    Push({1, 0});
    EXPECT_NE(row.MenuDisplay().SelectedTile(), shop);
    Push({0, 1});
    EXPECT_EQ(row.MenuDisplay().SelectedTile(), shop);

    // Also once after its text was closed.
    const auto upSelectsShop = [&] {
        // Strays from the entry, leaves the row for the cards and comes up again, to see whether
        // up still has a target.
        Push({1, 0});
        Push({0, -1});
        Push({0, 1});
        return row.MenuDisplay().SelectedTile() == shop;
    };
    row.SetTarget(nullptr);
    EXPECT_FALSE(upSelectsShop()) << "he was there";
    // Set and cleared before the player has gone there. The target has to be remembered for one
    // visit and forgotten after it, unlike the one above, which had been visited already.
    row.SetTarget(shop);
    row.SetTarget(nullptr);
    EXPECT_TRUE(upSelectsShop());
    EXPECT_FALSE(upSelectsShop());
}

TEST_F(ConsoleBattle, GlidesAlongARowThatIsTooLong)
{
    ConsoleCardTopPanel& row = Panel().TopPanel();
    // Too narrow for the entries, so the row has to move to show the selected one.
    row.Layout(300);
    Push({0, 1});
    Run(0.5);
    const float start = row.MenuDisplay().X();
    Push({-1, 0}); // goes round to the last entry
    // Measured halfway and again at the end, with a demand for more than 10 in both parts: a jump
    // in one go would fail the second check.
    Run(0.1, 0.05);
    const float between = row.MenuDisplay().X();
    Run(0.5);
    EXPECT_LT(between, start - 10);
    EXPECT_LT(row.MenuDisplay().X(), between - 10);
}

TEST_F(ConsoleBattle, HasAnEntryForFamiliarsOnceThereIsOne)
{
    const ConsoleMenuDisplay& menu = Panel().TopPanel().MenuDisplay();
    EXPECT_FALSE(menu.GetMenuItem(ConsoleMenuType::Familiars));
    // Fired while the player is still at the cards, so the entry must not wait until the row is
    // entered.
    UserData::Instance().EventDispatcher().FireFamiliarUnlocked(*New<FamiliarDef>());
    EXPECT_TRUE(menu.GetMenuItem(ConsoleMenuType::Familiars)) << "before the player enters the row";
}

TEST_F(ConsoleBattle, TakesItsMessagesAlongWhenAnotherScreenComes)
{
    Panel().TopPanel().MenuDisplay().GetMenuItem(ConsoleMenuType::Shop)->ShowNotification("Fresh bread", 10);
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Fresh bread"));
    // Messages are drawn in a layer outside the screen and wouldn't disappear along with it, so
    // they have to be taken away when it is hidden.
    Screen().GetScreenController().OnScreenHidden(&Screen());
    EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr("Fresh bread")));
}

TEST_F(ConsoleBattle, ShowsTheMessagesOfNeighboursAboveEachOther)
{
    ConsoleMenuDisplay& menu = Panel().TopPanel().MenuDisplay();
    ConsoleMenuItem& bag = *menu.GetMenuItem(ConsoleMenuType::Inventory);
    ConsoleMenuItem& shop = *menu.GetMenuItem(ConsoleMenuType::Shop);
    // Brings the entries into view, as their messages are placed by where the entries stand on the
    // screen.
    Panel().SetY(Panel().Y() - 1000); // onto the screen
    bag.ShowNotification("There is something new in the bag, and it moves", 0);
    shop.ShowNotification("Fresh bread until the bell rings", 0);
    EXPECT_FALSE(bag.NotificationPlace().Overlaps(shop.NotificationPlace()));
    // Reserves the place where the bag's message is now, so that message has to make way, and the
    // shop's must not end up there either.
    const Rect hints = bag.NotificationPlace();
    menu.KeepFree(hints);
    for (const ConsoleMenuItem* const item : {&bag, &shop})
        EXPECT_FALSE(item->NotificationPlace().Overlaps(hints));
}

TEST_F(ConsoleBattle, HidesMessagesBehindTheSummaryOfAHero)
{
    Panel().TopPanel().MenuDisplay().GetMenuItem(ConsoleMenuType::Shop)->ShowNotification("Fresh bread", 0);
    UIController& ui = *Screen().GetUIController();
    ui.ShowHeroSummaryPopUp(*Panel().SelectedHero());
    // An update of no length is enough to hide the message. It is hidden and not dropped, as it
    // has to come back when the summary closes.
    Screen().Update(0);
    EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr("Fresh bread")));
    ui.HideHeroSummaryPopUp();
    Screen().Update(0);
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Fresh bread"));
}

TEST_F(ConsoleBattle, KeepsMessagesBehindTheAmountOfLevels)
{
    Press(GamepadButton::RightBump);
    // The amount is drawn last and so on top. A message that comes later must go below it instead
    // of to the end of the list.
    engine::Drawable* const amount = root->GetAllChildren().back();
    Panel().TopPanel().MenuDisplay().GetMenuItem(ConsoleMenuType::Shop)->ShowNotification("Fresh bread", 0);
    EXPECT_EQ(root->GetAllChildren().back(), amount);
}

TEST_F(ConsoleBattle, KeepsMessagesAtTheirEntriesWhenTheWindowChanges)
{
    ConsoleMenuItem& shop = *Panel().TopPanel().MenuDisplay().GetMenuItem(ConsoleMenuType::Shop);
    shop.ShowNotification("Fresh bread", 0);
    // The settings get the new size before the screen is told to resize. The message must then be
    // placed anew by its entry.
    engine::EngineSettings::Instance().ScreenWidth = 1920;
    engine::EngineSettings::Instance().ScreenHeight = 1280;
    root->SetY(-1280); // its upper edge is that of the screen
    Party().Screen()->Resize(1920, 1280);
    // The gap from the lower edge of the message to the upper edge of its entry: neither
    // overlapping nor 20 or more apart.
    const float above = shop.ScreenBounds().y - shop.NotificationPlace().Bottom();
    EXPECT_TRUE(above >= 0 && above < 20) << above;
}

TEST_F(ConsoleBattle, TakesTheTabOfItsQuestLogAway)
{
    GameSettings::Instance().ChallengeTrackingEnabled = true;
    UserData::Instance().PatronHandler().ReadData(*Json::Parse(R"({"patrons": [{"patron_id": 1, "unlocked": 1}]})"));
    UIController& ui = *Screen().GetUIController();
    // Shows the log, takes it away and shows it again. The tab and its button must leave their
    // parent and return with it, instead of staying behind or being there from the start.
    for (const std::int32_t resets : {1, 0, 1}) {
        UserData::Instance().StatHandler().Resets = resets;
        ui.Init(Campaign());
        EXPECT_EQ(ui.QuestLogVisible(), resets == 1);
        EXPECT_EQ(ui.QuestLogTab()->HasParent(), resets == 1);
        EXPECT_EQ(ui.QuestLogConsoleToggleButton()->HasParent(), resets == 1);
    }
}

TEST_F(ConsoleBattle, HidesDamageUntilItIsAskedFor)
{
    Party().SetHeadlessGameMode(false); // as while the player was away
    // Made while the battle runs headless and brought back by itself, so its overlay has to find
    // the right alpha without having been shown before: 0 until the damage is asked for, then a
    // fade to 1.
    const auto slot = New<FormationSlot>(Party().Controller()->GetFormation(), false);
    slot->ClearHeadlessGameMode();
    EXPECT_EQ(slot->HeroUIOverlay().OverLayer().Alpha(), 0);
    slot->ShowDPS(true);
    Run(1);
    EXPECT_EQ(slot->HeroUIOverlay().OverLayer().Alpha(), 1);
}

TEST_F(ConsoleBattle, ReadsSharesOfDamageAnewAfterACatchUp)
{
    ActiveHeroUIOverlay& overlay = GetHero(1001).Slot()->HeroUIOverlay();
    const std::string before = ShownTexts(overlay.OverLayer());
    Party().SetHeadlessGameMode(false);
    // Changes the shares of both heroes while the overlay isn't kept up to date.
    GetHero(1002).SetLevel(GetHero(1002).Level() + 50);
    Run(1);
    Party().ClearHeadlessGameMode(true);
    const std::string shown = ShownTexts(overlay.OverLayer());
    EXPECT_NE(shown, before);
    // Asks for a fresh reading after the comparison text was taken. If that changes nothing, the
    // end of the catch-up had already brought the right numbers.
    overlay.UpdateDPS();
    EXPECT_EQ(shown, ShownTexts(overlay.OverLayer()));
}

TEST_F(ConsoleBattle, ShowsTheChosenKindOfDamageOnSlotsThatAreMadeLater)
{
    GameSettings::Instance().NewDPS = true;
    Formation& formation = Party().Controller()->GetFormation();
    // Switched before the slot is made, so the new overlay has to ask the formation for the kind
    // of damage instead of waiting for the next switch.
    formation.ToggleDPSMode();
    const auto slot = New<FormationSlot>(formation, true);
    slot->HeroUIOverlay().Init(&GetHero(1001), 0);
    std::string texts;
    for (const engine::Drawable* const child : slot->HeroUIOverlay().OverLayer().GetAllChildren())
        texts += ShownTexts(*child);
    EXPECT_NE(texts.find("DPS"), std::string::npos) << texts;
}

TEST_F(ConsoleBattle, TellsHowMuchOfTheStaticDamageIsAHeros)
{
    GameSettings::Instance().NewDPS = GameSettings::Instance().BetterOfflineGold = true;
    Hero& hero = GetHero(1001);
    // With the other hero gone, the one who is left makes the whole damage, so his share must read
    // 100.0%.
    GetHero(1002).Slot()->Init(nullptr);
    // Twice, because a share worked out from his new damage and an older total would be off after
    // he has gained levels.
    for (int i = 0; i < 2; ++i) {
        hero.BulkLevelUp(Party(), 10, true, true, false);
        Run(0.5);
        const std::string texts = ShownTexts(hero.Slot()->HeroUIOverlay().OverLayer());
        EXPECT_NE(texts.find("[100.0%]"), std::string::npos) << texts;
    }
}

TEST_F(ConsoleBattle, SelectsMonsters)
{
    const auto attacks = New<AttackScreenController>(*Party().Controller());
    attacks->Init();
    // Waits up to 20 seconds for the first monster to be there to select.
    for (int i = 0; i < 100 && attacks->ActiveElements().empty(); ++i)
        Run(0.2);
    ASSERT_FALSE(attacks->ActiveElements().empty());
    engine::IGamepadElement& monster = *attacks->ActiveElements().front();
    EXPECT_TRUE(monster.OnGamepadSelectionChanged(true));
    // Down on A is taken; the hold and other buttons are turned down.
    EXPECT_TRUE(monster.OnGamepadButton(GamepadButton::A, GamepadButtonMode::Down));
    EXPECT_FALSE(monster.OnGamepadButton(GamepadButton::A, GamepadButtonMode::Hold)) << "four times a second";
    EXPECT_FALSE(monster.OnGamepadButton(GamepadButton::B, GamepadButtonMode::Down));
    // The monster may be gone after this, so the reference to it isn't used again. Clear has to
    // leave nothing to select.
    Run(20);
    attacks->Clear();
    EXPECT_TRUE(attacks->ActiveElements().empty());
}

TEST_F(ConsoleBattle, ShowsNoButtonsOnWhatAFamiliarHasCaught)
{
    const auto buttons = New<DistractionQuicktimeHandler>();
    const auto bird = New<Distraction>();
    buttons->GenerateQuicktime(*bird);
    EXPECT_EQ(bird->Graphic().NumChildren(), 1);
    // Counts as catching it. The buttons must be off the graphic at once, without waiting for an
    // update.
    bird->OnMouseClick();
    EXPECT_EQ(bird->Graphic().NumChildren(), 0);
}

TEST_F(ConsoleBattle, HidesButtonsThatSomethingElseTakes)
{
    struct Banner : base::Object, engine::IGamepadElementOwner {
        base::Object& AsObject() override { return *this; }
    };
    const auto banner = New<Banner>();
    const auto bird = New<Distraction>();
    Party().Events().FireDistractionSpawned(*bird);
    // Lets a moment pass before looking, as the buttons follow the owner of the gamepad with the
    // next update. They stay the graphic's first child even while hidden.
    const auto showsButtons = [&] {
        Run(0.1);
        return bird->Graphic().getChildAt(0)->Visible();
    };
    EXPECT_TRUE(showsButtons());
    GamepadManager::Instance().PushOwner(*banner);
    EXPECT_FALSE(showsButtons());
    GamepadManager::Instance().RemoveOwner(*banner);
    EXPECT_TRUE(showsButtons());
    // Ends what the spawn event began, before the bird goes out of scope.
    Party().Events().FireDistractionRemoved(*bird);
}

TEST_F(ConsoleBattle, ChoosesFromWheels)
{
    OstvarsGameController& controller = *Party().Controller();
    EXPECT_GE(New<MenuWheelHandler>(controller)->GetWheelDetails().size(), 11u);
    // One for each of the two heroes who stand in the formation.
    EXPECT_EQ(New<UltimatesWheelHandler>(controller)->GetWheelDetails().size(), 2u);

    const auto heroes = New<FormationSelectionWheelHandler>(controller);
    EXPECT_TRUE(heroes->GetWheelDetails().empty()) << "for no place";
    Hero& hero = *Panel().SelectedHero();
    FormationSlot& place = *hero.Slot();
    heroes->SetSlot(&place);
    // Asks for the wedges anew each time, since the last choice may have changed them, and runs
    // the action of the one with that id. An id without a wedge does nothing, which the checks
    // that follow would notice.
    const auto choose = [&](std::int32_t id) {
        for (const engine::GamepadSelectorWheelDetails& wedge : heroes->GetWheelDetails())
            if (wedge.ID == id)
                wedge.OnActivate(id, GamepadButton::A);
    };
    // Choosing the hero who stands there sends him to the bench, and choosing him again brings him
    // back to the same place.
    choose(hero.Def().ID);
    EXPECT_TRUE(hero.Benched());
    choose(hero.Def().ID);
    EXPECT_EQ(hero.Slot(), &place);
    const std::int32_t other = hero.Def().ID == 1001 ? 1002 : 1001;
    // This hero comes from another slot and not from the bench, so the two are swapped and neither
    // is benched.
    choose(other);
    EXPECT_EQ(place.GetHero()->Def().ID, other);
    EXPECT_FALSE(hero.Benched()) << "they change places";
}

TEST_F(ConsoleBattle, TellsByHowMuchDamageChanged)
{
    const auto spell = New<ConsoleSpellDamageMessage>();
    const auto dps = New<ConsoleDPSMessage>();
    const auto text = [](engine::Drawable& message) { return std::string(message.GetAllChildren().front()->Text()); };
    // Both messages start from the damage at this moment; what they report later is the growth
    // since then.
    spell->Init(Campaign());
    dps->Init(Campaign());
    Campaign().BuyClickLevels(10);
    spell->SpellDamageChanged();
    EXPECT_TRUE(text(*spell).starts_with("Spell Damage Increased by ")) << text(*spell);
    // The damage has grown, but no action was announced, so the message must keep quiet. Below,
    // UserActionEvent goes first and the same call shows it.
    dps->DPSChanged();
    EXPECT_FALSE(dps->Active()) << "not by the player";
    Panel().SelectedHero()->BulkLevelUp(Party(), 10, true, true, false);
    dps->UserActionEvent();
    dps->DPSChanged();
    EXPECT_TRUE(dps->Active());
    EXPECT_TRUE(text(*dps).starts_with("DPS Increased by ")) << text(*dps);
    // Long enough for both messages to have left by themselves.
    Run(7);
    EXPECT_FALSE(dps->Active());
    EXPECT_FALSE(spell->Active());
}

TEST_F(ConsoleBattle, ShowsOneHeroOverTheWholeBar)
{
    OstvarsGameController& controller = *Party().Controller();
    const auto panel = New<ConsoleHeroPanel>(&controller);
    // The panel gets its hero before it is laid out and told of new damage, and no result is
    // checked: it has to get through these calls outside a screen.
    panel->SetHero(*Panel().SelectedHero(), false);
    panel->Layout(1920, 292);
    panel->DPSChanged();
    const auto click = New<ConsoleClickDamageBox>(&controller);
    // Begun with the gold the party has and laid out at its base size. The number of children
    // shows that no buttons were added to it.
    click->Init(Campaign(), Campaign().Gold());
    click->Layout(ConsoleClickDamageBox::BaseWidth, ConsoleClickDamageBox::BaseHeight);
    EXPECT_EQ(click->NumChildren(), 4) << "no buttons";
}
