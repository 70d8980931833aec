/*
 * Starts the base attack and completes it within the same call.
 */
#include "game/visuals/characters/heroes/vorthane_ultimate.h"

namespace game
{

void FormationCharacterAnimationVorthaneUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    Complete();
}

}
