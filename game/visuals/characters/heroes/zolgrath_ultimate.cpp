/*
 * Plays the first of the attack's frame sequences on the figure and completes the attack from that
 * playback's callback; it deals no damage and sets no timer of its own.
 */
#include "game/visuals/characters/heroes/zolgrath_ultimate.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationZolgrathUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    PlayWithManagedCallback(Graphic(),
        GetAnimationDrawableSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front()),
        WhileRunning([this] { Complete(); }));
}

}
