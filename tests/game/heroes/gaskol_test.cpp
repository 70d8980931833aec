/*
 * Checks a claw ultimate that strikes several times, a second ultimate that changes the hero's
 * form, and abilities that make monsters bleed, weaken them or strengthen him. Longer scenarios
 * are fixture methods, so that the watched and the unseen arena run the same steps. Some tests let
 * time run through Strike, while others build single attacks or fire battle events themselves to
 * control exactly who hits whom.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/gaskol/gaskol_danger_sense_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t claws = 472, mastiff = 91350;

struct Gaskol : HeroArena {
    explicit Gaskol(bool watched = true, std::int32_t level = 5)
        : HeroArena("gaskol", {.heroes = {{1001, level}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Counts damage in units of one claw hit, and holds only for monsters that came with 1e9
    // health. The hit is valued at the hero's damage at the moment of the call.
    double Taken(const Monster& monster) const { return double((1e9 - monster.Health()) / Damage(claws)); }
    void StrikesThrice();
    void IsAMastiff();
};

struct GaskolUnseen : Gaskol {
    GaskolUnseen() : Gaskol(false) { }
};

// He has the upgrades for blood and for a tendril.
struct GaskolHungry : Gaskol {
    explicit GaskolHungry(bool watched = true) : Gaskol(watched, 7) { }
    void GoesOnAfterAKill();
};

struct GaskolHungryUnseen : GaskolHungry {
    GaskolHungryUnseen() : GaskolHungry(false) { }
};

}

void Gaskol::StrikesThrice()
{
    Monster& crab = Come({900, 450});
    Strike(claws, 0.2);
    EXPECT_TRUE(hero.BaseAttacksPaused() && hero.IsInvincible());
    Run(16);
    // The arena's own pause has to go first, or BaseAttacksPaused would stay true whatever the
    // claws did. No time runs afterwards, so no base attack adds to the three hits.
    LetAttack(1001);
    EXPECT_FALSE(hero.Attacking() || hero.BaseAttacksPaused() || hero.IsInvincible());
    EXPECT_NEAR(Taken(crab), 3, 1e-6);
}

TEST_F(Gaskol, StrikesThrice)
{
    StrikesThrice();
}

TEST_F(GaskolUnseen, StrikesThrice)
{
    StrikesThrice();
}

void GaskolHungry::GoesOnAfterAKill()
{
    const Ref<Effect> ability = Grant(91350);
    // With a thousandth of a point of health these fall to a single hit and supply the kills that
    // prolong the attack. The strong one survives and shows how many hits were still to come.
    for (std::int32_t i = 0; i < 4; ++i)
        Come({800, 450}, 1e-3);
    Monster& strong = Come({1000, 450});
    Strike(claws, 40);
    LetAttack(1001);
    EXPECT_FALSE(hero.Attacking() || hero.BaseAttacksPaused());
    EXPECT_GE(Taken(strong), 3);
    EXPECT_GE(UserData::Instance().StatHandler().GaskolFeralBunny, 2);
    ability->UnApplyDestroy();
}

TEST_F(GaskolHungry, GoesOnAfterAKill)
{
    GoesOnAfterAKill();
}

TEST_F(GaskolHungryUnseen, GoesOnAfterAKill)
{
    GoesOnAfterAKill();
}

void Gaskol::IsAMastiff()
{
    const Ref<Effect> ability = Grant(91350);
    const auto isStronger = [&] { return hero.CheckHasEffect("strength"_sym, false); };
    Come({900, 450});
    EXPECT_FALSE(isStronger());
    Strike(mastiff, 6);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(hero.HeroGraphic(), 20002);
    EXPECT_TRUE(isStronger());
    // The form is still on 6 seconds after the launch and gone after 18.
    Run(12);
    EXPECT_EQ(hero.HeroGraphic(), 20001);
    EXPECT_FALSE(isStronger());

    Strike(mastiff, 6);
    EXPECT_TRUE(isStronger());
    // This time the ability ends in the middle of the form, which must give back graphic and
    // strength at once, without any time running.
    ability->UnApplyDestroy();
    EXPECT_EQ(hero.HeroGraphic(), 20001);
    EXPECT_FALSE(isStronger());
}

TEST_F(Gaskol, IsAMastiff)
{
    IsAMastiff();
}

TEST_F(GaskolUnseen, IsAMastiff)
{
    IsAMastiff();
}

TEST_F(Gaskol, TattoosActOnMonsters)
{
    const Ref<Effect> blood = Grant(91351), infection = Grant(91352);
    Monster& crab = Come({900, 450});
    Monster& other = Come({1100, 550});
    const auto has = [](Monster& monster, Symbol key) {
        return monster.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault() != nullptr;
    };
    const auto bleeds = [&](Monster& monster) { return has(monster, "bleeding"_sym); };
    const auto isWeak = [&](Monster& monster) { return has(monster, "weakness"_sym); };
    Strike(claws, 10);
    EXPECT_TRUE(bleeds(crab) && !bleeds(other) && !isWeak(crab));
    // Both monsters attack him, but only the one that bleeds from his claws becomes weak. The
    // events are fired by hand because monsters called into the arena don't attack.
    Party().Events().FireHeroAttacked(hero, crab, *hero.BaseAttack(), {});
    Party().Events().FireHeroAttacked(hero, other, *hero.BaseAttack(), {});
    EXPECT_TRUE(isWeak(crab) && !isWeak(other));
    blood->UnApplyDestroy();
    infection->UnApplyDestroy();
    // Both marks sit on the monster, yet they must go when the hero's abilities end.
    EXPECT_FALSE(bleeds(crab) || isWeak(crab));
}

TEST_F(Gaskol, TattoosCountHits)
{
    // GrantBy makes the upgrade the source of the effect, which Grant doesn't do. The wound must
    // carry that same source.
    const Ref<Effect> blood = GrantBy(91354);
    Monster& crab = Come({900, 450});
    for (const std::int64_t hits : {1, 2, 3}) {
        // A new attack is begun for each hit, and its single point of damage leaves the crab
        // alive. The hits share one bleeding key whose stacks go 1, 2, 3.
        HeroAttackInstance& attack = BeginAttack(claws);
        attack.DamageMonsterTarget(&crab.TargetReference(), 1, 1);
        attack.FinishedUse();
        const EffectKey& wound
            = *crab.EffectKeys().GetEffectsByKey("bleeding"_sym, ParentMode::DontIncludeParents).FirstOrDefault();
        EXPECT_EQ(wound.ParentEffectKeyHandler().Stacks()->StackCount(), hits);
        EXPECT_EQ(wound.Source(), blood->Source()) << "the upgrade strengthens it";
    }
    blood->UnApplyDestroy();
}

TEST_F(Gaskol, IsStrongerAfterShieldingOthers)
{
    const Ref<Effect> ability = Grant(91353);
    const EffectKeyHandler& buff = *ability->GetEffectKeyAtIndex(1);
    EXPECT_FALSE(buff.IsApplied());
    // No monster is named as the cause, so the buff must come from the damage to his slot alone.
    Place().DamageHero(20, nullptr, HeroDamageType::Melee);
    EXPECT_TRUE(buff.IsApplied());
    Run(1.5);
    // The buff reports 3 at 1.5 seconds after the damage and has ended by 4.5.
    EXPECT_EQ(GaskolDangerSenseHandler::GetBuffDurationRemaining(&hero), 3);
    Run(3);
    EXPECT_FALSE(buff.IsApplied());
    ability->UnApplyDestroy();
}
