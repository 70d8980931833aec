/*
 * Matches each KeepInUse with at most one FinishedUse; LetGo empties the field first, so calling
 * it again does nothing.
 */
#include "game/battle/heroes/held_attack.h"

#include "game/battle/heroes/hero_attack_instance.h"

namespace game
{

HeldAttack::HeldAttack(HeroAttackInstance* held) : attack(held)
{
    if (held)
        held->KeepInUse();
}

void HeldAttack::LetGo()
{
    if (HeroAttackInstance* const held = std::exchange(attack, nullptr))
        held->FinishedUse();
}

}
