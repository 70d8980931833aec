/*
 * Fires one projectile at the first target for each frame listed in the attack's data, while the
 * ultimate's sequence plays. Start reads the frames and offsets, queues the expected total on the
 * target and sets the frame events that call FireArrow. Each arrow carries its own target, source
 * and damage, so its hit needs nothing from the figure's run. Complete follows the end of the
 * sequence, not the last hit.
 */
#include "game/visuals/characters/heroes/skovval_ultimate.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

void FormationCharacterAnimationSkovvalUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const std::vector<std::int32_t> frames = SafeRead::ListInt(info.AllData, "shoot_frames"_sym);
    std::vector<float> x = SafeRead::ListFloat(info.AllData, "shoot_offsets_x"_sym);
    std::vector<float> y = SafeRead::ListFloat(info.AllData, "shoot_offsets_y"_sym);
    // The three lists are read by the same index, so the offsets are brought to the number of
    // frames; missing ones become 0 and extra ones are dropped.
    x.resize(frames.size());
    y.resize(frames.size());
    // Every arrow deals the full dmg, so three frames with a dmg of 100 queue 300.
    if (!targets.empty())
        targets.front()->QueuedDamage = attackInstance->QueueDamage(
            *targets.front(), dmg * frames.size(), info.UniqueHitMultiplier, characterTarget);
    Graphic().ClearFrameEvents();
    for (std::size_t i = 0; i < frames.size(); ++i)
        Graphic().SetFrameEvent(sequencesDef->Ultimate(), frames[i],
            WhileRunning([this, offset = Vector2{x[i], y[i]}] { FireArrow(offset); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationSkovvalUltimate::FireArrow(Vector2 offset)
{
    // The attack or its target may have gone between Start and this frame; the arrow is then left
    // out.
    if (!attackInstance || targets.empty() || !targets.front()->Target)
        return;
    const Ref<MonsterTarget> target = targets.front()->Target;
    const Ref<AttackSource> source = attackInstance->GetSourcePostAttack();
    // Captures values and references but not this, because the arrow can land after the run has
    // ended.
    const auto hit = [target, source, damage = dmg](
                         Target&, float, Projectile&, bool, ProjectileDamageType, const CritInstance* roll) {
        // The roll arrives as const and may be null, while the damage options take a pointer to an
        // optional, so it is copied first.
        std::optional<CritInstance> crit;
        if (roll)
            crit = *roll;
        // An earlier arrow may already have killed the monster.
        if (Monster* const monster = target->GetMonster(); monster && monster->IsAlive())
            monster->DamageMonster(
                damage, MonsterDamageCategory::Other, source, {.PopDamage = true, .Crit = roll ? &crit : nullptr});
    };
    ProjectileManager::Instance().FireProjectile(character->GameController(), "generic"_sym,
        character->Position() + offset, character->GameController().GameScreen().CharacterLayer(), *target,
        {.Source = source, .Details = attackDef->AnimationInfo()->AllData, .DamageCallback = Bind(target, hit)});
}

void FormationCharacterAnimationSkovvalUltimate::Deactivate(bool finished)
{
    // No more arrows leave after this; those in the air are not touched here.
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
