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

// An arrow, beam or other effect between an attacker and a target. It deals no damage itself: at the moment of
// the hit it calls its shot's DamageCallback.
//
// Pooled by name: a field that a flight changes is set anew in SetDetails or Go. No constructor arguments.
class Projectile : public engine::Drawable
{
public:
    Projectile();
    IEffectSource* Source() const { return shot.Source; }
    Target* GetTarget() const { return target; }
    Vector2 StartPosition() const { return startPos; }
    Vector2 TargetPosition() const { return targetPos; }
    bool Active() const { return active; }
    std::uint32_t ProjectileID() const { return projectileID; } // of this flight
    std::int32_t ProjectileGraphicID() const; // shown, 0 for none
    virtual bool HasFollower() const { return false; } // it will fire, or has fired, another one at its target
    const ProjectileShot& Shot() const { return shot; }
    void SetShot(const ProjectileShot& to) { shot = to; } // before SetDetails

    std::int32_t GraphicID() const { return graphicID; } // −1: none
    void SetGraphicID(std::int32_t to);
    void SetGraphicName(std::string_view to);
    // The graphic of the impact by id or by name; one sets the other. A damage callback may change it.
    std::optional<std::int32_t> ImpactGraphicID() const { return impactGraphicID; }
    void SetImpactGraphicID(std::optional<std::int32_t> to);
    const std::string& ImpactGraphicName() const { return impactGraphicName; }
    void SetImpactGraphicName(std::string_view to);
    bool FlipImpactGraphic() const { return flipImpactGraphic; }
    void SetFlipImpactGraphic(bool to) { flipImpactGraphic = to; }
    bool Flip() const { return flip; }
    void SetFlip(bool to);
    bool FlipY() const { return flipY; }
    void SetFlipY(bool to);
    float Speed() const { return speed; }
    void SetSpeed(float to) { speed = to; }
    bool HasTrail() const { return hasTrail; }
    void SetHasTrail(bool to) { hasTrail = to; }

    using engine::Drawable::SetRotation;

    Callbacks<void()> OnDone;
    // Before each Go. Values that the details lack stay as the constructor has set them.
    virtual void SetDetails(const Json&);
    // Starts it. A projectile may be used by itself, without the manager.
    virtual void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {});

protected:
    // In the order of a flight
    virtual void GoToTarget(engine::SimpleTween::TweenFunction); // those that don't fly only Aim
    virtual float ComputeTimeToTarget(Vector2 start, Vector2 end);
    // Additional visuals. Show is called only for the party on the screen, Hide always.
    virtual void Show() { }
    virtual void Hide() { }
    virtual void AddTrail();
    virtual Ref<ParticleSystem> MakeTrail() const; // for its first flight
    virtual void UpdateMove(float val);
    virtual void SetRotation();
    virtual void MoveComplete();
    virtual void Impact(); // damage, hit effect, impact graphic
    virtual void ImpactComplete();
    virtual void Finished(); // exactly once for each flight

    // Calls the shot's callback.
    void DealDamage(Target&, float share = 1, bool dequeue = true, ProjectileDamageType = ProjectileDamageType::Real,
        const CritInstance* = nullptr);
    void DoImpactGraphic();
    void Aim(); // sets startPos and targetPos, and turns
    Vector2 Ahead(float degrees) const; // upwards, on the side of the target
    void FollowTarget(); // targetPos is where the target is now, or was when it fell
    const Json& GetSkinProperties() const; // nothing without a skin
    void ShakeScreen(std::int32_t strength, float seconds);
    bool IsDrawn() const; // a trail and the like need not be made otherwise
    void HideGraphic();
    void StopTrail();
    void SetTrailDepth(float);
    void UpdateBlurLine();

    OstvarsGameController* controller = nullptr;
    Weak<engine::Drawable> parentClip;
    Ref<Target> target;
    Json details; // until Finished
    Ref<engine::Drawable> projectileGraphic;
    Vector2 startPos;
    Vector2 targetPos;
    Vector2 targetOffset = {0, -48};
    engine::SimpleTween moveTween;
    float timeToTarget = 0;
    float speed = 1200; // units a second
    Ref<ParticleSystem> trail;
    Ref<BlurLine> blur;
    std::int32_t defaultProjectileID = 0; // the graphic of each flight, if not 0
    bool hasBlurLine = false;
    bool hasTrail = true;
    bool faceTarget = true;
    bool keepsNoLook = false; // what the details don't say is plain, not as the constructor left it
    bool staticTargetPosition = false; // doesn't follow the target
    bool showHitEffect = true;
    Vector2 impactOffset;
    Vector2 impactScale = {1, 1};
    Color impactTint = Color::White;

private:
    // The properties that details may change.
    struct Look {
        std::optional<std::int32_t> impactGraphicID;
        Vector2 impactOffset;
        Vector2 impactScale = {1, 1};
        Vector2 targetOffset = {0, -48};
        bool faceTarget = true;
    };

    void SetLook(const Look&);
    void ShowImpact(const Ref<engine::Drawable>&);

    ProjectileShot shot;
    std::optional<Look> usualLook; // the class's; known from the first flight on
    bool active = false;
    std::uint32_t projectileID = 0;
    std::int32_t graphicID = 0;
    bool isSkinned = false; // a hero's skin gave the graphic
    std::string impactGraphicName;
    std::optional<std::int32_t> impactGraphicID;
    bool flipImpactGraphic = false;
    bool flip = false;
    bool flipY = false;
};

}
