#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// What attacks and projectiles aim at. By itself it is a point, which nothing can hit; subclasses stand for a monster
// or a character.
class Target : public base::Object
{
public:
    explicit Target(Vector2 position = {});

    Vector2 Position() const;
    float X() const;
    float Y() const;
    void SetPosition(Vector2);
    virtual void UpdatePosition(); // moves it to where its monster or character is now
    virtual Vector2 EstimatePositionIn(float seconds) const;

    virtual bool IsAlive() const;
    virtual void SetIsAlive(bool);
    virtual bool AvailableForEffects() const;
    virtual Area* GetArea() const; // or none
    virtual std::string Name() const;
    virtual Quad Health() const;

    virtual DamageResult Damage(
        Quad amount, std::int32_t numUniqueHits, IEffectSource*, Projectile* = nullptr, bool heroPopDamage = false);
    virtual void Stun(float seconds, std::int32_t graphicID, HeroAttackInstance* from = nullptr);
    virtual void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage);
    virtual void AddHitEffect();

    // Damage that is on its way, so that others don't attack what is doomed. It is dropped after 10 seconds unless
    // another time is given. A point takes none.
    virtual Ref<QueuedDamageToken> QueueDamage(
        Quad, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds, AttackDef*);
    virtual Quad QueuedDamage() const;
    bool UnqueueDamage(QueuedDamageToken*); // false if it isn't there any more
    void ClearQueuedDamage();
    void Update(float elapsed); // its time passes
};

}
