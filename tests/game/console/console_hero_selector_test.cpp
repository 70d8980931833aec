/*
 * Leads the hero selector through its two uses here: a plain choice reported to a callback, and a
 * buff that needs a hero first and then one of his items. Both tests watch where the gamepad's
 * selection goes, since B and the stick mean different things in the list, in the filters and
 * among the items.
 */
#include "engine/ui/lists/titled_filter_sort_item.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

TEST_F(ConsoleMenuWorld, ChoosesAHeroWithAGamepad)
{
    Begin("{}", {.heroes = {{.id = 1001}, {.id = 1002}}, .watched = true});
    Hero* chosen = nullptr;
    const HeroSelectorDialog& selector = GameDialogs::Instance().ShowHeroSelectorDialog(HeroSelectType::Respec, "",
        {&GetHero(1001), &GetHero(1002)}, Bind(&GameDialogs::Instance(), [&chosen](Hero* hero) { chosen = hero; }),
        HeroSelectorDisplayType::Portrait, false, false, 0);
    Play(1);
    // The bumper leaves the heroes for the sorting and filters above or beside them; B then only
    // leads back and must not close the selector.
    Press(GamepadButton::RightBump);
    EXPECT_TRUE(Selected<engine::TitledFilterSortItem>());
    Press(GamepadButton::B);
    ASSERT_TRUE(Selected<HeroSelectorItem>()) << "back from the filters";
    // The first bump reaches the sorting again, the second a filter.
    Press(GamepadButton::RightBump);
    Press(GamepadButton::RightBump);
    EXPECT_TRUE(Selected<engine::TitledFilterItem>());
    Push({0, -1});
    ASSERT_TRUE(Selected<HeroSelectorItem>()) << "a filter has no use for up and down";
    Push({1, 0});
    Press(GamepadButton::A);
    EXPECT_EQ(chosen, &GetHero(1002));
    // Pressed from the heroes, not from a filter, so no step back is left and the dialog has to be
    // gone.
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(selector.Active());
}

TEST_F(ConsoleMenuWorld, GoesOnWithTheHeroWhoWasChosen)
{
    Begin(R"({"buff_defines": [{"id": 5, "name": "Polish", "effect": "shiny_loot,1", "tags": ["apply_shiny"],
            "properties": {"server_call": true, "select_slot": true}}],
        "loot_defines": [{"id": 11, "hero_id": 1001, "slot_id": 1, "rarity": 2, "effects": []},
            {"id": 12, "hero_id": 1002, "slot_id": 1, "rarity": 2, "effects": []}]})",
        {.heroes = {{.id = 1001}, {.id = 1002}}, .watched = true});
    UserData& user = UserData::Instance();
    // Both heroes get loot in slot 1 that matches the definitions, so there are items to choose
    // whichever hero is taken.
    user.BuffHandler().ReadData(*Json::Parse(R"({"buffs": [{"buff_id": 5, "inventory_amount": 2}]})"));
    user.LootHandler().ReadData(*Json::Parse(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2},
        {"hero_id": 1002, "slot_id": 1, "rarity": 2}]})"));
    engine::DialogManager::Instance().GetDialog<HeroSelectorDialog>().Show(
        *OstvarsGameDataSet::Instance().GetBuffDefByID(5));
    Play(1);
    // The second hero is taken on purpose: if the selector forgot the choice and began anew, the
    // first would be selected at the end.
    Push({1, 0});
    Press(GamepadButton::A);
    Play(1);
    ASSERT_FALSE(Selected<HeroSelectorItem>()) << "now his items are to be chosen";
    Press(GamepadButton::B);
    Play(1);
    ASSERT_TRUE(Selected<HeroSelectorItem>());
    EXPECT_EQ(Selected<HeroSelectorItem>()->GetHero(), &GetHero(1002));
}
