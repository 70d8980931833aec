/*
 * Follows one monster through repeated strikes by the hero, watching the mark's strength and the
 * grievous stacks grow together. The fixture grants both effects before the test body runs, so the
 * first strike already finds them active. Later the test raises her crit damage, brings a second
 * monster and kills her, to see which values are fixed when the mark is given and which end with
 * her.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/davrienne/davrienne_grievous_wounds_handler.h"
#include "game/effects/heroes/davrienne/davrienne_mark_for_death_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Davrienne : HeroArena {
    Davrienne() : HeroArena("davrienne") { }

    const Ref<Effect> marks = Grant(90181);
    const Ref<Effect> woundsEffect = Grant(90182);
};

}

TEST_F(Davrienne, WoundsThoseWhomSheMarks)
{
    Monster& monster = Come({1000, 500});
    const auto& wounds = *woundsEffect->BaseEffectKey().GetActiveEffectKeyHandler<DavrienneGrievousWoundsHandler>();
    const auto isMarked = [&] { return DavrienneMarkForDeathHandler::IsMonsterMarkedForDeath(&hero, monster); };
    const auto strength = [&monster] {
        const EffectKey* const mark
            = monster.EffectKeys()
                  .GetEffectsByKey("increase_monster_damage_taken"_sym, ParentMode::DontIncludeParents)
                  .FirstOrDefault();
        return mark ? double(mark->GetDefaultComputedAmount()) : 0;
    };
    const auto crit = double(hero.CritDamagePercent());
    ASSERT_EQ(crit, 200);
    EXPECT_EQ(DavrienneMarkForDeathHandler::GetDebuffAmount(&hero), crit);
    // A crit chance of 100 keeps luck out of the strikes that follow.
    const Ref<Effect> crits
        = Apply(hero, *Json::Parse(R"({"effect_string": "attack_crit_chance,100", "chance": 100})"));
    Strike(3002, 3);
    EXPECT_TRUE(isMarked());
    EXPECT_EQ(strength(), crit);
    // The first strike only marked the monster. The next ones bring the stacks to 1, 2 and 2
    // again, so two is the cap, and the strength goes from 200 to 220 and then stays at 242.
    for (const int count : {1, 2, 2}) {
        Strike(3002, 3);
        EXPECT_EQ(wounds.GetGrievousStacksOnMonster(monster), count);
        EXPECT_NEAR(strength(), crit * std::pow(1.1, count), 1e-6);
    }
    const Ref<Effect> stronger = Apply(hero, *Json::Parse(R"({"effect_string": "buff_base_crit_damage_add,50"})"));
    Monster& other = Come({1200, 500});
    Hit(other);
    // A mark given now would be worth 250, but the one already on the first monster still counts
    // from 200.
    EXPECT_EQ(DavrienneMarkForDeathHandler::GetDebuffAmount(&hero), 250);
    EXPECT_NEAR(strength(), crit * 1.21, 1e-6) << "as she was when she gave it";
    hero.KillHero(true);
    stronger->UnApplyDestroy();
    EXPECT_FALSE(isMarked());
    EXPECT_EQ(wounds.GetGrievousStacksOnMonster(monster), 0);
    crits->UnApplyDestroy();
}
