// What crosses the battlefield and rewards a click.
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/drops/goober_manager.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// A case holds the distraction's further properties, its reward, the seconds from the click until
// it has left, and the numbers of drops and of monsters that the reward brings.
struct Distractions : BattleParty, testing::WithParamInterface<std::tuple<const char*, const char*, double, int, int>> {
};

// The first is clicked twice after two seconds: it gives its reward once, and goes in its own time.
TEST_P(Distractions, RewardOneClick)
{
    const auto& [properties, reward, time, drops, monsters] = GetParam();
    Logs = false;
    // Speeds and spawn times leave little to chance. The long spawn time of the area keeps its own
    // monsters out of the count before and after the click.
    Define(base::Concat(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
        "background_defines": [{"id": 8001, "distractions": [{"distraction_id": 1, "x": -1, "y": -1}]}],
        "distraction_defines": [{"distraction_id": 1, "name": "Beast", "graphic_id": 20002, "type": 0, "rewards": [)",
        reward, R"(], "properties": {"min_speed": 300, "max_speed": 300, "min_spawn_time": 8, "max_spawn_time": 9, )",
        properties, "}}]}"));
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    root->SetPosition({0, -1080});
    // A hero who attacks would kill the monsters that are counted, and kills bring gold.
    GetHero(1001).PauseAttacks(AttacksPausedFlags::Base);
    Area& area = Party().Controller()->GetArea();
    const auto& there = area.GetDistractionController().ActiveDistractions();
    // It comes after 8 to 9 seconds, so by now it has been on its way for about two.
    Run(10.5, 0.05);
    ASSERT_EQ(there.size(), 1u);
    const Ref<Distraction> first = there[0]; // it may leave the list at the first click
    EXPECT_NE(first->Graphic().getChildAt(0)->Rotation(), 0) << "it leans the way that it goes";
    const std::size_t before = area.ActiveMonsters().size();
    EXPECT_TRUE(first->SimulateClick());
    EXPECT_TRUE(first->SimulateClick());
    double passed = 0;
    // The list is the controller's own and changes as the game runs. The limit of 3 seconds ends
    // the loop for one that never leaves, which then fails the comparison with its time.
    for (; !there.empty() && passed < 3; passed += 0.05)
        Run(0.05, 0.05);
    EXPECT_NEAR(passed, time, 0.15);
    EXPECT_EQ(Party().Controller()->GetGooberManager().ActiveGooberCount(), drops);
    Run(1, 0.05);
    // Has to stop the test if it fails, since the loop below goes through the list by this number.
    ASSERT_EQ(int(area.ActiveMonsters().size() - before), monsters);
    for (int i = 0; i < monsters; ++i) {
        // New monsters are added at the end, so those of the reward begin at the old size.
        const Vector2 place = area.ActiveMonsters()[before + std::size_t(i)]->Position();
        EXPECT_TRUE(place.y > 325 && place.y < 800) << place.y;
    }
}

// The least and the greatest number are equal and the odds are 1, so the outcome is the same in
// each run.
constexpr const char* gold
    = R"({"reward": "gold_multiple", "odds": 1, "min": 100, "max": 100, "min_goobers": 3, "max_goobers": 3})";
constexpr const char* three = R"({"reward": "spawn_monster", "odds": 1, "min": 3, "max": 3, "monster_ids": [2001]})";
// With die_instantly it has left the list within the click, so the loop above doesn't run and the
// time is 0.
INSTANTIATE_TEST_SUITE_P(, Distractions,
    testing::Values(std::tuple{R"("path": 0)", gold, 1.1, 3, 0}, // falls and fades
        std::tuple{R"("path": 1, "die_instantly": true)", gold, 0.0, 3, 0},
        std::tuple{R"("path": 2)", gold, 1.05, 3, 0}, // on the ground
        std::tuple{R"("path": 3)", three, 1.05, 0, 3}));

// The ability begins before the first area does.
TEST_F(BattleParty, AnAbilityBringsDistractions)
{
    Logs = false;
    // No background is given a distraction here; the one that comes is named by the upgrade's
    // effect, "additional_distractions,1".
    Define(R"({"effect_key_defines": [{"effect_key_id": 3, "key": "additional_distractions",
            "param_names": "[int] distractions", "owner": "global"}],
        "upgrade_defines": [{"id": 1, "hero_id": 1001, "default_enabled": 1, "required_level": 1,
            "effect": "additional_distractions,1"}],
        "distraction_defines": [{"distraction_id": 1, "name": "Beast", "graphic_id": 20002, "type": 0,
            "properties": {"min_speed": 1, "max_speed": 1, "min_spawn_time": 8, "max_spawn_time": 9}}]})");
    Begin({.heroes = {{.id = 1001, .upgrades = {1}}}});
    // Past the latest spawn time of 9 seconds, and at a speed of 1 it can't have crossed the field
    // yet.
    Run(9.5);
    EXPECT_EQ(Party().Controller()->GetArea().GetDistractionController().ActiveDistractions().size(), 1u);
}
