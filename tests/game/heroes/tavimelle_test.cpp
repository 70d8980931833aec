/*
 * Checks that a boss in the field changes the hero's run of attacks. Game time runs in steps of
 * 0.1 seconds while her attacks are noted, so whole sequences can be compared.
 */
#include "game/battle/active_campaign_data.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tavimelle : HeroArena {
    Tavimelle() : HeroArena("tavimelle", {.heroes = {{1001, 5}}, .watched = true}) { }

    // Her next two attacks.
    std::vector<std::int32_t> Attacks()
    {
        std::vector<std::int32_t> attacks;
        for (double left = 8; left > 0; left -= 0.1) {
            Run(0.1);
            // An attack that repeats is noted once, so {3001} may be several of them.
            if (hero.Attacking() && (attacks.empty() || attacks.back() != hero.BaseAttack()->ID))
                attacks.push_back(hero.BaseAttack()->ID);
        }
        return attacks;
    }
};

}

TEST_F(Tavimelle, GoesForTheBoss)
{
    const Ref<Effect> effect = Grant(90141);
    Monster& monster = Come({900, 500});
    LetAttack(1001);
    using Attacks = std::vector<std::int32_t>;
    EXPECT_EQ(this->Attacks(), Attacks({3001}));
    const Monster& boss = Come({1400, 500}, 1e9, true);
    const Quad before = monster.Health();
    EXPECT_EQ(this->Attacks(), Attacks({3001, 610, 3001}));
    EXPECT_LT(monster.Health(), before);
    // What the boss loses is worth 4 seconds of the ultimate damage per second.
    const Quad tick = Party().Controller()->ActiveCampaign().UltimateDamageDPS() * 4;
    EXPECT_EQ(double((boss.MaxHealth() - boss.Health()) / tick), 1);
    effect->UnApplyDestroy();
}
