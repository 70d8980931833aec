#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/visuals/projectiles/projectile.h"
#include "game/visuals/projectiles/trail_look.h"

namespace game
{

// A description of a projectile, read once for all that share it.
struct PD_ParsedDetails : base::Object {
    explicit PD_ParsedDetails(const Json& = {});

    Symbol Name; // told on arrival
    engine::SimpleTween::TweenFunction TweenFunc;
    float MovementSpeed;
    bool MoveAcrossEntireScreen; // past the target
    float RotationSpeed; // degrees of the whole flight
    bool RotationAuto; // along its way
    float ArcAmount; // height by distance
    bool HitMonstersMovedThrough;
    float HalfLineThickness; // how far from its way they are hit
    std::int32_t ProjectileGraphicId;
    std::int32_t ProjectileAnimSeq;
    std::int32_t ProjectileFreezeFrame; // −1: it plays
    Color ProjectileTint;
    bool ProjectileAdditive;
    std::int32_t HitGraphicId;
    std::int32_t HitAnimSeq;
    Color HitTint;
    bool HitAdditive;
    bool HasTrail;
    TrailLook Trail;
};

// A projectile whose look and flight come from the details.
class PD_GenericProjectile : public Projectile
{
public:
    static void ClearDetailsCache();
    // By the "hash" of the details. Without one all is as usual.
    static PD_ParsedDetails& GetParsedDetails(const Json&);

    void SetDetails(const Json&) override;
    void Go(OstvarsGameController&, Target&, engine::Drawable& parent, Callback<void()> = {}) override;

protected:
    virtual void OnTargetDamaged(Target&) { }
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void AddTrail() override;

    Ref<PD_ParsedDetails> parsed;

private:
    Vector2 PlaceAt(float val) const;
    float Heading(Vector2 direction) const;
    void Turn(float val, float heading);
    void HitMonsters(Vector2 from, Vector2 to);
    void ShowTrail();
    void HideTrail();

    Set<Weak<Monster>> monstersHit;
    std::optional<float> sourceDepth; // of the hero who fired it
    Vector2 previous;
};

// Shows a graphic on each monster that it hits.
class SolvessaLightningBolt : public PD_GenericProjectile
{
protected:
    void OnTargetDamaged(Target&) override;
};

// Drops gold at its end.
class WandOfWonderCoins : public PD_GenericProjectile
{
protected:
    void Finished() override;
};

}
