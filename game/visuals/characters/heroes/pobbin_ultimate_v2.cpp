/*
 * Plays the attack's first frame sequence and completes when it ends. The list of sequences must
 * not be empty, as front() is called on it.
 */
#include "game/visuals/characters/heroes/pobbin_ultimate_v2.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationPobbinUltimateV2::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(), Bind(this, [this] { Complete(); }));
}

}
