/*
 * Plays the ultimate, whose end completes the attack, and has the hero's imp handler switch to the
 * sacrifice and summon the imps.
 */
#include "game/visuals/characters/heroes/tazrani_ultimate_summon.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationTazraniUltimateSummon::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Comes before the handler is looked up, so the attack completes without one too.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
    auto* const imps = ActiveEffectKeyHandler::GetHandler<TazraniImpHandler>(attackInstance->GetHero());
    if (!imps)
        return;
    imps->SetSacrificeUltimate();
    imps->SummonImpsSoon();
}

}
