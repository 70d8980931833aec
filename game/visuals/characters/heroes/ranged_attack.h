#pragma once

#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/held_attack.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Fires projectiles, completes when they and the figure are done. Base of the ultimates of Ysvel and Vassilora.
class FormationCharacterAnimationRangedAttack : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
    void Resume() override;

protected:
    void Deactivate(bool finished) override;
    void Shoot(TargetList&) override;
    void AttackAnimationSequenceComplete(AttackFrameSequence&) override;
    // Also knows the key "projectile+2": two seconds after the first damage.
    void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {}) override;
    using FormationCharacterAnimationAttack::AddFrameEvent;

    std::vector<MonsterTarget*> GetAOETargets(Target&, Projectile&);
    void ProjectileComplete(Target*, Projectile&);

    std::int32_t projectilesFired = 0; // projectiles that fly or wait to be fired
    bool animationDone = false;
    bool projectilesDone = false;
    Vector2 shootOffset; // of the last projectile
    Callbacks<void()> OnProjectileDamage; // once; the projectiles take them along

private:
    // The properties that a projectile needs of its attack, which may be stopped while it flies.
    struct Volley : base::Object {
        HeldAttack attack; // as long as any of them flies
        AttackDef* attackDef = nullptr;
        Quad damage;
        std::uint32_t run = 0;
        Callbacks<void()> damaged; // at their first damage
        Dictionary<std::uint32_t, Set<Ref<MonsterTarget>>> hits; // by the ids of their flights
    };

    void PlayAttack();
    void HoldForProjectiles();
    void ReleaseHold();
    void AnimationEnd();
    void BackHome();
    Vector2 OffsetOf(const Volley&, std::int32_t index) const;
    void FireProjectile(const Ref<Volley>&, const Ref<TargetInfo>&, const Ref<QueuedDamageToken>&, std::int32_t index);
    template <class Code>
    void InVolley(const Volley&, Code);
    void DoProjectileDamage(
        Volley&, Target&, float share, Projectile&, bool dequeue, ProjectileDamageType, const CritInstance*);
    Ref<TargetList> AreaTargets(Target&, Projectile&);

    bool holdsGraphic = false; // until the projectiles have landed
    bool holdsForShots = false; // for the time of all their delays, landed or not
    bool endsAfterHold = false;
};

}
