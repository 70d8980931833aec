/*
 * Opens the forge with a gamepad and checks that the selection starts on an item, moves to the
 * filters and back, and survives a visit to what lies behind an item. Both tests give Marta loot
 * that matches its definitions, as an empty slot would tell nothing about where the selection
 * belongs.
 */
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/lists/titled_filter_item.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/dialogs/legendary/legendary_dialog.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

TEST_F(ConsoleMenuWorld, TheForgeBeginsWithHeroes)
{
    Begin(R"({"loot_defines": [{"id": 91, "hero_id": 1001, "slot_id": 2, "rarity": 4, "name": "Apron"}]})",
        {.heroes = {{.id = 1001}},
            .watched = true,
            .account = R"({"loot": [{"hero_id": 1001, "slot_id": 2, "rarity": 4, "gild": 0, "enchant": 0}]})"});
    GameDialogs::Instance().ShowLegendaryDialog(nullptr);
    Play(1);
    ASSERT_TRUE(engine::GamepadManager::Instance().SelectedElement());
    EXPECT_FALSE(Selected<engine::TitledFilterItem>()) << "it keeps the stick";
    // Her one item is in slot 2, so selecting simply the first slot wouldn't do.
    const auto* const box = Selected<HeroEquipmentBox>();
    EXPECT_TRUE(box && box->GetLoot()) << "other slots are empty";

    // Reads the hints at the bottom of the top dialog. B has a hint "Back" while the filters are
    // selected, and it must vanish with them.
    const auto leadsBack = [] {
        return ShownTexts(*engine::DialogManager::Instance().GetTopDialog()->BottomContextMenu()).find("Back")
            != std::string::npos;
    };
    EXPECT_FALSE(leadsBack());
    Press(engine::GamepadButton::RightBump);
    EXPECT_TRUE(Selected<engine::TitledFilterItem>() && leadsBack());
    Press(engine::GamepadButton::B);
    EXPECT_FALSE(leadsBack());
}

TEST_F(ConsoleMenuWorld, TheForgeLeadsBackToTheSameItem)
{
    Begin(R"({"loot_defines": [{"id": 91, "hero_id": 1001, "slot_id": 2, "rarity": 4, "name": "Apron"},
            {"id": 92, "hero_id": 1001, "slot_id": 3, "rarity": 4, "name": "Ladle"}]})",
        {.heroes = {{.id = 1001}},
            .watched = true,
            .account = R"({"loot": [{"hero_id": 1001, "slot_id": 2, "rarity": 4, "gild": 0, "enchant": 0},
                {"hero_id": 1001, "slot_id": 3, "rarity": 4, "gild": 0, "enchant": 0}]})"});
    GameDialogs::Instance().ShowLegendaryDialog(nullptr);
    Play(1);
    // Empty if no box is selected or the box holds nothing, so a lost selection fails the
    // comparison instead of crashing.
    const auto item = [] {
        const auto* const box = Selected<HeroEquipmentBox>();
        return box && box->GetLoot() ? box->GetLoot()->Name : "";
    };
    EXPECT_EQ(item(), "Apron");
    // Ladle is the second item, which tells a remembered place from a fresh start at Apron.
    Push({1, 0});
    EXPECT_EQ(item(), "Ladle");
    Press(engine::GamepadButton::A); // shows what it is
    // The second press leaves the boxes for what lies behind the item, and B has to undo just
    // that.
    Press(engine::GamepadButton::A);
    Play(0.5);
    EXPECT_FALSE(Selected<HeroEquipmentBox>()) << ShownTexts(*engine::DialogManager::Instance().GetTopDialog());
    Press(engine::GamepadButton::B);
    Play(0.5);
    EXPECT_EQ(item(), "Ladle");
}
