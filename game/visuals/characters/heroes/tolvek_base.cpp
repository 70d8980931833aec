/*
 * Plays one attack sequence and, at its shoot frame, throws a shard for each entry in the attack's
 * data. ThrowShards deals the shards out over the targets, and Throw fires each with a callback
 * that does its damage and stun. The sequence and the shards are counted in one waiter, so the run
 * completes when the last of them is done, whichever that is.
 */
#include "game/visuals/characters/heroes/tolvek_base.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

FormationCharacterAnimationTolvekBase::FormationCharacterAnimationTolvekBase(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationTolvekBase::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    running.Init(WhileRunning([this] { Complete(); }));
    // This count stands for the sequence and is given back when it ends; the shards add theirs in
    // Throw. Go comes last, when everything is set up.
    running.Wait();
    AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front();
    PlayAndShoot(frames, GetShootFrame(frames), Bind<&FormationCharacterAnimationTolvekBase::ThrowShards>(this),
        Bind(this, [this] { running.WaitDone(); }));
    running.Go();
}

void FormationCharacterAnimationTolvekBase::Deactivate(bool finished)
{
    running.Clear();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationTolvekBase::ThrowShards()
{
    std::size_t count = 0;
    // Targets are taken in turn: 5 shards and 2 targets give 0, 1, 0, 1, 0. The check also keeps
    // the remainder from dividing by zero.
    if (!targets.empty())
        for (const Json& shard : attackDef->AnimationInfo()->AllData["shard_effects"_sym].Items())
            Throw(shard, targets[count++ % targets.size()]);
}

void FormationCharacterAnimationTolvekBase::Throw(const Json& shard, const Ref<TargetInfo>& at)
{
    if (!attackInstance || !at->Target)
        return;
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // The values are fixed at the throw, because the shard lands later, when the run may have
    // changed or ended. A shard with a damage of 0.5 does half of dmg, and one without an entry
    // does all of it. A negative hit multiplier counts as 0.
    const auto hit
        = [this, at, sound = info.HitSound, attack = HeldAttack(attackInstance),
              damage = dmg * SafeRead::Double(shard, "damage"_sym, 1),
              uniqueHits = std::max(0, info.UniqueHitMultiplier), stun = SafeRead::Float(shard, "stun_time"_sym)](
              Target&, float, Projectile& shot, bool dequeue, ProjectileDamageType type) {
              if (type != ProjectileDamageType::Real || !attack.Get())
                  return;
              PlaySound(sound);
              // The exchange empties the target's queued damage, so when several shards fly at one
              // target only one of them hands over the token.
              attack->DamageMonsterTarget(at->Target, damage, uniqueHits,
                  {.DamageToken = dequeue ? std::exchange(at->QueuedDamage, nullptr) : nullptr, .Shot = &shot});
              if (stun > 0)
                  at->Target->Stun(stun, 0);
          };
    // Counted before the shot is fired, so that even one that completes at once finds its count to
    // give back.
    running.Wait();
    ProjectileManager::Instance().FireProjectile(character->GameController(), info.ProjectileName(),
        character->Position() + DefaultShootOffset
            + Vector2{static_cast<float>(info.ShootOffsetX()), static_cast<float>(info.ShootOffsetY())},
        *character->CharacterLayer(), *at->Target,
        {.Source = attackInstance->Source(), .DamageCallback = Bind(this, hit), .OnComplete = WhileRunning([this] {
             running.WaitDone();
         })});
}

}
