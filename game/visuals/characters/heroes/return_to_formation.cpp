/*
 * Sends the figure in a jump to its default position and, once it has landed, puts it in the idle
 * pose before the run completes.
 */
#include "game/visuals/characters/heroes/return_to_formation.h"

#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float speed = 10000, height = 100;

}

void FormationCharacterAnimationReturnToFormation::Start(const AttackRun& attackRun)
{
    FormationCharacterAnimationAttack::Start(attackRun);
    JumpTo(character->DefaultPosition, speed, height,
        {.OnArrived = Bind<&FormationCharacterAnimationReturnToFormation::Arrived>(this)});
}

void FormationCharacterAnimationReturnToFormation::Arrived()
{
    Idle();
    Complete();
}

}
