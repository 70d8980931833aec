/*
 * Tests charges gained when the hero is hit critically and used up by his own critical hits. The
 * description and the crit chance buff are always checked together, as the buff may exist only
 * while there are charges.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/effects/generic/ruby_invigoration_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct RubyInvigoration : HeroArena {
    RubyInvigoration() : HeroArena("ruby_invigoration") { }

    // Hides the Strike of HeroArena within this fixture. The target is marked as critical before
    // the damage, so the hit can be dealt as one.
    void Strike(bool critically)
    {
        HeroAttackInstance& attack = BeginAttack();
        if (critically)
            attack.AddCritMonsterTarget(monster.TargetReference());
        attack.DamageMonsterTarget(&monster.TargetReference(), 1, 1);
        attack.FinishedUse();
    }
    // Initialised after the HeroArena base, so the arena is ready when the monster comes.
    Monster& monster = Come({900, 500});
};

}

TEST_F(RubyInvigoration, LastsUntilHeHitsCritically)
{
    const Ref<Effect> ability = Grant(92760);
    const auto expect = [&](std::string_view charges) {
        EXPECT_EQ(RubyInvigorationHandler::GetDescription(&hero), "Ruby Invigoration Charges: " + std::string(charges));
        EXPECT_EQ(hero.CheckHasEffect("buff_base_crit_chance_mult"_sym, false), charges != "0");
    };
    const auto attacked = [&](Hero& whom, Quad crits) {
        Party().Events().FireHeroAttacked(whom, monster, *hero.BaseAttack(), {.CritHitCount = crits});
    };
    expect("0");
    attacked(hero, 0);
    expect("0");
    // Critical hits on the hero give a charge each; the one on hero 1002 gives none, hence 2 and
    // not 3.
    attacked(hero, 1);
    attacked(GetHero(1002), 1);
    attacked(hero, 1);
    expect("2");
    Strike(false);
    expect("2");
    Strike(true);
    expect("1");
    // Two critical hits meet a single charge: the second finds none, and the count stays at 0.
    Strike(true);
    Strike(true);
    expect("0");
    // Leaves a charge in place, so removal has to clear the buff as well as the text.
    attacked(hero, 1);
    ability->UnApplyDestroy();
    EXPECT_EQ(RubyInvigorationHandler::GetDescription(&hero), "");
    EXPECT_FALSE(hero.CheckHasEffect("buff_base_crit_chance_mult"_sym, false));
}
