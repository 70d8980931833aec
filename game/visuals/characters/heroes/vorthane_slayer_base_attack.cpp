/*
 * Runs an attack as a chain of callbacks: a dash to a random target, the clip with the blow at its
 * damage frame, and a dash home that completes the run. Each link starts the next only while the
 * run lasts. The blow's strength is worked out once in Start and used for each monster hit, and
 * Deactivate breaks the chain by stopping the dash that is under way.
 */
#include "game/visuals/characters/heroes/vorthane_slayer_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/formation_character_vorthane_slayer_animations.h"

namespace game
{

using Slayer = FormationCharacterVorthaneSlayerAnimations;

void FormationCharacterAnimationVorthaneSlayerBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    chosen = engine::Utils::GetRandomElement(targets);
    // With nobody to dash to, the run ends here, before any frame event or dash is set.
    if (!chosen || !chosen->Target)
        return Complete();
    const Json& data = attackDef->AnimationInfo()->AllData;
    const Hero* const hero = attackInstance->GetHero();
    AttackDef* const model
        = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(data, "ult_attack_def"_sym, 737));
    // Fixed before the dash, so what changes on the way doesn't alter the blow. Without a hero or
    // an attack definition the strength is zero, but the dash and the clip still run.
    strength = hero && model ? hero->AttackDamage(*model, DamageDPSMode::ForceAsIfFielded) : Quad();
    const Vector2 offset = SafeRead::Vector2(data, "target_offset"_sym);
    dash = &Slayer::Dash(*character, chosen->Target->Position() + offset, WhileRunning([this] { Attack(); }));
}

void FormationCharacterAnimationVorthaneSlayerBaseAttack::Attack()
{
    const std::int32_t sequence = sequencesDef->Attack();
    Graphic().SetFrameEvent(sequence, SafeRead::Int(attackDef->AnimationInfo()->AllData, "damage_frame"_sym, 15),
        WhileRunning([this] { Strike(); }));
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { GoHome(); }));
}

void FormationCharacterAnimationVorthaneSlayerBaseAttack::Strike()
{
    Hero* const hero = attackInstance ? attackInstance->GetHero() : nullptr;
    if (!hero)
        return;
    const std::int32_t sound = SafeRead::Int(attackDef->AnimationInfo()->AllData["attack_sounds"_sym], "melee"_sym);
    // Refills the targets around the chosen one, now that the figure has arrived.
    UpdateAOETargets(targets, *chosen);
    // Damage can end the attack, so the instance is tested before each blow, and again before the
    // event, which needs it. The size is read anew in each pass in case the list shrinks.
    for (std::size_t i = 0; i < targets.size() && attackInstance; ++i) {
        Monster* const monster = targets[i]->Target ? targets[i]->Target->GetMonster() : nullptr;
        if (!monster)
            continue;
        PlaySound(sound);
        monster->DoMonsterHitEffect(strength, true);
        DamageResult result = monster->DamageMonster(strength, MonsterDamageCategory::Other, attackInstance->Source(),
            {.PopDamage = true, .IgnoreDebuffs = true});
        // Set by hand so that listeners count the blow as a hit whatever DamageMonster reported.
        result.Hit = true;
        if (attackInstance)
            character->GameController().ActiveCampaign().EventDispatcher().FireAttemptedMonsterHit(
                *hero, *monster, *attackInstance, result);
    }
}

void FormationCharacterAnimationVorthaneSlayerBaseAttack::GoHome()
{
    dash = &Slayer::Dash(*character, character->DefaultPosition, WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationVorthaneSlayerBaseAttack::Deactivate(bool finished)
{
    // The member is emptied before Stop, so anything that Stop calls back into finds no dash left
    // to stop a second time.
    if (FormationCharacterAnimation* const running = std::exchange(dash, nullptr); running && running->Active())
        running->Stop();
    chosen = nullptr;
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
