/*
 * Plays the ultimate sequence and completes the attack at its end, striking nobody itself.
 */
#include "game/visuals/characters/heroes/sevrith_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationSevrithUltimate::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    // Frame events still set on the graphic would otherwise fire during the pose.
    Graphic().ClearFrameEvents();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationSevrithUltimate::Deactivate(bool finished)
{
    // Done for an interrupted pose as well, as `finished` isn't asked.
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
