/*
 * Plays the page of the patrons with a gamepad: entering a patron, walking through perks and
 * wares, buying, taking back, unlocking and hiding what is sold out. Purchases change the account
 * at once but are sent when the page or the menu is left, so tests look at patrons for the effect
 * and at asked for the call. SetUp reads definitions and account, and Wait lets the answers to
 * opening the page arrive before a test goes on.
 */
#include "engine/ui/gamepad/console_button.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_selector_row.h"
#include "game/console/panels/patrons/console_patron_section.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/patrons/patron_locked_display.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_patron_handler.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;
using Mode = ConsoleMenuMode;

namespace
{

// An account that has won Blot, who sells two perks and seven things, and could win Ink.
class ConsolePatrons : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        std::string wares, amounts;
        // Ids and order both run from 1 to 7, so ware n stands at index n - 1 of ShopItems. Ware 7
        // is the one sold out, with nothing available, and the others can be bought 3 times.
        for (std::int32_t id = 1; id <= 7; ++id) {
            const std::string number = std::to_string(id), comma = id == 1 ? "" : ",";
            wares += comma + R"({"id": )" + number + R"(, "patron_id": 1, "order": )" + number + R"(, "name": "Ware )"
                + number + R"(", "cost": {"patron_currency": 10}, "properties": {"max_purchases": 3}})";
            amounts += comma + "\"" + number + R"(": {"available": )" + (id == 7 ? "0" : "1")
                + R"(, "available_amount": )" + (id == 7 ? "0}" : "3}");
        }
        // The perk of Ink stands between the two of Blot, so the perks of a patron have to be
        // picked by patron_id and not by their place in the list.
        Begin(R"({"patron_defines": [{"id": 1, "name": "Blot"}, {"id": 2, "name": "Ink"}],
            "patron_perk_tier_defines": [
                {"id": 1, "patron_id": 1, "tier_id": 1}, {"id": 2, "patron_id": 2, "tier_id": 1}],
            "patron_perk_defines": [
                {"id": 11, "patron_id": 1, "tier_id": 1, "type": 1, "levels": 5, "name": "Permits",
                    "cost": {"base_cost": 10, "scaling": 1}},
                {"id": 21, "patron_id": 2, "tier_id": 1, "type": 1, "levels": 5, "name": "Stamps",
                    "cost": {"base_cost": 10, "scaling": 1}},
                {"id": 12, "patron_id": 1, "tier_id": 1, "type": 2, "levels": 5, "name": "Refunds",
                    "cost": {"base_cost": 10, "scaling": 1}}],
            "patron_shop_item_defines": [)"
            + wares + "]}");
        GameSettings::Instance().PatronSystemEnabled = true;
        // Ink comes first in this data and has no "unlocked", yet the tests find Blot in the first
        // row of the menu.
        patrons.ReadData(*Json::Parse(
            R"({"patrons": [{"patron_id": 2}, {"patron_id": 1, "unlocked": 1, "influence_current_amount": 70,
            "currency_current_amount": 70, "shop_items": {)"
            + amounts + "}}]}"));
    }
    void Wait()
    {
        server.Await([] { Play(0.01f); });
    }
    // The buttons are named after what they buy, such as "buy Ware 1". "" stands for no selection
    // and for one that is no button.
    static std::string SelectedButton()
    {
        const auto* const button = Selected<engine::DrawableButton>();
        return button ? std::string(button->Name()) : "";
    }

    UserPatronHandler& patrons = UserData::Instance().PatronHandler();
};

}

TEST_F(ConsolePatrons, ShowWhoTheyAreAndThenWhatTheySell)
{
    Open(Mode::Patrons);
    Wait();
    Press(GamepadButton::A);
    EXPECT_EQ(SelectedButton(), "") << "first there is something to read";
    std::string way;
    for (std::int32_t i = 0; i < 12; ++i) {
        Push({0, -1});
        Play(0.3f);
        // A push may only scroll and leave the selection as it was, so a button is noted when it
        // differs from the last one noted.
        if (const std::string button = SelectedButton(); !button.empty() && !way.ends_with(button + ", "))
            way += button + ", ";
    }
    // Down goes from Ware 1 straight to Ware 6, passing over 2 to 5, and the one that is sold out
    // comes last.
    EXPECT_EQ(way, "buy Permits, buy Ware 1, buy Ware 6, buy Ware 7, ");
    for (std::int32_t i = 0; i < 12 && SelectedButton() != "buy Ware 6"; ++i)
        Push({0, 1});
    // Up from Ware 6 has to lead back to Ware 1, the way that was taken down.
    Push({0, 1});
    EXPECT_EQ(SelectedButton(), "buy Ware 1");
    for (std::int32_t i = 0; i < 12 && SelectedButton() != "buy Permits"; ++i) {
        Push({0, 1});
        Play(0.3f);
    }
    Push({1, 0});
    EXPECT_EQ(SelectedButton(), "buy Refunds");
    // Opening the page has asked the server already, so the list of calls is emptied before the
    // purchase.
    asked.clear();
    // Two presses buy two levels, and no call goes out yet. B leaves the page and sends both in a
    // single call.
    Press(GamepadButton::A);
    Press(GamepadButton::A);
    EXPECT_EQ(patrons.GetPatronPerks(1).back()->Level, 2);
    EXPECT_EQ(asked, "");
    Press(GamepadButton::B);
    Wait();
    EXPECT_EQ(asked, "purchasepatronperk ");
    EXPECT_TRUE(Selected<ConsoleSelectorRow>());
}

TEST_F(ConsolePatrons, TakeBackPerksOfTheHighestLevel)
{
    patrons.ReadInPlay(
        *Json::Parse(R"({"patron_perks": [{"patron_perk_id": 11, "level": 5}, {"patron_perk_id": 12, "level": 5}]})"));
    // The levels were read in and not bought, so the influence spent on them is set by hand.
    patrons.GetPatronByID(1)->InfluenceTotalSpent = 300;
    Open(Mode::Patrons);
    Wait();
    Press(GamepadButton::A);
    // X must do nothing while the perks are out of view, so both still have 5 levels, 10 together.
    // After a step down the same button takes them all back.
    Press(GamepadButton::X);
    EXPECT_EQ(patrons.GetPatronTotalPerkLevels(1), 10) << "they aren't in view yet";
    Push({0, -1});
    Play(0.3f);
    Press(GamepadButton::X);
    EXPECT_EQ(patrons.GetPatronTotalPerkLevels(1), 0);
}

TEST_F(ConsolePatrons, SellNoOtherPerkAfterTheLastLevel)
{
    Open(Mode::Patrons);
    Wait();
    Press(GamepadButton::A);
    Push({0, -1});
    Play(0.3f);
    // The perk has 5 levels and A is pressed 6 times. The total counts both perks of the patron,
    // so a sixth press that slipped over to Refunds would show as 6.
    for (std::int32_t press = 0; press < 6; ++press)
        Press(GamepadButton::A);
    EXPECT_EQ(patrons.GetPatronTotalPerkLevels(1), 5);
}

TEST_F(ConsolePatrons, CloseUpWhenTheServerKnowsOfFewerWares)
{
    // The server names one ware where the account had seven. The page is entered before this
    // answer arrives, so it has to rearrange itself while in use.
    answer = R"({"success": true, "okay": true, "patrons": [{"patron_id": 1, "unlocked": 1, "shop_items": {
        "1": {"available": 1, "available_amount": 3}}}]})";
    Open(Mode::Patrons);
    Press(GamepadButton::A);
    Wait();
    for (std::int32_t i = 0; i < 12; ++i) {
        Push({0, -1});
        Play(0.3f);
    }
    std::vector<const ConsolePatronSection*> shown;
    // A lambda can't name itself, so it is handed to itself as the first argument. The search
    // doesn't go below a section that it has found.
    const auto search = [&](const auto& again, const engine::Drawable& node) -> void {
        if (const auto* const section = dynamic_cast<const ConsolePatronSection*>(&node))
            return shown.push_back(section);
        for (const engine::Drawable* const child : node.GetAllChildren())
            again(again, *child);
    };
    search(search, *root);
    std::ranges::sort(shown, {}, &engine::Drawable::Y);
    ASSERT_GE(shown.size(), 2u);
    // From the lower edge of a section to the upper edge of the next there have to be 40, give or
    // take 1. Room kept for the vanished wares would make a gap wider.
    for (std::size_t i = 1; i < shown.size(); ++i)
        EXPECT_NEAR(shown[i]->Y() - shown[i - 1]->Y() - shown[i - 1]->Height(), 40, 1);
}

TEST_F(ConsolePatrons, SendWhatThePointerBoughtInTheList)
{
    Open(Mode::Patrons);
    Wait();
    // Buys without entering the page, so no row is left by B. Closing the menu has to send the
    // purchase instead.
    patrons.PurchasePatronPerk(*patrons.GetPatronPerks(1).front());
    asked.clear();
    Press(GamepadButton::B);
    Play(1);
    Wait();
    EXPECT_EQ(asked, "purchasepatronperk ");
}

TEST_F(ConsolePatrons, AreWonByHoldingAButton)
{
    const engine::Dialog& menu = Open(Mode::Patrons);
    const auto promptsUnlock = [&menu] {
        bool found = false;
        // isLocked is passed by value, so it holds for what lies below a locked display and not
        // for its neighbours. Invisible branches are skipped, because a hidden prompt doesn't
        // count.
        const auto look = [&found](const engine::Drawable& node, bool isLocked, const auto& self) -> void {
            if (!node.Visible())
                return;
            isLocked |= dynamic_cast<const PatronLockedDisplay*>(&node) != nullptr;
            found |= isLocked && dynamic_cast<const engine::ConsoleButton*>(&node);
            for (const engine::Drawable* const child : node.GetAllChildren())
                self(*child, isLocked, self);
        };
        look(menu, false, look);
        return found;
    };
    Push({0, -1});
    Play(0.1f);
    EXPECT_FALSE(promptsUnlock()) << "A enters the page first";
    Press(GamepadButton::A);
    Play(0.1f);
    EXPECT_TRUE(promptsUnlock());
    // Down without Up holds the button. After 0.5 seconds the patron is still locked, and after
    // 1.5 in all he is won.
    engine::GamepadManager::Instance().ButtonPressed(GamepadButton::A, engine::GamepadButtonMode::Down);
    Play(0.5f);
    EXPECT_FALSE(patrons.GetPatronByID(2)->Unlocked());
    Play(1);
    EXPECT_TRUE(patrons.GetPatronByID(2)->Unlocked());
    Wait();
    for (std::int32_t i = 0; i < 12 && SelectedButton() != "buy Stamps"; ++i) {
        Push({0, -1});
        Play(0.3f);
    }
    EXPECT_EQ(SelectedButton(), "buy Stamps");
}

TEST_F(ConsolePatrons, AreOpenedAtAWare)
{
    UserOptions::Instance().HideUnavailablePatronItems = true;
    // Ware 7 is sold out and the option hides such wares, but one that is asked for by name has to
    // be selected all the same.
    for (const std::int32_t id : {7, 2}) {
        PatronShopItemDef& ware = *patrons.GetPatronByID(1)->ShopItems[std::size_t(id - 1)];
        GameDialogs::Instance().ShowPatronShopItem(Party().Controller(), ware);
        Wait();
        Play(1);
        EXPECT_EQ(SelectedButton(), "buy " + ware.Name);
    }
    // The ware opened last is number 2, at index 1, and the right stick raises the amount to buy
    // from 1 to 2.
    engine::GamepadManager::Instance().AxisEngaged(
        engine::GamepadAxis::RightStick, engine::GamepadAxisMode::Impulse, {1, 0});
    EXPECT_EQ(patrons.GetPatronByID(1)->ShopItems[1]->GetCost().CurrentAmount, 2) << "of the selected ware";
}

TEST_F(ConsolePatrons, HideWhatIsSoldOut)
{
    GameDialogs::Instance().ShowPatronShopItem(Party().Controller(), *patrons.GetPatronByID(1)->ShopItems.back());
    Wait();
    Play(1);
    // A reference, so the checks below see the option as Y changes it.
    const UserOption<bool>& hides = UserOptions::Instance().HideUnavailablePatronItems;
    Press(GamepadButton::Y);
    EXPECT_TRUE(hides);
    // Ware 7 was selected and is hidden now, so the selection falls back to the one before it.
    EXPECT_EQ(SelectedButton(), "buy Ware 6");
    engine::GamepadManager::Instance().DeselectElement(); // as the right stick does
    Press(GamepadButton::Y);
    EXPECT_FALSE(hides);
}
