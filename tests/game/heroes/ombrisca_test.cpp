/*
 * Checks a hero who gathers spores in reserve, sends them onto monsters and hurts the monsters
 * through them. The first two tests play this out in the arena, both watched and unwatched, and
 * read the counts from the upgrade's handler. The last one drives a single spore by hand, without
 * the hero's handler.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Ombrisca : HeroArena, testing::WithParamInterface<bool> {
    Ombrisca() : HeroArena("ombrisca", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    // The result is dereferenced at once, so upgrade 3440 must be in force whenever this is
    // called.
    const OmbriscaSporeHandler& Spores() const
    {
        return *Party().HeroHandler().GetUpgradeHandler<OmbriscaSporeHandler>(3440);
    }
};

}

TEST_P(Ombrisca, SporesGrowAndGo)
{
    Run(21);
    EXPECT_EQ(Spores().NumReserveSpores(), 5);
    EXPECT_FALSE(hero.UltimateAttackEnabled);
    // The lower maximum cuts the reserve to 2 at once. No time passes before it is lifted, so just
    // these two are at hand when the monsters come.
    const Ref<Effect> fewer = Grant(92280);
    EXPECT_EQ(Spores().GetEffectDescription(false), "Current Spores: 2\nMax Spores: 2");
    fewer->UnApplyDestroy();

    Come({700, 500}, 1e9, true);
    Monster& other = Come({1900, 500});
    Run(2.5);
    EXPECT_EQ(Spores().NumMonsterSpores(), 2);
    EXPECT_EQ(Spores().SporesUsedThisArea(), 2);
    EXPECT_TRUE(hero.UltimateAttackEnabled);
    Run(12);
    EXPECT_EQ(Spores().NumMonsterSpores(), 3) << "no more on a boss, the other is too far";
    // With the longer reach the monster at 1900 gets a spore too, which makes 3 + 1 = 4. Its death
    // takes that one away again.
    const Ref<Effect> farther = Grant(92281);
    Run(2);
    EXPECT_EQ(Spores().NumMonsterSpores(), 4);
    farther->UnApplyDestroy();
    other.KillMonster({.ForceKillNow = true});
    EXPECT_EQ(Spores().NumMonsterSpores(), 3);
    hero.KillHero(false);
    EXPECT_EQ(Spores().NumReserveSpores(), 0);
    hero.RestoreHealth(false);
    // Taking the hero out of the slot and putting her back must clear the spores on monsters as
    // well.
    Place().Init(nullptr);
    Place().Init(&hero);
    EXPECT_EQ(Spores().NumMonsterSpores(), 0);
    EXPECT_FALSE(hero.UltimateAttackEnabled);
    Run(2);
    // Counts the living objects themselves, so a spore that the handler has forgotten but
    // something still holds would show here.
    EXPECT_EQ(base::Object::Count<OmbriscaSpore>(), 0u);
}

TEST_P(Ombrisca, SporesHurtAndBurst)
{
    Monster& monster = Come({700, 500});
    const auto strengthened = New<Effect>(Party().Controller(), &hero,
        EffectDef::GetEffectDefFromString("monster_increase_speed_ombrisca_spore_remove,50"), &monster);
    strengthened->CheckRequirementsAndApply();
    // While the monster is indestructible no spore settles on it, even in 6 seconds. Once that
    // ends, one arrives within 2.
    monster.SetIndestructable("test"_sym, true);
    Run(6);
    EXPECT_EQ(Spores().NumMonsterSpores(), 0) << "nothing can harm it";
    monster.SetIndestructable("test"_sym, false);
    Run(2);
    ASSERT_EQ(Spores().NumMonsterSpores(), 1);
    // The first spore to settle ends the effect that was put on the monster above.
    EXPECT_FALSE(strengthened->EffectActive());
    Hit(monster, 1000);
    Run(5);
    // The hit accounts for 1000, and the loss is a quarter more than that.
    EXPECT_NEAR(1e9 - double(monster.Health()), 1250, 1);

    const double before = double(monster.Health());
    Strike(92282, 5);
    EXPECT_NEAR((before - double(monster.Health())) / double(Damage(92282)), 1.2, 1e-3);
    EXPECT_FALSE(hero.Attacking());
}

TEST_P(Ombrisca, ShotSporesLeaveFromTheirPlace)
{
    const auto spore = New<OmbriscaSpore>(7218);
    spore->SetPosition({500, 300});
    spore->FlyTo(Come({900, 500}).TargetReference());
    // The flight is broken off before it has moved at all, so the spore must already know its
    // starting point and stay at 500, 300.
    spore->Follow(nullptr); // before the first step of the flight
    EXPECT_NEAR(spore->X(), 500, 1);
    EXPECT_NEAR(spore->Y(), 300, 1);
    spore->Leave();
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Ombrisca, testing::Bool());
