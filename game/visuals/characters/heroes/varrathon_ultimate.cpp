/*
 * Plays the ultimate sequence up to the handler's transition frame, then completes and lets the
 * handler turn the hero into the monster it chose at the start.
 */
#include "game/visuals/characters/heroes/varrathon_ultimate.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationVarrathonUltimate::Start(const AttackRun& run)
{
    using Imitation = VarrathonPerfectImitationHandler;
    FormationCharacterAnimationAttack::Start(run);
    const Weak<Imitation> imitation = ActiveEffectKeyHandler::GetHandler<Imitation>(attackInstance->GetHero());
    const Ref<MonsterDef> monster = imitation ? imitation->ChooseMonster() : nullptr;
    // Without the handler or a monster to imitate there is nothing to play.
    if (!monster)
        return Complete();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this, imitation, monster] {
        Complete();
        // The handler is held weakly and may have gone while the sequence ran.
        if (imitation)
            imitation->Imitate(*monster);
    }),
        engine::Drawable::PlayMode::Forwards, 0, Imitation::TransitionFrame);
}

}
