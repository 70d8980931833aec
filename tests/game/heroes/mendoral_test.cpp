/*
 * Checks grease puddles that slow monsters, can be set alight and go when the formation changes.
 * Both tests grant the same ability, pause the background before monsters arrive and then strike
 * with the grease attack. The second goes on to a fire attack, which needs the puddle that the
 * first attack left behind.
 */
#include "game/effects/heroes/mendoral/grease_puddle.h"
#include "game/effects/heroes/mendoral/mendoral_grease_handler.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/visuals/background/paralax_background.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Mendoral : HeroArena {
    Mendoral() : HeroArena("mendoral") { }

    static bool Has(Monster& monster, Symbol key)
    {
        return monster.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
    }
};

}

TEST_F(Mendoral, GreaseIsAsGoodWhereNobodySeesIt)
{
    Party().SetHeadlessGameMode(false);
    const Ref<Effect> effect = Grant(90191);
    GetArea().GetParalaxBackground().Pause("test"_sym);
    Monster& monster = Come({1000, 500});
    Strike(443, 6);
    EXPECT_TRUE(Has(monster, "monster_speed_reduce"_sym));
    // Counted while the slowdown is still on the monster, so a lower number afterwards shows that
    // its effects ended although it wasn't killed.
    const std::int32_t running = Effect::NumActiveEffects();
    GetArea().DeactivateMonster(monster);
    EXPECT_LT(Effect::NumActiveEffects(), running) << "a monster that leaves alive takes them with it";
    effect->UnApplyDestroy();
}

TEST_F(Mendoral, SetsHisGreaseOnFire)
{
    const Ref<Effect> effect = Grant(90191);
    EXPECT_EQ(MendoralGreaseHandler::GetMaxGreasePuddleCount(&hero), 1);
    GetArea().GetParalaxBackground().Pause("test"_sym);
    Monster& monster = Come({1000, 500});
    Monster& far = Come({1400, 500});
    Strike(443, 6);
    EXPECT_TRUE(Has(monster, "monster_speed_reduce"_sym));
    EXPECT_FALSE(Has(far, "monster_speed_reduce"_sym));
    // With a limit of 1, a second strike must replace the puddle instead of leaving two.
    Strike(443, 6);
    EXPECT_EQ(base::Object::Count<GreasePuddle>(), 1u) << "the oldest is gone";
    const Quad damage = Damage(444);
    const Quad before = monster.Health();
    Strike(444, 35);
    // The hit counts 1 and the fire 31 thirtieths, about 2.033 times the damage measured before
    // the strike. The monster at 1400 stays unhurt.
    EXPECT_NEAR(double((before - monster.Health()) / damage), 1 + 31.0 / 30, 1e-9) << "the hit and the fire";
    EXPECT_EQ(far.Health(), far.MaxHealth());
    // Emptying another hero's slot is enough to remove the puddle, and the slowdown goes with it.
    GetHero(1003).Slot()->Init(nullptr);
    Run(2);
    EXPECT_EQ(base::Object::Count<GreasePuddle>(), 0u);
    EXPECT_FALSE(Has(monster, "monster_speed_reduce"_sym));
    effect->UnApplyDestroy();
}
