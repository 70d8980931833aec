#include "engine/ui/lists/titled_filter_sort_item.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/hero_selector/hero_selector_dialog.h"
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
    Press(GamepadButton::RightBump);
    EXPECT_TRUE(Selected<engine::TitledFilterSortItem>());
    Press(GamepadButton::B);
    ASSERT_TRUE(Selected<HeroSelectorItem>()) << "back from the filters";
    Press(GamepadButton::RightBump);
    Press(GamepadButton::RightBump);
    EXPECT_TRUE(Selected<engine::TitledFilterItem>());
    Push({0, -1});
    ASSERT_TRUE(Selected<HeroSelectorItem>()) << "a filter has no use for up and down";
    Push({1, 0});
    Press(GamepadButton::A);
    EXPECT_EQ(chosen, &GetHero(1002));
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(selector.Active());
}
