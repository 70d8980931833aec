/*
 * Covers extra attacks earned from another hero, attacks that repeat by chance and an ultimate
 * that rolls through a row of monsters. The first two tests measure an attack as a multiple of its
 * plain damage, so extra hits and bonus damage can be read from one number. The most extra attacks
 * made at once are kept in the user's stats, and the luck test uses that stat to work out how long
 * the rest must be.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/feswick/feswick_extra_attacks_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Feswick : HeroArena {
    Feswick() : HeroArena("feswick", {.heroes = {{1001, 5, {1123, 1127}}, {1002}, {1003}}, .watched = true}) { }

    // How many times his usual damage the monster gets.
    double Times(Hero& attacker, Monster& monster)
    {
        // The attack is started on the attacker's graphic, and five seconds are left for all its
        // parts to land before the lost health is divided by the damage of one hit.
        const Quad before = monster.Health();
        attacker.Slot()->HeroGraphic().Attack(attacker, *attacker.BaseAttack(), true);
        Run(5);
        return double((before - monster.Health()) / attacker.AttackDamage(*attacker.BaseAttack()));
    }
    std::int32_t MostParts() const { return UserData::Instance().StatHandler().FeswickExtraAttacks; }
};

}

TEST_F(Feswick, OthersEncourageHim)
{
    const Ref<Effect> effect = Grant(90131);
    const auto& handler = *effect->BaseEffectKey().GetActiveEffectKeyHandler<FeswickExtraAttacksHandler>();
    Monster& monster = Come({1000, 500});
    for (int i = 0; i < 2; ++i)
        Times(GetHero(1002), monster);
    EXPECT_EQ(handler.GetDescription(), "Next Attack: 1 Extra Attack, from 2 other Valdrun Attacks");
    // Six attacks by the other hero now earn two extra ones, so the total is 1 + 2 = 3. They are
    // spent by that attack, and the next is plain again.
    for (int i = 0; i < 4; ++i)
        Times(GetHero(1002), monster);
    EXPECT_NEAR(Times(hero, monster), 3, 1e-9);
    EXPECT_EQ(MostParts(), 2);
    EXPECT_NEAR(Times(hero, monster), 1, 1e-9);
    // Each monster has 10 health and takes 100, so the other hero gets three kills, worth 10%
    // each.
    for (int i = 0; i < 3; ++i)
        Come({1400, 500}, 10).DamageMonster(100, MonsterDamageCategory::DPS, &GetHero(1002));
    EXPECT_EQ(handler.GetExtraDamageDescription(), "30% Extra Damage, from 3 Valdrun Kills");
    EXPECT_NEAR(Times(hero, monster), 1.3, 1e-9);
    EXPECT_NEAR(Times(hero, monster), 1.15, 1e-9) << "half of it lingers";
    // The bonus is halved just once: 30%, then 15%, then nothing.
    EXPECT_NEAR(Times(hero, monster), 1, 1e-9);
    effect->UnApplyDestroy();
}

TEST_F(Feswick, GoesOnByLuck)
{
    const Ref<Effect> effect = Grant(90132);
    Monster& monster = Come({1000, 500});
    const float cooldown = hero.BaseAttack()->CooldownTime();
    // Three repeats are certain, which with the first blow makes at least 4. Further ones are
    // chance, so the checks below use the recorded count.
    EXPECT_GE(Times(hero, monster), 4) << "the first odds are 400, 200 and 100 %";
    // Each repeat costs two seconds: with 3 of them the cooldown is 6 seconds longer.
    EXPECT_EQ(hero.BaseAttack()->CooldownTime(), cooldown + 2 * float(MostParts()));
    EXPECT_EQ(hero.OverlayGraphics().size(), 1) << "his rest waits until he may attack again";
    LetAttack(1001);
    // Looks half a second before and after the rest ends. For 3 repeats that is at 5.5 and 6.5
    // seconds.
    Run(2 * MostParts() - 0.5);
    EXPECT_EQ(hero.OverlayGraphics().size(), 1);
    Run(1);
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    effect->UnApplyDestroy();
    EXPECT_EQ(hero.BaseAttack()->CooldownTime(), cooldown);
}

TEST_F(Feswick, RidesABarrel)
{
    // The monsters stand in his own row, where the barrel rolls.
    const auto come = [this](float x, double health) { return &Come({x, hero.Slot()->SlotPosition().y}, health); };
    Monster* const monsters[] = {come(900, 1e9), come(1150, 1e9), come(1300, 2e9), come(1600, 1e9)};
    const Quad damage = hero.AttackDamage(*hero.OwnAttack(90131));
    Strike(90131, 8);
    std::vector<double> times;
    for (const Monster* const monster : monsters)
        times.push_back(double((monster->MaxHealth() - monster->Health()) / damage));
    // The first is hit once, the next two twice, and the last, at 1600, is out of reach. Those hit
    // twice are also the ones slowed.
    EXPECT_EQ(times, std::vector<double>({1, 2, 2, 0}));
    const auto isSlow = [](Monster* monster) {
        return monster->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents);
    };
    EXPECT_TRUE(!isSlow(monsters[0]) && isSlow(monsters[1]) && isSlow(monsters[2]));
}
