/*
 * Checks that the granted effect reaches the hero too, but not at once: weakness appears within
 * 2.1 seconds and goes when the effect is unapplied.
 */
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct DiscordantMelodies : HeroArena {
    DiscordantMelodies() : HeroArena("discordant_melodies") { }
};

}

TEST_F(DiscordantMelodies, ReachAllTargets)
{
    const Ref<Effect> effect = Grant(90811);
    const auto weak = [this] { return hero.CheckHasEffect("weakness"_sym, false); };
    EXPECT_FALSE(weak());
    Run(2.1);
    EXPECT_TRUE(weak());
    effect->UnApplyDestroy();
    EXPECT_FALSE(weak());
}
