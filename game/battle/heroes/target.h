#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Whatever attacks and projectiles aim at; by itself a point.
class Target : public base::Object
{
public:
    explicit Target(Vector2 position = {});
    Vector2 Position() const;
    float X() const;
    float Y() const;
    void SetPosition(Vector2);
    virtual bool IsAlive() const;
    virtual void SetIsAlive(bool);
    virtual bool AvailableForEffects() const;
    virtual Area* GetArea() const;
    virtual std::string Name() const;
    virtual Quad Health() const;
    virtual Quad QueuedDamage() const;
    // A point hits nothing.
    virtual DamageResult Damage(
        Quad amount, std::int32_t numUniqueHits, IEffectSource*, Projectile* = nullptr, bool heroPopDamage = false);
    virtual void Stun(float seconds, std::int32_t graphicID, HeroAttackInstance* from = nullptr);
    virtual void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    virtual void AddHitEffect();
    virtual void UpdatePosition();
    virtual Vector2 EstimatePositionIn(float seconds); // (0, 0) for a point
    // Damage on its way; none without a queue; 10 s by default.
    virtual Ref<QueuedDamageToken> QueueDamage(
        Quad, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds, AttackDef*);
    bool UnqueueDamage(QueuedDamageToken*); // false: it wasn't there
    void ClearQueuedDamage();
    void Update(float elapsed);
};

}
