/*
 * Charges the hero's power armor first, then plays the first frame sequence of the attack, whose
 * damage goes to all struck targets. The base class drives the run and calls back for the damage
 * and for the end, which also puts him back into formation if the attack's data asks for it.
 */
#include "game/visuals/characters/heroes/fezzork_ultimate.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/fezzork/fezzork_power_armor_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationFezzorkUltimate::Start(const AttackRun& run)
{
    constexpr std::int32_t rechargingAttack = 324;
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    auto* const armor = ActiveEffectKeyHandler::GetHandler<FezzorkPowerArmorHandler>(attackInstance->GetHero());
    // Attack 324 recharges the armor, and another attack with this animation overcharges it. A
    // hero without the handler only strikes.
    if (armor && attackDef->ID == rechargingAttack)
        armor->Recharge();
    else if (armor)
        armor->Overcharge();
    if (!Active())
        return; // the launcher has put him back into his idle pose
    // Last, since a short sequence ends the attack at once.
    DoAnimationSequence(
        *attackDef->AnimationInfo()->AttackFrameSequences.front(), Bind(this, [this] { Complete(); }), &targets);
}

void FormationCharacterAnimationFezzorkUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamageToAll(struck);
    // Dealing damage can end the run, so the finish is reported only while there is still an
    // attack instance.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationFezzorkUltimate::Deactivate(bool finished)
{
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
