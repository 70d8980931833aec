/*
 * Opens the hero sheet with a gamepad and checks which hero, page and texts it shows while heroes
 * are changed, swapped or upgraded. The triggers go along the party, the bumpers turn pages, Y
 * goes round the heroes of a seat and X changes how upgrades are told. The fixture puts Marta in
 * the shared seat before a test begins, and OpenSheet plays a second so that the sheet is ready
 * for input.
 */
#include "engine/display/drawable_button.h"
#include "game/battle/heroes/hero.h"
#include "game/dialogs/hero/console/valdrun_info_dialog.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/widgets/chest_card.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;
using engine::GamepadButton;

namespace
{

// Marta and Sanna share a seat. Marta wears something and can choose between two specializations.
class ConsoleHeroSheet : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        // Marta is at level 5 and already has Kettle. Soup and Tea are alternatives at level 9,
        // while Bread stands alone at level 12, so there are two choices to be made.
        Begin(R"({"hero_defines": [{"id": 1003, "seat_id": 1}],
            "upgrade_defines": [
                {"id": 901, "hero_id": 1001, "default_enabled": 1, "required_level": 5, "name": "Kettle", "effect": "hero_dps_multiplier_mult,100"},
                {"id": 902, "hero_id": 1001, "default_enabled": 1, "required_level": 9, "specialization_name": "Soup", "effect": "health_mult,50"},
                {"id": 903, "hero_id": 1001, "default_enabled": 1, "required_level": 9, "specialization_name": "Tea", "effect": "health_mult,20"},
                {"id": 904, "hero_id": 1001, "default_enabled": 1, "required_level": 12, "specialization_name": "Bread", "effect": "health_mult,30"}],
            "loot_defines": [{"id": 91, "hero_id": 1001, "slot_id": 2, "rarity": 1, "name": "Apron",
                "effects": [{"effect_string": "hero_dps_multiplier_mult,10"}]}]})",
            {.heroes = {{.id = 1001, .level = 5, .upgrades = {901}}, {.id = 1002}, {.id = 1003}},
                .watched = true,
                .account = R"({"loot": [{"hero_id": 1001, "slot_id": 2, "rarity": 1, "gild": 0, "enchant": 0}]})"});
        // Marta and Sanna are both in the account but one seat holds one of them, so the tests fix
        // who it is.
        Party().HeroHandler().SwapHeroInternal(GetHero(1001), true);
    }
    engine::Dialog& OpenSheet(std::int32_t heroID)
    {
        engine::Dialog& sheet
            = GameDialogs::Instance().ShowHeroInfoPanelDialog(&GetHero(heroID), Party().Controller(), 0, 0);
        Play(1);
        return sheet;
    }
};

TEST_F(ConsoleHeroSheet, GoesFromHeroToHeroOnTheSamePage)
{
    // A cast to a reference throws if another kind of dialog was opened, which ends the test here.
    auto& sheet = dynamic_cast<ValdrunInfoDialog&>(OpenSheet(1001));
    Press(GamepadButton::LeftTrigger);
    EXPECT_EQ(sheet.GetHero(), &GetHero(1001)) << "there is none before her";
    Press(GamepadButton::RightBump);
    ASSERT_TRUE(Selected<ChestCard>()) << "what she wears";
    // The page stays while the hero changes. Without a chest to select, the selection falls to a
    // button.
    Press(GamepadButton::RightTrigger);
    EXPECT_EQ(sheet.GetHero(), &GetHero(1002));
    EXPECT_TRUE(Selected<engine::DrawableButton>()) << "he wears nothing";
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(sheet.Active());
    OpenSheet(1001);
    EXPECT_TRUE(Selected<ChestCard>()) << "it opens on the last page";
}

TEST_F(ConsoleHeroSheet, FollowsTheSeat)
{
    auto& sheet = dynamic_cast<ValdrunInfoDialog&>(OpenSheet(1001));
    Press(GamepadButton::Y);
    // The swap has to reach the party as well as the sheet, so both are asked.
    EXPECT_EQ(sheet.GetHero(), &GetHero(1003));
    EXPECT_EQ(Party().HeroHandler().GetHeroInSeat(1), &GetHero(1003));
    Press(GamepadButton::Y);
    EXPECT_EQ(sheet.GetHero(), &GetHero(1001)) << "round the seat's heroes";
    Press(GamepadButton::RightTrigger);
    Press(GamepadButton::Y);
    EXPECT_EQ(sheet.GetHero(), &GetHero(1002)) << "nobody else can have his seat";
}

TEST_F(ConsoleHeroSheet, ShowsSpecializationsInTurn)
{
    Hero& marta = GetHero(1001);
    const engine::Dialog& sheet = OpenSheet(1001);
    for (const std::int32_t id : {902, 904}) // also while it is open
        marta.UnlockUpgrade(id, Party());
    Play(1);
    // Looks for the names in brackets, as they stand in the texts as pieces of their own. Soup is
    // tried first, so it would win if both were shown at once.
    const auto shown = [&sheet] {
        const std::string texts = ShownTexts(sheet);
        return texts.find("[Soup]") != std::string::npos ? "Soup"
            : texts.find("[Bread]") != std::string::npos ? "Bread"
                                                         : "nothing";
    };
    // The lambda gives a plain character pointer; the string on the other side makes this compare
    // letters and not addresses.
    EXPECT_EQ(shown(), std::string("Soup"));
    // Counted from the unlocking, the checks come after 1, 9, 16 and 18 seconds: Soup, Bread,
    // still Bread, and Soup again.
    Play(8);
    EXPECT_EQ(shown(), std::string("Bread"));
    Play(7);
    EXPECT_EQ(shown(), std::string("Bread")) << "each for eight seconds";
    Play(2);
    EXPECT_EQ(shown(), std::string("Soup"));
}

TEST_F(ConsoleHeroSheet, TellsUpgradesAndChoices)
{
    engine::Dialog& sheet = OpenSheet(1001);
    // The sheet may open on any page, as it remembers the last one. Presses beyond the last page
    // must not lead round to the first.
    for (std::int32_t i = 0; i < 4; ++i) // there are no more than three
        Press(GamepadButton::RightBump);
    const std::string each = ShownTexts(sheet);
    EXPECT_NE(each.find("Level 5 Kettle"), std::string::npos) << each;
    EXPECT_NE(each.find("Level 9 Specialization Option"), std::string::npos) << each;
    EXPECT_EQ(each.find("Soup"), std::string::npos) << "she hasn't chosen it";
    EXPECT_FALSE(Selected<engine::Drawable>()) << "the stick scrolls";
    // Bread is chosen while the page is open, so its line has to change from an option to the
    // name.
    GetHero(1001).UnlockUpgrade(904, Party());
    Play(0.1f);
    EXPECT_NE(ShownTexts(sheet).find("Level 12 Bread"), std::string::npos) << ShownTexts(sheet);
    // X puts the upgrades together by kind instead of by level. The open choice must stay unnamed
    // there too.
    Press(GamepadButton::X);
    const std::string together = ShownTexts(sheet);
    EXPECT_NE(together.find("[Kettle]"), std::string::npos);
    EXPECT_NE(together.find("[Specialization]"), std::string::npos) << together;
    EXPECT_EQ(together.find("Soup"), std::string::npos) << together;
}

}
