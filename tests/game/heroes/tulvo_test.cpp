/*
 * Tests a healing that is set off when monsters begin to attack and then needs a cooldown. The
 * cooldown is read from the description, which is empty once the healing is ready again.
 */
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/heroes/tulvo/tulvo_healing_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tulvo : HeroArena {
    Tulvo() : HeroArena("tulvo") { }
};

}

TEST_F(Tulvo, HealsEverybodyWhenMonstersBeginToAttack)
{
    const Ref<Effect> ability = Grant(91970);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<TulvoHealingHandler>(&hero);
    Hero& hurt = GetHero(1002);
    const auto attack = [&] { // begins anew
        // Health is reset to 1 first, so the returned difference is exactly what this attack
        // healed.
        hurt.SetHealth(1);
        Party().Controller()->GetFormation().OnAttackingMonstersChanged(1, 0, 0, 0);
        return hurt.Health() - 1;
    };
    EXPECT_EQ(attack(), 25);
    EXPECT_EQ(handler.GetDescription(), "Healing Cooldown: 1 minute 5 seconds");
    Run(35.5);
    EXPECT_EQ(attack(), 0);
    // Of 65 seconds 29.5 are left, shown rounded up.
    EXPECT_EQ(handler.GetDescription(), "Healing Cooldown: 30 seconds");
    Place().Init(nullptr);
    Run(20);
    Place().Init(&hero);
    // The 20 seconds without a slot don't count, so the remaining 29.5 need the 31 that follow.
    EXPECT_EQ(handler.GetDescription(), "Healing Cooldown: 30 seconds") << "while he was benched";
    Run(31);
    EXPECT_EQ(handler.GetDescription(), "");
    EXPECT_EQ(attack(), 25);
    EXPECT_TRUE(ability->HasTimer());
    ability->UnApply();
    EXPECT_FALSE(ability->HasTimer()) << "it comes back without a cooldown";
}
