/*
 * Tests a damage bonus that grows with the number of monsters stunned by one strike. The test adds
 * a monster before each strike, sums the bonus found on the hero and then lets time pass until the
 * bonus is gone.
 */
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/mhurradin/mhurradins_will_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Torskald : HeroArena {
    Torskald() : HeroArena("torskald") { }
};

}

TEST_F(Torskald, StunningManyMakesHimStrong)
{
    const Ref<Effect> effect = Grant(90171);
    const auto& will = *effect->BaseEffectKey().GetActiveEffectKeyHandler<MhurradinsWillHandler>();
    // Adds up the keys on the hero himself without those of his parents, so only bonuses placed
    // directly on him count.
    const auto buff = [this] {
        Quad sum = 0;
        for (const EffectKey* const key :
            hero.EffectKeys().GetEffectsByKey("hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents))
            sum += key->GetDefaultComputedAmount();
        return double(sum);
    };
    Come({900, 500});
    Strike(90171, 2);
    EXPECT_EQ(buff(), 0) << "one isn't enough";
    Come({1000, 500});
    Strike(90171, 2);
    EXPECT_EQ(buff(), 20);
    Come({1100, 500});
    Strike(90171, 2);
    // Two stunned monsters brought 20 and three more bring 30: 10 for each of the 5 stacks.
    EXPECT_EQ(buff(), 50);
    EXPECT_TRUE(will.GetDescription().starts_with("Current Stacks: 5\nTotal Bonus: 50%\nTime Remaining: "))
        << will.GetDescription();
    Run(5);
    // Each strike's share runs out by itself. The 20 of the second strike are gone, while the 30
    // of the third last a little longer.
    EXPECT_EQ(buff(), 30);
    Run(5);
    EXPECT_EQ(buff(), 0);
    effect->UnApplyDestroy();
}
