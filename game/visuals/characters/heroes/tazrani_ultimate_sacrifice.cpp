/*
 * Plays the ultimate and leaves the strike to the hero's imp handler, which gets the target, speed
 * and radii and reports back through Done. Without a handler or a target only the animation runs,
 * and its end completes the attack. The flag isImpSent ties Start to Deactivate: what the first
 * queues, the second activates.
 */
#include "game/visuals/characters/heroes/tazrani_ultimate_sacrifice.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"
#include "game/visuals/characters/attack_run.h"

namespace game
{

void FormationCharacterAnimationTazraniUltimateSacrifice::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    auto* const imps = ActiveEffectKeyHandler::GetHandler<TazraniImpHandler>(attackInstance->GetHero());
    if (!imps || targets.empty() || !targets.front()->Target) {
        PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
        return;
    }
    // Without a callback, since the attack has to last until Done is called, even if the sequence
    // is over sooner.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate());
    // Stays queued until the imp has struck, and the other ultimate follows.
    isImpSent = true;
    attackDef->Queue();
    attackDef->SetCooldownTimer(0);
    const Json& data = attackDef->AnimationInfo()->AllData;
    imps->SacrificeOtherImp({.Attack = HeldAttack(attackInstance),
        .Target = targets.front()->Target,
        .Speed = SafeRead::Float(data, "imp_speed"_sym),
        .ExplodeDistance = SafeRead::Float(data, "explode_radius"_sym),
        .Radius = static_cast<float>(attackDef->AOERadius),
        .Done = WhileRunning([this] { Complete(); })});
}

void FormationCharacterAnimationTazraniUltimateSacrifice::Deactivate(bool finished)
{
    // Clearing the flag while reading it gives one Activate for each imp sent, and none after a
    // run without an imp.
    if (std::exchange(isImpSent, false))
        attackDef->Activate(); // its cooldown counts if no other ultimate has followed
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
