/*
 * Checks the inventory: its pages, the order and amounts of its items, and how an open panel
 * follows changes of the account. The fixture fills the account with 30 kinds of potions, and Open
 * shows the dialog and returns its panel. Tests then change the handlers in UserData directly or
 * click a tile, and look at the data that the tiles hold. Dialogs need frames to appear, which is
 * why Play follows an opening or a click.
 */
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog.h"
#include "game/dialogs/inventory/inventory_item_select_dialog.h"
#include "game/dialogs/inventory/inventory_panel.h"
#include "game/dialogs/widgets/slider.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_special_events.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// An account with potions of 30 kinds: one of the first, two of the second …
class Inventory : public BattleParty
{
protected:
    Inventory()
    {
        Logs = false;
        std::string kinds, held;
        // The id is also the amount and part of the name: "Tea 5" is buff 5 and there are five of
        // it. The tests rely on this to tell from a name or an amount which potion a tile shows.
        for (std::int32_t id = 1; id <= 30; ++id) {
            const std::string comma = id == 1 ? "" : ",", number = std::to_string(id);
            kinds += comma + R"({"id": )" + number + R"(, "name": "Tea )" + number
                + R"(", "effect": "gold_multiplier_mult,100", "duration": 60, "rarity": 2,
                    "properties": {"inventory_graphic_id": 1, "name_plural": "Teas"}})";
            held += comma + R"({"buff_id": )" + number + R"(, "inventory_amount": )" + number + "}";
        }
        // Chest type 1 is the one type defined, which makes any other id in the account's chests
        // unknown.
        Define(R"({"chest_type_defines": [{"id": 1, "details": {}}], "buff_defines": [)" + kinds + "]}");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        Potions().ReadData(*Json::Parse(R"({"buffs": [)" + held + "]}"));
    }

    static UserBuffHandler& Potions() { return UserData::Instance().BuffHandler(); }
    static void Play(float seconds)
    {
        // Advances in frames of 0.1 seconds, ten for Play(1), and sweeps released objects after
        // each of them.
        for (float t = 0; t < seconds; t += 0.1f) {
            engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
            base::Object::Sweep();
        }
    }
    // Searches depth first, starting with the given node itself, and returns the first match or
    // null.
    template <class T>
    static T* Find(engine::Drawable& in)
    {
        if (auto* const found = dynamic_cast<T*>(&in))
            return found;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (T* const found = Find<T>(*child))
                return found;
        return nullptr;
    }
    InventoryPanel& Open()
    {
        GameDialogs::Instance().ShowInventoryDialog(Party().Controller());
        Play(1);
        return *Find<InventoryPanel>(*root);
    }
};

TEST_F(Inventory, ShowsWhatIsThereInPages)
{
    InventoryPanel& panel = Open();
    EXPECT_EQ(panel.PageCount(), 2);
    // Turning back from the first page stays there, and the two turns forward below stop at the
    // second.
    panel.TurnPage(-1);
    EXPECT_EQ(panel.ActivePage(), 1);
    panel.TurnPage(1);
    panel.TurnPage(1);
    EXPECT_EQ(panel.ActivePage(), 2);
    // "Tea 30" on the second tile means that the page begins with "Tea 29": a page holds 28 items,
    // and 30 of them leave two for the second page.
    EXPECT_EQ(panel.Tiles()[1]->CurrData()->Name, "Tea 30");
    EXPECT_FALSE(panel.Tiles()[2]->CurrData());
}

TEST_F(Inventory, LeavesOutChestsOfUnknownTypes)
{
    UserData::Instance().ChestHandler().ReadData(*Json::Parse(R"({"chests": {"987": 3}})"));
    // A chest would stand before the potions, so "Tea 1" on the first tile shows that the three of
    // type 987 were left out.
    EXPECT_EQ(Open().Tiles()[0]->CurrData()->Name, "Tea 1");
}

TEST_F(Inventory, CountsChestsThatAreFoundWhileItIsOpen)
{
    UserChestHandler& chests = UserData::Instance().ChestHandler();
    chests.SetChestCount(1, 4, true);
    // The pointer is kept while the counts change: the panel is expected to update this item's
    // data in place, 4 + 2 = 6 and then 6 - 5 = 1.
    const InventoryItemData* const silver = Open().Tiles()[0]->CurrData();
    chests.AddChests(1, 2, true);
    EXPECT_EQ(silver->Amount, 6);
    chests.AddChests(1, -5, true);
    EXPECT_EQ(silver->Amount, 1);
}

TEST_F(Inventory, CountsCorruptedGemsBeforeTheyAreSaved)
{
    UserData& user = UserData::Instance();
    user.SpecialEvents().ReadData(*Json::Parse(R"({"event_details": [{"event_id": 3, "active": 1, "ends_in": 1000,
        "details": {"is_emergence_event": true, "event_gems": {}}}]})"));
    CorruptedGemInfo& found = *user.SpecialEvents().GetActiveEmergenceEvent()->EventGem;
    // Five are confirmed before the dialog opens and five more while it is open, so both the first
    // count and the later update are covered.
    found.ConfirmDroppedAmount(5);
    const InventoryItemData* const gems = Open().Tiles()[0]->CurrData();
    EXPECT_EQ(gems->Type, InventoryItemType::CorruptedGem);
    EXPECT_EQ(gems->Amount, 5);
    found.ConfirmDroppedAmount(5);
    EXPECT_EQ(gems->Amount, 10);
}

TEST_F(Inventory, UsesAsManyAsThePlayerChose)
{
    InventoryPanel& panel = Open();
    // The fifth tile holds "Tea 5". The 3 passed to the click becomes the slider's maximum,
    // although five are there.
    panel.Tiles()[4]->OnClick(3); // five are there
    Play(1);
    InventoryItemSelectDialog& question = *Find<InventoryItemSelectDialog>(*root);
    Slider& slider = *Find<Slider>(question);
    EXPECT_EQ(slider.MaxValue(), 3);
    slider.SetValue(2);
    question.OnGamepadOwnerButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    Play(1);
    // Two of five are used, which leaves three both in the account and on the tile that is still
    // open.
    EXPECT_EQ(Potions().GetInventoryAmount(5), 3);
    EXPECT_EQ(panel.Tiles()[4]->CurrData()->Amount, 3);
}

TEST_F(Inventory, KeepsATooltipWhenSomethingElseIsUsedUp)
{
    InventoryPanel& panel = Open();
    panel.Tiles()[4]->ShowToolTip();
    Play(1);
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Tea 5"));
    // "Tea 7" stands behind the fifth tile, so the tile with the tooltip keeps its item. Once "Tea
    // 2" is gone, "Tea 6" moves to the fifth tile and the tooltip has to go.
    Potions().SetBuffInventoryCount(7, 0);
    EXPECT_THAT(ShownTexts(*root), testing::HasSubstr("Tea 5"));
    Potions().SetBuffInventoryCount(2, 0); // another one moves up
    EXPECT_THAT(ShownTexts(*root), testing::Not(testing::HasSubstr("Tea 5")));
}

TEST_F(Inventory, ClosesTheGapOfWhatIsUsedUp)
{
    InventoryPanel& panel = Open();
    Potions().SetBuffInventoryCount(2, 0);
    EXPECT_EQ(panel.Tiles()[1]->CurrData()->Name, "Tea 3");
    // 29 kinds are left, 28 on the first page and "Tea 30" on the second. Using that one up
    // removes the page being looked at, so the panel must return to the first.
    panel.TurnPage(1); // one is left there
    Potions().SetBuffInventoryCount(30, 0);
    EXPECT_EQ(panel.PageCount(), 1);
    EXPECT_EQ(panel.ActivePage(), 1);
    EXPECT_EQ(panel.Tiles()[0]->CurrData()->Name, "Tea 1");
}

}
