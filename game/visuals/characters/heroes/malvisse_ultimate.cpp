/*
 * Lets night fall, strikes the targets in one damage frame and lifts the night when the attack
 * ends. Start ties Strike to the damage frame and completes the attack with the end of the
 * sequence. Deactivate lifts the night whether the attack finished or not.
 */
#include "game/visuals/characters/heroes/malvisse_ultimate.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/nightfall.h"

namespace game
{

void FormationCharacterAnimationMalvisseUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    OstvarsGameController& party = character->GameController();
    if (!party.GameInstance().IsHeadless()) {
        // Made at the first start and kept, so that a later start lets the same night fall again.
        if (!night)
            night = New<Nightfall>(party, 220 / 360.f, 280 / 360.f, 0.8f, Nightfall::Clouds::Smoke);
        night->Fall();
    }
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(
        sequencesDef->Ultimate(), attackDef->AnimationInfo()->DamageFrame(), WhileRunning([this] { Strike(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationMalvisseUltimate::Strike()
{
    DoDamage(targets);
    ShakeOnHit();
    // A hit may end the attack, so attackInstance is asked before each one.
    for (std::size_t i = 0; i < targets.size() && attackInstance; ++i)
        DealDamage(*targets[i]);
    DoDamageFinished();
}

void FormationCharacterAnimationMalvisseUltimate::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    if (night)
        night->Lift();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
