/*
 * Adds sparks to the jump attack, lit once the base class has begun the jump and put out before it
 * handles the landing. Deactivate puts them out too, for a jump that is broken off.
 */
#include "game/visuals/characters/heroes/lindrow_ultimate.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

void FormationCharacterAnimationLindrowUltimate::Jump(bool useChargeSequence)
{
    FormationCharacterAnimationJumpAttack::Jump(useChargeSequence);
    StartSparks();
}

void FormationCharacterAnimationLindrowUltimate::JumpDone()
{
    EndSparks();
    FormationCharacterAnimationJumpAttack::JumpDone();
}

void FormationCharacterAnimationLindrowUltimate::Deactivate(bool finished)
{
    EndSparks();
    FormationCharacterAnimationJumpAttack::Deactivate(finished);
}

void FormationCharacterAnimationLindrowUltimate::StartSparks()
{
    QuellaneGameInstance& party = character->GameController().GameInstance();
    // The base Jump may already have ended the attack, and the particle layer needs the figure's
    // parent to hang on.
    if (!Active() || party.IsHeadless() || !character->Parent())
        return;
    sparks = New<ParticleSystem>();
    sparks->SetParticleGraphic("Effect_LindrowLightningHit");
    sparks->SpawnRate = 1000;
    sparks->InitialVelocity = {};
    sparks->SetTimeToLive(0.5f);
    sparks->RotationJitter = 360;
    sparks->ScaleJitter = 0.6f;
    sparks->AlphaLerp.Add(1, 0);
    sparks->AlphaLerp.Add(0, 1);
    sparks->SetY(-75);
    // The particles' layer hangs beside the figure and the emitter on it, so sparks stay behind as
    // a trail while he flies.
    character->Parent()->addChild(&sparks->ParticleLayer());
    character->addChild(sparks);
    sparks->Activate(&party);
}

void FormationCharacterAnimationLindrowUltimate::EndSparks()
{
    // Taking the member out first makes the second call, from Deactivate after a landing, do
    // nothing.
    if (const Ref<ParticleSystem> ended = std::exchange(sparks, nullptr)) {
        ended->Deactivate();
        ended->RemoveFromParent();
    }
}

}
