#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/visuals/projectiles/projectile_shot.h"

namespace game
{

// Pooled by name: whatever a flight changes is set anew in SetDetails or Go. No constructor arguments.
class Projectile : public engine::Drawable
{
public:
    IEffectSource* Source() const;
    Target* GetTarget() const;
    Vector2 StartPosition();
    Vector2 TargetPosition() const;
    bool Active() const;
    std::uint32_t ProjectileID() const; // of this flight
    std::int32_t ProjectileGraphicID() const; // shown, 0 for none
    const ProjectileShot& Shot() const;
    // −1: none.
    std::int32_t GraphicID() const;
    void SetGraphicID(std::int32_t to);
    std::optional<std::int32_t> ImpactGraphicID() const;
    void SetImpactGraphicID(std::optional<std::int32_t> to);
    std::string ImpactGraphicName() const;
    void SetImpactGraphicName(std::string_view to);
    bool FlipImpactGraphic() const;
    void SetFlipImpactGraphic(bool to);
    bool Flip() const;
    void SetFlip(bool to);
    bool FlipY() const;
    void SetFlipY(bool to);
    float Speed() const;
    void SetSpeed(float to);
    bool HasTrail() const;
    void SetHasTrail(bool to);
    Callbacks<void()> OnDone;
    virtual void SetDetails(const Json&); // before each Go
    // Also by itself, without the manager.
    virtual void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {});

protected:
    virtual void GoToTarget(engine::SimpleTween::TweenFunction);
    virtual float ComputeTimeToTarget(Vector2 start, Vector2 target);
    virtual void AddTrail();
    virtual void UpdateMove(float val);
    virtual void SetRotation();
    virtual void MoveComplete();
    virtual void Impact(); // damage, hit effect, impact graphic
    virtual void ImpactComplete();
    virtual void Finished();
    OstvarsGameController* controller = nullptr;
    Weak<engine::Drawable> parentClip;
    Ref<Target> target;
    Json details; // (until Callback<void(bool finished)>)
    Ref<engine::Drawable> projectileGraphic;
    Vector2 startPos;
    Vector2 targetPos;
    Vector2 targetOffset = {0, -48};
    engine::SimpleTween moveTween;
    float timeToTarget = 0;
    float speed = 1200;
    Ref<ParticleSystem> trail;
    Ref<BlurLine> blur;
    std::int32_t defaultProjectileID = 0;
    bool hasBlurLine = false; // the field BlurLine
    bool hasTrail = true;
    bool faceTarget = true;
    bool staticTargetPosition = false;
    bool showHitEffect = true;
    Vector2 impactOffset;
    Vector2 impactScale = {1, 1};
    std::optional<std::int32_t> impactFrame;
    Color impactTint = {1, 1, 1, 1};
    // Calls the shot's callback.
    void DealDamage(Target&, float share = 1, bool dequeue = true, ProjectileDamageType = ProjectileDamageType::Real,
        const CritInstance* = nullptr);
    void DoImpactGraphic();
    const Json& GetSkinProperties() const; // nothing without a skin
    void ShakeScreen(std::int32_t strength, float seconds);
};

}
