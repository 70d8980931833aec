/*
 * Plays the figure's ultimate sequence and completes when it ends. Deactivate puts the graphic
 * back to normal before the base class closes the attack.
 */
#include "game/visuals/characters/heroes/pesk_ultimate.h"

#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationPeskUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationPeskUltimate::Deactivate(bool finished)
{
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
