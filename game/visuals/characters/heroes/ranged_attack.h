#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Fires projectiles, completes when they and the figure are done. Base of the ultimates of Ysvel and Vassilora.
class FormationCharacterAnimationRangedAttack : public FormationCharacterAnimationAttack
{
public:
protected:
    void DoProjectileDamage(Target&, float share, Projectile&, bool dequeue, ProjectileDamageType, const CritInstance*);
    std::vector<MonsterTarget*> GetAOETargets(Target&, Projectile&) const;
    void ProjectileComplete(Target*, Projectile&);
    std::int32_t projectilesFired = 0;
    bool animationDone = false;
    bool projectilesDone = false;
    Vector2 shootOffset;
    Callbacks<void()> OnProjectileDamage; // frame keys "projectile+0.2"
};

}
