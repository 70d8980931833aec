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

// One life of a monster (monster->TargetReference()), which cuts it off at its end; then GetMonster() is none and every
// call does nothing.
class MonsterTarget : public Target
{
public:
    explicit MonsterTarget(Monster* = nullptr, QueuedDamageHelper* = nullptr); // without a monster a point
    Monster* GetMonster() const;
    bool HasRealMonster() const;
    bool DamageWillHit() const; // attackable
    void ClearTargetMonster();
    // The full form, for HeroAttackInstance.
    DamageResult Damage(Quad, std::int32_t numUniqueHits, IEffectSource*, const PopTextInfo*, bool popDamage,
        Projectile*, std::optional<CritInstance>* crit);
    Vector2 EstimatePositionIn(float seconds); // always a third of a second ahead
    void AddClipToMonster(engine::Drawable&); // a child of the monster that shows
};

}
