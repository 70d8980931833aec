/*
 * Plays the first of the attack's frame sequences and completes the run when it ends, whether
 * finished or not; that list must not be empty.
 */
#include "game/visuals/characters/heroes/dulver_ultimate.h"

#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void FormationCharacterAnimationDulverUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    PlayWithManagedCallback(Graphic(),
        GetAnimationDrawableSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front()),
        Bind(this, [this](bool) { Complete(); }));
}

}
