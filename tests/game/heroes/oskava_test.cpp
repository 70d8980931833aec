/*
 * Checks a hero whose effect gives a hero a weapon that strikes along when an attack begins. The
 * tests report attacks to the slot instead of playing them, so the damage they measure comes from
 * the weapon, and they express it in multiples of an attack's own damage. The main scenario lives
 * in the fixture, so that it can run both watched and unwatched.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Oskava : HeroArena {
    // TEST_F needs a fixture without constructor arguments, hence the default here and the derived
    // fixture for the unwatched case.
    explicit Oskava(bool watched = true)
        : HeroArena("oskava", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void AttackBegins(std::int32_t id)
    {
        HeroAttackInstance& attack = BeginAttack(id);
        Place().OnHeroAttackStarted(Place(), attack);
        attack.FinishedUse();
    }
    // Does the same for the hero of another slot, with an attack instance made for that hero. The
    // slot must not be empty.
    void AttackBegins(FormationSlot& slot)
    {
        HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
            *Party().Controller(), slot.HeroGraphic(), *slot.GetHero(), *slot.GetHero()->OwnAttack(3001), true);
        slot.OnHeroAttackStarted(slot, attack);
        attack.FinishedUse();
    }
    // Holds only for a monster that came with the full 1e9 health.
    double Taken(const Monster& monster, std::int32_t attack) const
    {
        return static_cast<double>((1e9 - monster.Health()) / Damage(attack));
    }
    void ExpectWeaponStrikes()
    {
        const Ref<Effect> weapon = Grant(92190);
        AttackBegins(3001);
        // Nobody is there to be struck yet, so the weapon keeps its strike until the monster
        // comes.
        Run(3);
        Monster& monster = Come({1200, 500});
        AttackBegins(3002);
        Run(5);
        EXPECT_NEAR(Taken(monster, 3001), 1, 1e-6) << "it waited for somebody, and ignores ultimates";
        const Ref<Effect> bonuses = Grant(92191);
        AttackBegins(3001);
        Run(0.2);
        AttackBegins(3001);
        AttackBegins(3001);
        Run(10);
        // One strike from before and two new ones at 2 * 1.5 = 3 times the damage: 1 + 2 * 3 = 7.
        // The three attacks give only two strikes, as the last two begin at the same moment.
        EXPECT_NEAR(Taken(monster, 3001), 7, 1e-6) << "two strikes, each with 100% and 50%";
        bonuses->UnApplyDestroy();
        weapon->UnApplyDestroy();
        // With the effect gone, the weapon's graphic must have left the slot too.
        EXPECT_TRUE(Place().CompanionGraphics().empty());
    }
};

struct UnseenOskava : Oskava {
    UnseenOskava() : Oskava(false) { }
};

}

TEST_F(Oskava, HerWeaponStrikesWithTheHero)
{
    ExpectWeaponStrikes();
}

TEST_F(UnseenOskava, HerWeaponStrikesWithTheHero)
{
    ExpectWeaponStrikes();
}

TEST_F(Oskava, HerWeaponHeals)
{
    const Ref<Effect> weapon = Grant(92190), healing = Grant(92192);
    Come({1200, 500});
    std::vector<Hero*> near;
    for (FormationSlot* const slot : Place().Neighbors())
        if (slot->GetHero())
            near.push_back(slot->GetHero());
    // Without a neighbour the loop at the end would check nothing and the test would pass.
    ASSERT_FALSE(near.empty());
    // Low health leaves room for the healing of 7. The hero gets the same 10 to show that she is
    // left out.
    for (Hero* const one : near)
        one->SetHealth(10);
    hero.SetHealth(10);
    AttackBegins(3001);
    Run(3);
    for (Hero* const one : near)
        EXPECT_EQ(one->Health(), 17);
    EXPECT_EQ(hero.Health(), 10);
    healing->UnApplyDestroy();
    weapon->UnApplyDestroy();
}

TEST_F(Oskava, LeapsAndStrikesAll)
{
    Monster &near = Come({900, 500}), &distant = Come({1500, 700});
    Strike(92194, 0.7);
    // Caught in mid-leap, more than 50 from her place. By the end she must be back on it exactly.
    EXPECT_GT(Place().HeroGraphic().X(), Place().HeroGraphic().DefaultPosition.x + 50);
    Run(5);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    for (const Monster* const monster : {&near, &distant})
        EXPECT_NEAR(Taken(*monster, 92194), 1, 1e-6);
}

TEST_F(Oskava, HerBonusesAreForHerOwnWeapon)
{
    const Ref<Effect> weapon = Grant(92190), another = Grant(GetHero(1002), 92190), bonuses = Grant(92191);
    Monster& monster = Come({1200, 500});
    AttackBegins(*GetHero(1002).Slot());
    Run(5);
    // One plain strike by the other hero's weapon. Had the bonuses of 92191 reached it, the loss
    // would be three times as large.
    EXPECT_NEAR(static_cast<double>(1e9 - monster.Health()),
        static_cast<double>(GetHero(1002).AttackDamage(*hero.OwnAttack(3001))), 1e-3);
    bonuses->UnApplyDestroy();
    another->UnApplyDestroy();
    weapon->UnApplyDestroy();
}
