/*
 * Follows a gaze that wanders over the party and an attack struck from the middle of the play
 * area, in a watched and an unwatched game. The first test asks the handler for its target after
 * each stretch of time, then benches heroes to see what it does without them. The second compares
 * a near and a far monster while the attack runs and after it has ended.
 */
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/lioma/lioma_echoes_of_morivex_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Lioma : HeroArena, testing::WithParamInterface<bool> {
    Lioma() : HeroArena("lioma", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }
};

}

TEST_P(Lioma, GazeMeetsEverybodyAndReturns)
{
    const Ref<Effect> others = Grant(92011), ability = Grant(92010);
    const auto& gaze = *ActiveEffectKeyHandler::GetHandler<LiomaEchoesOfMorivexHandler>(&hero);
    const EffectKeyHandler& buff = *ability->GetEffectKeyAtIndex(1);
    EXPECT_EQ(buff.Amount(), 30);
    // With three heroes a round has three steps: one of the others, the remaining one, then
    // herself. The gaze stacks go 1, 2, 0, and on her own turn the buff has 3. Repeating it shows
    // that the cycle starts afresh.
    for (std::int32_t round = 0; round < 3; ++round) {
        IEffectOwner* const first = gaze.NewGazeTarget();
        EXPECT_TRUE(first && first != &hero);
        EXPECT_EQ(gaze.GetCurrentGazeStacks(), 1);
        Run(2.1);
        IEffectOwner* const second = gaze.NewGazeTarget();
        EXPECT_TRUE(second && second != &hero && second != first);
        EXPECT_EQ(gaze.GetCurrentGazeStacks(), 2);
        Run(2.1);
        EXPECT_EQ(gaze.NewGazeTarget(), &hero);
        EXPECT_EQ(gaze.GetCurrentGazeStacks(), 0);
        EXPECT_EQ(buff.Stacks()->StackCount(), 3);
        Run(2.1);
    }
    Place().Init(nullptr);
    // While she is off the slot the target must stand still, however much time passes.
    const IEffectOwner* const last = gaze.NewGazeTarget();
    Run(5);
    EXPECT_EQ(gaze.NewGazeTarget(), last) << "she is benched";
    Place().Init(&hero);
    Run(1);

    // Leaves her alone in the formation, so there is nobody to look at and the target becomes
    // null.
    for (FormationSlot* const slot : Party().Controller()->GetFormation().Slots())
        if (slot != &Place())
            slot->Init(nullptr);
    Run(7);
    EXPECT_FALSE(gaze.NewGazeTarget());
    // An unwatched game counts as 0 here, and its screen is not touched.
    const auto figures
        = [&] { return GetParam() ? Party().Controller()->GameScreen().CharacterLayer().NumChildren() : 0; };
    const std::int32_t before = figures();
    ability->UnApplyDestroy();
    EXPECT_EQ(figures(), before) << "no ray without a target";
    others->UnApplyDestroy();
}

TEST_P(Lioma, CommunesAndStrikesAllThatAreNear)
{
    const Vector2 middle = Party().Controller()->PlayAreaRect().PlayArea().Center();
    Monster &near = Come(middle + Vector2{200, 0}), &far = Come(middle + Vector2{400, 0});
    const auto isGifted = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents)
            && monster.EffectKeys().HasEffect("strength"_sym, ParentMode::DontIncludeParents);
    };
    // After 6 seconds both monsters have their keys but no damage, and her figure is in the
    // middle. The blow falls later and reaches the monster at 200 but not the one at 400.
    Strike(92012, 6);
    EXPECT_TRUE(isGifted(near) && isGifted(far));
    EXPECT_EQ(near.Health(), 1e9);
    EXPECT_NEAR(Place().HeroGraphic().X(), middle.x, 1);
    Run(15);
    EXPECT_EQ(1e9 - near.Health(), Damage(92012));
    EXPECT_EQ(far.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking() || isGifted(near) || isGifted(far));
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    Run(2);
}

INSTANTIATE_TEST_SUITE_P(Party, Lioma, testing::Bool());
