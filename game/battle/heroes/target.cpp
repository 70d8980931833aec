/*
 * Gives targets their default behaviour: a plain point suffers nothing, and the calls about
 * announced damage go on to the queue of a monster if there is one. QueueDamage makes the token
 * and returns it, and the caller hands the same token to UnqueueDamage when the hit lands.
 */
#include "game/battle/heroes/target.h"

#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/queued_damage_helper.h"

namespace game
{

namespace
{

constexpr double defaultQueueTime = 10;

}

Target::Target(Vector2 position, QueuedDamageHelper* queue) : queue(queue), position(position) { }

Vector2 Target::EstimatePositionIn(float) const
{
    return {};
}

DamageResult Target::Damage(Quad amount, std::int32_t numUniqueHits, IEffectSource*, Projectile*, bool)
{
    // Reports the full amount as dealt, although no health is reduced here.
    return {.NumUniqueHits = numUniqueHits, .FinalAmount = amount, .InstrumentAmount = amount};
}

void Target::Stun(float, std::int32_t, HeroAttackInstance*) { }
void Target::AddDot(DamageOverTimeData&, IEffectSource*, Quad) { }
void Target::AddHitEffect() { }

Ref<QueuedDamageToken> Target::QueueDamage(
    Quad amount, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds, AttackDef* attack)
{
    // Callers must expect null, since without a queue there is nothing to announce to.
    if (!queue)
        return nullptr;
    const auto token = New<QueuedDamageToken>();
    token->Amount = amount;
    token->NumUniqueHits = numUniqueHits;
    token->Source = source;
    token->Target = this;
    token->TimeLeft = seconds.value_or(defaultQueueTime);
    token->Attack = attack;
    queue->QueueDamage(token);
    return token;
}

Quad Target::QueuedDamage() const
{
    return queue ? queue->GetQueuedDamage(SumQueuedMode::Damage) : Quad();
}

bool Target::UnqueueDamage(QueuedDamageToken* token)
{
    // False both without a queue and for a token that is no longer in it.
    return queue && queue->UnqueueDamage(token);
}

void Target::ClearQueuedDamage()
{
    if (queue)
        queue->ClearQueuedDamage();
}

void Target::Update(float elapsed)
{
    if (queue)
        queue->Update(elapsed);
}

}
