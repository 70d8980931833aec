/*
 * Stands between attacks and one monster: damage, stuns, effects and queries are passed on while
 * the monster is there, and get a plain default answer once it is gone. The shared state is the
 * monster pointer, which ClearTargetMonster() empties, even in the middle of a call to Damage().
 * QueueDamage() books damage in advance, and QueuedDamage() reads the booked sum in the unit that
 * the monster's health is counted in.
 */
#include "game/battle/heroes/monster_target.h"

#include "engine/foundation/object_pool.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/effects/melee_hit.h"

namespace game
{

namespace
{

using HitPool = engine::SharedPool<MeleeHit, MonsterTarget>;

constexpr float lookAhead = 1.f / 3;

}

MonsterTarget::MonsterTarget(Monster* monster, QueuedDamageHelper* queue)
    : Target({}, queue),
      monster(monster),
      monsterDef(monster ? &monster->Def() : nullptr)
{
}

bool MonsterTarget::DamageWillHit() const
{
    return monster && monster->Attackable();
}

// Queued damage is cleared while the queue is still set. In the other order this target would have
// let go of the queue that holds its entries.
void MonsterTarget::ClearTargetMonster()
{
    ClearQueuedDamage();
    monster = nullptr;
    queue = nullptr; // the monster's next life uses it again
}

// A blow that finds no attackable monster returns a result with only the hit count filled in, so
// callers can tell it from a real hit by Hit.
DamageResult MonsterTarget::Damage(Quad amount, std::int32_t numUniqueHits, IEffectSource* source,
    const PopTextInfo* popText, bool popDamage, Projectile* projectile, std::optional<CritInstance>* crit)
{
    if (!DamageWillHit())
        return {.NumUniqueHits = numUniqueHits};
    const bool countsHits = monster->CurrentHealthRange().HealthType == MonsterHealthType::HitsBased;
    monster->DoMonsterHitEffect(countsHits ? Quad(numUniqueHits) : amount, true);
    // The hit effect can end the monster's life and so empty the pointer checked above.
    if (!monster) // the monster was already dying, and this blow ended that
        return {.NumUniqueHits = numUniqueHits};
    // DamageMonster() gets a local copy, as the caller's settings are const.
    PopTextInfo text = popText ? *popText : PopTextInfo();
    DamageResult result = monster->DamageMonster(amount, MonsterDamageCategory::DPS, source,
        {.NumUniqueHits = numUniqueHits,
            .PopDamage = popDamage,
            .PopText = popText ? &text : nullptr,
            .Projectile = projectile,
            .Crit = crit});
    result.Hit = true;
    result.NumUniqueHits = numUniqueHits;
    return result;
}

DamageResult MonsterTarget::Damage(
    Quad amount, std::int32_t numUniqueHits, IEffectSource* source, Projectile* projectile, bool)
{
    return Damage(amount, numUniqueHits, source, nullptr, true, projectile, nullptr);
}

void MonsterTarget::AddClipToMonster(engine::Drawable& clip)
{
    if (monster && monster->AttachedToRoot())
        monster->addChild(&clip);
}

// Without a monster this is the last position set, since UpdatePosition() then leaves it alone.
Vector2 MonsterTarget::EstimatePositionIn(float) const
{
    return monster ? monster->EstimatePositionIn(lookAhead) : Position();
}

void MonsterTarget::UpdatePosition()
{
    if (monster)
        SetPosition(monster->Position() + monster->Def().TargetOffset);
}

bool MonsterTarget::IsAlive() const
{
    return monster && monster->IsAlive();
}

// True without a monster, unlike IsAlive(), so a bare point can still carry effects.
bool MonsterTarget::AvailableForEffects() const
{
    return !monster || monster->AvailableForEffects();
}

Area* MonsterTarget::GetArea() const
{
    return monster ? monster->ParentArea() : nullptr;
}

Quad MonsterTarget::Health() const
{
    return monster ? monster->Health() : Quad();
}

Quad MonsterTarget::QueuedDamage() const
{
    if (!queue || !monster)
        return {};
    switch (monster->CurrentHealthRange().HealthType) {
    case MonsterHealthType::HitsBased:
        return queue->GetQueuedDamage(SumQueuedMode::UniqueHits);
    case MonsterHealthType::ArmorBased:
        return queue->GetQueuedDamage(SumQueuedMode::ArmorHits);
    default:
        return queue->GetQueuedDamage(SumQueuedMode::Damage);
    }
}

void MonsterTarget::Stun(float seconds, std::int32_t graphicID, HeroAttackInstance* from)
{
    if (monster)
        monster->Stun(seconds, graphicID, true, from ? from->Source() : nullptr, true);
}

void MonsterTarget::AddDot(DamageOverTimeData& data, IEffectSource* source, Quad damage)
{
    if (monster)
        monster->AddDot(data, OstvarsObjects::GetThisAs<AttackSource>(source), damage);
}

void MonsterTarget::AddHitEffect()
{
    if (!monster || !monster->AttachedToRoot() || monster->Controller().GameInstance().InOfflineMode())
        return;
    const Ref<MeleeHit> hit = HitPool::Instance().GetNextObject();
    // Holds the effect weakly, so the callback handed to the effect does not own it.
    const auto giveBack = [hit = Weak<MeleeHit>(hit)] { HitPool::Instance().ReturnObject(hit); };
    // Whole coordinates, then 20 added to y: a monster at (103.7, 50.9) gets its effect at (103,
    // 70), one step above it in Z.
    hit->Play({std::trunc(monster->X()), std::trunc(monster->Y()) + 20}, Bind(&HitPool::Instance(), giveBack),
        *monster->Parent(), monster->Z() + 1);
}

Ref<QueuedDamageToken> MonsterTarget::QueueDamage(
    Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds, AttackDef* attack)
{
    // Booked damage includes the monster's modifier for this attack: 100 at a modifier of 1.5 is
    // queued as 150. Damage() hands its amount on unscaled.
    const Quad taken = monster ? monster->GetTakeDamageMod(attack) : Quad(1);
    return Target::QueueDamage(amount * taken, numUniqueHits, source, seconds, attack);
}

}
