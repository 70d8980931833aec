/*
 * Sends Mirrick away and lets the partner strike instead. Start queues the damage for the first
 * target and waits until the partner is loaded. DropIn then plays Mirrick's exit and leaps the
 * partner in, and the landing hands over to PartnerAttacks. PartnerStrikes deals the damage round
 * the target.
 */
#include "game/visuals/characters/heroes/mirrick_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

FormationCharacterAnimationMirrickUltimate::FormationCharacterAnimationMirrickUltimate(FormationCharacter& character)
    : FormationCharacterAnimationPartnerUltimate(character, 1)
{
}

void FormationCharacterAnimationMirrickUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationPartnerUltimate::Start(run);
    // DropIn and PartnerStrikes use the first target without asking again.
    if (targets.empty() || !targets.front()->Target)
        return Stop();
    targets.front()->QueuedDamage = attackInstance->QueueDamage(*targets.front(), dmg, 1, characterTarget);
    WhenPartnerLoaded(WhileRunning([this] { DropIn(); }));
}

void FormationCharacterAnimationMirrickUltimate::DropIn()
{
    constexpr std::int32_t gone = 20; // the frame in which Mirrick has disappeared
    // Plays from frame 0 to 20 and no further.
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), {}, engine::Drawable::PlayMode::Forwards, 0, gone);

    const Json& data = attackDef->AnimationInfo()->AllData;
    MonsterTarget& target = *targets.front()->Target;
    ShowPartner({target.X() - 100, -200});
    // The leap gets the target itself and not a point, and its callback carries the partner along.
    // It starts from where ShowPartner has just put the partner, 100 to the left of the target, so
    // that call has to come first.
    leapIn.Start(partner->Position(), target, 0, SafeRead::Float(data, "weffel_jump_in_speed"_sym),
        WhileRunning([this, back = SafeRead::Float(data, "weffel_jump_back_speed"_sym)] { PartnerAttacks(back); }),
        WhileRunning([this] { MovePartner({leapIn.X(), leapIn.Y()}); }));
}

void FormationCharacterAnimationMirrickUltimate::PartnerStrikes()
{
    const float radius = SafeRead::Float(attackDef->AnimationInfo()->AllData, "aoe_radius"_sym);
    for (Monster* const monster :
        character->GameController().GetArea().GetMonstersInRange(targets.front()->Target->Position(), radius))
        if (attackInstance) // what a hit brings about may end the attack
            attackInstance->DamageMonsterTarget(&monster->TargetReference(), dmg, 1);
}

void FormationCharacterAnimationMirrickUltimate::Deactivate(bool finished)
{
    // Before the base class cleans up, so that the leap doesn't move the partner afterwards.
    leapIn.Stop();
    FormationCharacterAnimationPartnerUltimate::Deactivate(finished);
}

}
