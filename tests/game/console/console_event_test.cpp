/*
 * Walks through the special event's pages by gamepad and checks focus, the unlocking of years and
 * what happens when the event ends. The fixture loads one event and opens its dialog, so each test
 * begins at the year selector. From there the tests press buttons, change the shared event data or
 * script a reply, then look at the selected element, the visible text and the calls in `asked`.
 */
#include "game/console/menu/console_menu_display.h"
#include "game/console/menu/console_menu_item.h"
#include "game/console/menu/console_selector_row.h"
#include "game/defs/cost.h"
#include "game/dialogs/event/event_content_icon_box.h"
#include "game/user/account/user_data.h"
#include "game/user/features/offer_notices.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_year_data.h"
#include "game/user/features/user_special_events.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

namespace
{

// An event with two years, of which the first one is locked.
class ConsoleEvent : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        Begin(R"({"adventure_defines": [{"id": 8, "name": "Elbows In"}],
            "chest_type_defines": [{"id": 7, "name": "Soup Chest"}],
            "loot_defines": [{"id": 9, "name": "Ladle", "hero_id": 1002, "slot_id": 1, "rarity": 1}]})");
        // Only year 2 is unlocked, and it alone has an adventure, equipment and a chest. Year 1
        // has just a hero.
        UserData::Instance().SpecialEvents().ReadData(*Json::Parse(R"({"event_details": [{
            "event_id": 1, "event_instance": 1, "name": "Soup", "description": "It boils.", "active": 1, "ends_in": 9000,
            "details": {"event_token": {"name_plural": "Spoons"}, "years": [{"hero_ids": [1001]},
                {"hero_ids": [1002], "adventure_ids": [8], "equipment_to_display": [9], "chest_ids": [7]}]},
            "user_data": {"unlocked_years": [2]}}]})"));
        GameDialogs::Instance().ShowSpecialEventDialog(*UserData::Instance().SpecialEvents().GetEvent(1));
        Play(1);
    }
    // Gives an empty name when the focus isn't on a content tile, so a wrong focus fails the
    // comparison instead of crashing.
    static std::string SelectedTile()
    {
        const auto* const tile = Selected<EventContentIconBox>();
        return tile ? tile->Name() : "";
    }
    // The qualification is needed: inside the class, the plain name would find this one-argument
    // member and not the free function.
    bool Shows(std::string_view text) const { return game::Shows(*root, text); }
};

}

TEST_F(ConsoleEvent, LeadsThroughItsPagesAndBack)
{
    ASSERT_TRUE(Selected<ConsoleSelectorRow>());
    EXPECT_EQ(Selected<ConsoleSelectorRow>()->Name(), "Year 2");
    Press(GamepadButton::A);
    Push({0, 1});
    EXPECT_EQ(SelectedTile(), "Elbows In");
    Push({0, 1});
    EXPECT_EQ(SelectedTile(), "Elbows In") << "nothing is above";
    Push({0, -1});
    Push({0, -1});
    EXPECT_EQ(SelectedTile(), "Ladle") << "on the hero's page";
    Push({0, -1});
    EXPECT_EQ(SelectedTile(), "Ladle") << "nothing is below";

    // Opens the tile's tooltip, which adds a layer: the first B closes it, the second returns to
    // the selector and the third closes the dialog.
    Press(GamepadButton::A);
    Play(0.1f);
    Press(GamepadButton::B);
    EXPECT_EQ(SelectedTile(), "Ladle") << "only its tooltip is gone";
    Press(GamepadButton::B);
    EXPECT_TRUE(Selected<ConsoleSelectorRow>());
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(Shows("Event Description:"));
}

TEST_F(ConsoleEvent, UnlocksAnEarlierYear)
{
    answer = R"({"success": true, "okay": true, "unlocked_years": [1, 2], "next_year_unlock_cost": []})";
    // Year 2 is already open, so X must not offer anything here.
    Press(GamepadButton::X);
    Play(1);
    EXPECT_FALSE(Shows("Unlock")) << "the latest year is open";
    Push({0, -1});
    EXPECT_TRUE(Shows("Year Locked"));
    EXPECT_FALSE(Shows("Progress"));
    Press(GamepadButton::X);
    Play(1);
    Press(GamepadButton::A);
    Play(1);
    server.Await([] { Play(0.05f); });
    // Exactly one call: neither the X on year 2 nor anything else has asked the server.
    EXPECT_EQ(asked, "unlockeventyear ");
    EXPECT_TRUE(Shows("Progress"));
    EXPECT_FALSE(Shows("Year Locked"));
    EXPECT_EQ(Selected<ConsoleSelectorRow>()->Name(), "Year 1");
}

TEST_F(ConsoleEvent, OpensAtTheLatestYearThatIsUnlocked)
{
    SpecialEventHandler& event = *UserData::Instance().SpecialEvents().GetEvent(1);
    // Swaps the two years' states after the dialog has been shown, so the menu is opened again to
    // choose its starting row anew.
    event.Years.front()->Unlocked = true;
    event.Years.back()->Unlocked = false;
    Open(ConsoleMenuMode::Event);
    EXPECT_EQ(Selected<ConsoleSelectorRow>()->Name(), "Year 1");
    EXPECT_TRUE(Shows("Progress"));
}

TEST_F(ConsoleEvent, LeadsToTheShopForMissingPieces)
{
    // SetUp gives the player no pieces, so a price of 6 can't be met.
    const auto price = New<Cost>();
    price->Type = CostType::TimeGatePieces;
    price->Amount = 6;
    UserData::Instance().SpecialEvents().GetEvent(1)->NextYearUnlockCost = price;
    Push({0, -1});
    Press(GamepadButton::X);
    Play(1);
    Press(GamepadButton::A);
    Play(1);
    // Confirming leads to the shop, and the record holds no unlockeventyear call.
    EXPECT_EQ(asked, "getshop ");
}

TEST_F(ConsoleEvent, LeavesTheMenuWhenItEnds)
{
    ConsoleMenuDisplay& row = *ConsoleMenuOf(Party()); // below the battle
    row.Init();
    ASSERT_TRUE(row.GetMenuItem(ConsoleMenuType::Event));
    const ConsoleModalMenuDialog& menu = Open(ConsoleMenuMode::Event);
    // Makes sure that the event page is really open; otherwise the later check for a different
    // mode would prove nothing.
    ASSERT_EQ(menu.CurrentMode(), ConsoleMenuMode::Event);
    // No time is played after this, so the row has to drop its item and the menu has to change
    // mode within the call itself.
    UserData::Instance().SpecialEvents().GetEvent(1)->StopActiveEvent();
    EXPECT_FALSE(row.GetMenuItem(ConsoleMenuType::Event));
    EXPECT_NE(menu.CurrentMode(), ConsoleMenuMode::Event);
    EXPECT_FALSE(Shows("EVENT"));
}
