/*
 * Checks a leaping slam that hits a monster twice, pushes it back and stuns it, and the overlay
 * that each variant of the attack shows on its target. Monsters come 150 to the right of his
 * place, and positions are measured from there. The tests run for a watched and an unwatched
 * party.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/overlay_def.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t slam = 92730;
constexpr std::int32_t dazingSlam = 92731;

struct SgtVanter : HeroArena, testing::WithParamInterface<bool> {
    SgtVanter() : HeroArena("sgt_vanter", {.heroes = {{1001, 5}, {1002}}, .watched = GetParam()}) { }

    // Lost health in units of one slam, for a monster that came with 1e9.
    double Dealt(const Monster& monster) const { return double((1e9 - monster.Health()) / Damage(slam)); }
};

}

TEST_P(SgtVanter, PushesBackAndSlamsDown)
{
    const Vector2 home = Place().SlotBasePosition();
    Monster& monster = Come(home + Vector2{150, 0});
    Strike(slam, 1);
    EXPECT_NEAR(Dealt(monster), 1, 1e-9);
    EXPECT_TRUE(monster.Stunned());
    Run(0.5);
    // It came at 150, so the first blow has pushed it by more than 150.
    EXPECT_GT(monster.X(), home.x + 300);
    EXPECT_GT(Place().HeroGraphic().X(), home.x + 200) << "he is there";
    Run(1);
    EXPECT_NEAR(Dealt(monster), 2, 1e-9);
    Run(4);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().X(), home.x);

    monster.KillMonster({.ForceKillNow = true});
    // Strikes with the field empty: he stays at home, yet the attack must still come to an end.
    Strike(slam, 1.6);
    EXPECT_EQ(Place().HeroGraphic().X(), home.x) << "nobody to leap at";
    Run(5);
    EXPECT_FALSE(hero.Attacking());
}

TEST_P(SgtVanter, StunsWithThePictureOfTheAttack)
{
    if (!GetParam())
        return; // nothing is drawn
    const auto shows = [](Monster& monster, std::int32_t graphic) {
        OverlayDef look;
        look.GraphicID = graphic;
        return monster.GetOverlay(look, false) != nullptr;
    };
    Monster& dazed = Come(Place().SlotBasePosition() + Vector2{150, 0});
    Strike(dazingSlam, 1);
    EXPECT_TRUE(shows(dazed, 92732));
    Run(6);
    dazed.KillMonster({.ForceKillNow = true});
    // A new monster is needed, as the first could still carry the overlay of the dazing slam.
    Monster& stunned = Come(Place().SlotBasePosition() + Vector2{150, 0});
    Strike(slam, 1);
    EXPECT_TRUE(stunned.Stunned());
    EXPECT_TRUE(shows(stunned, 1509)) << "not that of the attack before";
}

INSTANTIATE_TEST_SUITE_P(SeenAndUnseen, SgtVanter, testing::Bool());
