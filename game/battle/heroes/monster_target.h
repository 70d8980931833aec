#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// One life of a monster, from Monster::TargetReference(). Monsters are reused, so keep a Ref to this instead. When the
// monster's life ends it is cut off: GetMonster() is none from then on, and calls do nothing.
class MonsterTarget : public Target
{
public:
    explicit MonsterTarget(Monster* = nullptr, QueuedDamageHelper* = nullptr); // without a monster it is a point

    Monster* GetMonster() const { return monster; }
    MonsterDef* GetMonsterDef() const { return monsterDef; } // also when the monster is gone; none for a point
    bool HasRealMonster() const { return GetMonster(); }
    bool DamageWillHit() const;
    void ClearTargetMonster(); // by the monster

    using Target::Damage;
    DamageResult Damage(Quad, std::int32_t numUniqueHits, IEffectSource*, const PopTextInfo*, bool popDamage,
        Projectile*, std::optional<CritInstance>* crit);
    void AddClipToMonster(engine::Drawable&); // on top of its picture

    Vector2 EstimatePositionIn(float seconds) const override; // always a third of a second ahead
    void UpdatePosition() override;
    bool IsAlive() const override;
    bool AvailableForEffects() const override;
    Area* GetArea() const override;
    Quad Health() const override;
    Quad QueuedDamage() const override;
    DamageResult Damage(Quad amount, std::int32_t numUniqueHits, IEffectSource*, Projectile* = nullptr,
        bool heroPopDamage = false) override;
    void Stun(float seconds, std::int32_t graphicID, HeroAttackInstance* from = nullptr) override;
    void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage) override;
    void AddHitEffect() override;
    Ref<QueuedDamageToken> QueueDamage(
        Quad, std::int32_t numUniqueHits, Target* source, std::optional<double> seconds, AttackDef*) override;

private:
    Weak<Monster> monster;
    Ref<MonsterDef> monsterDef;
};

}
