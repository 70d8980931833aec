/*
 * Gives three heroes Constitution scores of -5, 12 and 15, applies one effect whose source and
 * target are a monster, and checks who becomes weak: the highest at once, the middle one within 30
 * seconds, the lowest not at all.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Vespith : HeroArena {
    Vespith() : HeroArena("vespith") { }

    void SetConstitution(std::int32_t hero, std::int32_t to)
    {
        // The other five entries stay empty, so index 2 alone carries a score into the override.
        std::array<std::optional<std::int32_t>, 6> scores;
        scores[2] = to;
        GetHero(hero).OverrideAbilityScores(scores);
    }
};

}

TEST_F(Vespith, WeakensTheTough)
{
    SetConstitution(1001, -5);
    SetConstitution(1002, 12);
    SetConstitution(1003, 15);
    const auto weak = [this](std::int32_t id) { return GetHero(id).CheckHasEffect("weakness"_sym, false); };
    Monster& monster = Come({1200, 500});
    const Ref<Effect> effect
        = New<Effect>(Party().Controller(), &monster, OstvarsGameDataSet::Instance().GetEffectDefByID(90630), &monster);
    effect->CheckRequirementsAndApply();
    EXPECT_TRUE(weak(1003)) << "at once";
    // Long enough for repeated tries, so the middle score is checked after the wait and not at
    // once.
    Run(30);
    EXPECT_FALSE(weak(1001)) << "below the first threshold";
    EXPECT_TRUE(weak(1002)) << "after some tries";
    effect->UnApplyDestroy();
    EXPECT_FALSE(weak(1003));
}
