/*
 * Checks a damage bonus that depends on who stands in the formation, a buff earned by being
 * attacked, a count of attackers and a shield given by the first heal after an attack. The tests
 * call a handler or fire battle events directly, then read the hero's keys. Where an ability waits
 * for her ultimate, Strike with 3002 stands between the events, so the order of the calls is what
 * is being checked.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/gelvanna/gelvanna_blessed_hammer_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_hammer_time_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Gelvanna : HeroArena {
    Gelvanna() : HeroArena("gelvanna", {.heroes = {{1001, 5, {10686, 10691}}, {1002}, {1003}}, .watched = true}) { }
};

}

TEST_F(Gelvanna, HerHammerIsBlessed)
{
    const Ref<Effect> effect = Grant(90121);
    const auto amount = [&] { return double(effect->GetEffectKeyAtIndex(1)->Amount()); };
    EXPECT_EQ(amount(), 440) << "two are good";
    FormationSlot& slot = *GetHero(1002).Slot();
    // Emptying the slot takes one of the two counted heroes away. The base is 400 and each counts
    // 20, so 440 becomes 420.
    slot.Init(nullptr);
    EXPECT_EQ(amount(), 420);
    auto* const hammer = ActiveEffectKeyHandler::GetHandler<GelvannaBlessedHammerHandler>(&hero);
    hammer->UltimateAttackActivated(100, 5);
    Run(4);
    hammer->UltimateAttackActivated(200, 5);
    Run(4);
    // Eight seconds in, the first bonus of 100 has run out after 5, while the second, begun at 4,
    // lasts until 9: 420 + 200 = 620.
    EXPECT_EQ(amount(), 620);
    Run(2);
    EXPECT_EQ(amount(), 420);
    effect->UnApplyDestroy();
    const Ref<Effect> plain = Grant(GetHero(1003), 90121);
    EXPECT_EQ(double(plain->GetEffectKeyAtIndex(1)->Amount()), 400) << "without the upgrade";
    plain->UnApplyDestroy();
}

TEST_F(Gelvanna, AttacksOnThoseWhomSheHealsMakeHerStronger)
{
    Monster& monster = Come({1000, 500});
    // Writes one sign per ultimate, "!" if the buff was on 2 seconds after it was made ready. An
    // attack on her covers two ultimates, not the third, which gives "!!.".
    const auto buffs = [this] {
        std::string buffed;
        for (int attack = 0; attack < 3; ++attack) {
            Strike(3002, 2);
            buffed += hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false) ? '!' : '.';
            Run(3);
        }
        return buffed;
    };
    const Ref<AttackDef> bite = New<AttackDef>();
    for (const std::int32_t id : {90122, 90125}) { // the second one's buff ends before the next attack
        const Ref<Effect> effect = Grant(id);
        Party().Events().FireHeroAttacked(GetHero(1002), monster, *bite, CritInstance());
        EXPECT_EQ(buffs(), "...");
        Party().Events().FireHeroAttacked(hero, monster, *bite, CritInstance());
        EXPECT_EQ(buffs(), "!!.");
        effect->UnApplyDestroy();
    }
}

TEST_F(Gelvanna, CountsHerAttackers)
{
    const Ref<Effect> effect = Grant(90123);
    std::vector<Monster*> monsters;
    for (const int x : {900, 1000, 1100, 1200})
        monsters.push_back(&Come({float(x), 500}));
    // Clears the slot before adding the wanted number, so calls don't build on each other. Reading
    // the last character works for counts of one digit.
    const auto most = [&](std::size_t attackers) {
        for (Monster* const monster : monsters)
            hero.Slot()->RemoveAttacker(*monster);
        for (std::size_t i = 0; i < attackers; ++i)
            hero.Slot()->AddAttacker(*monsters[i]);
        return GelvannaHammerTimeHandler::GetDescription(&hero).back();
    };
    EXPECT_EQ(most(3), '3');
    // The highest number is kept when attackers leave, until the area changes.
    EXPECT_EQ(most(1), '3');
    EXPECT_EQ(most(4), '4');
    most(0);
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(most(2), '2');
    most(0);
    effect->UnApplyDestroy();
}

TEST_F(Gelvanna, HerFirstHealShields)
{
    const Ref<Effect> effect = Grant(90124);
    Come({1000, 500});
    Hero& other = GetHero(1002);
    const auto heal = [&](double amount) {
        // The shield follows amount, not the 100 before it.
        Party().Events().FireHealApplied(hero, 100, amount, other);
        return other.TemporaryHP();
    };
    EXPECT_EQ(heal(10), 0) << "she hasn't attacked";
    Strike(3002, 5);
    EXPECT_EQ(heal(10), 10);
    EXPECT_EQ(heal(20), 10);
    Strike(3002, 5);
    // The result is 20 and not 30, so the new shield isn't added to the earlier 10.
    EXPECT_EQ(heal(20), 20);
    effect->UnApplyDestroy();
}
