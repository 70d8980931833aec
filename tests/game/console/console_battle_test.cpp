#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_area_change.h"
#include "game/console/console_card_display.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_hero_card.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/ui_controller.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"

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
        platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        engine::DialogManager::Instance().SetOverLayer(*root);
        GamepadManager::Instance().Initialize();
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}, .area = 4, .watched = true});
        Party().Screen()->Resize(1920, 1080);
        Campaign().SetGold(1e9);
        Run(0.5);
    }
    void TearDown() override { platform::Input::SetJoystickNames({}); }

    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
    ConsoleOstvarsGameScreen& Screen() const { return static_cast<ConsoleOstvarsGameScreen&>(*Party().Screen()); }
    ConsoleCardPanel& Panel() const { return *Screen().GetUIController()->GetBottomBar().CardPanel(); }
    void Press(GamepadButton button)
    {
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Down);
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Up);
    }
    void Push(Vector2 stick)
    {
        GamepadManager::Instance().AxisEngaged(GamepadAxis::LeftStick, GamepadAxisMode::Impulse, stick);
    }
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
    Press(GamepadButton::RightBump); // ten at once
    Press(GamepadButton::X);
    EXPECT_EQ(second->Level(), 15);
    Push({1, 0});
    EXPECT_EQ(Panel().SelectedHero(), second) << "there is no other";
    Push({-1, 0});
    Push({-1, 0});
    EXPECT_EQ(Panel().SelectedHero(), nullptr) << "the player's own attack";
    const std::int32_t before = Party().ClickLevel;
    Press(GamepadButton::X);
    EXPECT_EQ(Party().ClickLevel, before + 10);
}

TEST_F(ConsoleBattle, CarriesHeroes)
{
    Hero& hero = *Panel().SelectedHero();
    FormationSlot* const from = hero.Slot();
    Press(GamepadButton::A);
    ASSERT_EQ(Screen().CarriedHero(), &hero);
    Press(GamepadButton::B);
    EXPECT_EQ(Screen().CarriedHero(), nullptr);
    EXPECT_EQ(hero.Slot(), from) << "cancelled";

    Press(GamepadButton::A);
    Push({-1, 0});
    Press(GamepadButton::A);
    EXPECT_EQ(Screen().CarriedHero(), nullptr);
    EXPECT_NE(hero.Slot(), from);
    EXPECT_TRUE(hero.Slot());

    Press(GamepadButton::A);
    Press(GamepadButton::Y);
    EXPECT_TRUE(hero.Benched());
    Press(GamepadButton::A);
    Press(GamepadButton::A);
    EXPECT_FALSE(hero.Benched()) << "from the bench to a free place";
    EXPECT_EQ(Panel().SelectedHero(), &hero);
}

TEST_F(ConsoleBattle, LeadsToOtherAreas)
{
    HoldRight(1, 1.2f);
    EXPECT_EQ(Campaign().CurrentAreaID(), 4) << "its quest isn't done";
    HoldRight(-1, 0.5f);
    EXPECT_EQ(Screen().AreaChange().Direction(), AreaStep::None);
    EXPECT_EQ(Campaign().CurrentAreaID(), 4) << "not held long enough";
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Sustain, {-1, 0});
    Run(1.05, 0.05);
    EXPECT_EQ(Screen().AreaChange().AreasBack(), 1);
    Run(0.55, 0.05);
    EXPECT_EQ(Screen().AreaChange().AreasBack(), 2) << "faster and faster";
    GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Release, {-1, 0});
    Run(8);
    EXPECT_EQ(Campaign().CurrentAreaID(), 2);
}

TEST_F(ConsoleBattle, GoesRoundTheMenu)
{
    Push({0, 1});
    ConsoleMenuDisplay& menu = Panel().TopPanel().MenuDisplay();
    ASSERT_TRUE(menu.GetMenuItem(ConsoleMenuType::Inventory));
    EXPECT_EQ(menu.SelectedTile(), menu.GetMenuItem(ConsoleMenuType::Inventory));
    for (std::size_t i = 0; i < menu.Tiles().size(); ++i)
        Push({1, 0});
    menu.RemoveItem(menu.GetMenuItem(ConsoleMenuType::Shop));
    EXPECT_FALSE(menu.GetMenuItem(ConsoleMenuType::Shop));
    Push({0, -1});
    Press(GamepadButton::X);
    EXPECT_EQ(Panel().SelectedHero()->Level(), 6) << "the cards are in use again";
}
