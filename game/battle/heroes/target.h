#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The aim of attacks and projectiles. By itself it is a point, which nothing can hit; subclasses stand for a monster or
// a character.
class Target : public base::Object
{
public:
    explicit Target(Vector2 position = {}) : position(position) { }

    Vector2 Position() const { return position; }
    float X() const { return position.x; }
    float Y() const { return position.y; }
    void SetPosition(Vector2 to) { position = to; }
    virtual void UpdatePosition() { } // moves it to where its monster or character is now
    virtual Vector2 EstimatePositionIn(float seconds) const;

    virtual bool IsAlive() const { return isAlive; }
    virtual void SetIsAlive(bool to) { isAlive = to; }
    virtual bool AvailableForEffects() const { return IsAlive(); }
    virtual Area* GetArea() const { return nullptr; } // or none
    virtual std::string Name() const { return {}; }
    virtual Quad Health() const { return {}; }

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
    void Update(float elapsed); // advances the target's time

protected:
    Target(Vector2 position, QueuedDamageHelper* queue);

    Weak<QueuedDamageHelper> queue; // of the monster; none: nothing can be announced

private:
    Vector2 position;
    bool isAlive = false;
};

}
