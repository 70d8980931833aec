/*
 * Plays the ultimate sequence, completes the attack at its end, and only then looks for the hero's
 * active mastiff handler and has it transform.
 */
#include "game/visuals/characters/heroes/gaskol_ultimate.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/gaskol/gaskol_shadow_mastiff_handler.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationGaskolUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // The hero is fetched now, so the callback needs no attackInstance once Complete() has run.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this, hero = attackInstance->GetHero()] {
        Complete();
        if (auto* const mastiff = ActiveEffectKeyHandler::GetHandler<GaskolShadowMastiffHandler>(hero))
            mastiff->Transform();
    }));
}

}
