/*
 * Adds three beams to the common projectile flight. UpdateMove stretches the drawn line while the
 * flight advances, and MoveComplete then uses moveTween a second time, to hold the line on the
 * target. Beam and MovingBeam draw a ray and share hasStruck, so that damage falls once in a
 * flight, whichever step gets to it first. LightBeam draws a glow instead and deals its damage on
 * arrival. The drawn object may be absent; timing and damage go on without it.
 */
#include "game/visuals/projectiles/beam_projectiles.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/lines/glowing_beam.h"

namespace game
{

using engine::SimpleTween;

void Beam::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    hasTrail = false;
    speed = static_cast<float>(SafeRead::Int(data, "speed"_sym, 1200));
    beamTime = SafeRead::Float(data, "beam_time"_sym, 1);
    zOffset = static_cast<float>(SafeRead::Int(data, "z_offset"_sym, 1));
    const float scale = SafeRead::Float(data, "scale"_sym, 1);
    look = {.Segments = SafeRead::ListString(data, "segment_graphics"_sym),
        .HitGraphic = SafeRead::GetString(data, "hit_effect_graphic"_sym),
        .OriginRightSide = SafeRead::Bool(data, "segment_origin_right_side"_sym),
        .DistanceAdjustment = static_cast<float>(SafeRead::Int(data, "distance_adjustment"_sym, -5)),
        .SegmentWidth = static_cast<float>(SafeRead::Int(data, "segment_width"_sym, -1)),
        .ScaleY = scale,
        .HitScale = scale};
    // Without this a beam that is used again would find the flag still set and deal no damage.
    hasStruck = false;
}

void Beam::Show()
{
    ray = New<StrikingRay>(look, *parentClip, startPos);
}

void Beam::Hide()
{
    if (ray)
        ray->End();
    ray = nullptr;
}

void Beam::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    if (ray)
        ray->Reach(Position(), std::max(target->Y(), startPos.y) + zOffset);
}

void Beam::MoveComplete()
{
    ShowHit();
    moveTween.Init(Bind(this, [this](float part) { Stay(part); }), SimpleTween::EaseLinear, 0, 1, beamTime);
    moveTween.OnFinish = Bind<&Beam::Finished>(this);
}

void Beam::Stay(float)
{
    UpdateMove(1);
    ShowHit();
}

void Beam::ShowHit()
{
    if (ray)
        ray->Strike(Position() + impactOffset, std::max(target->Y(), startPos.y) + zOffset + 1);
}

void Beam::Finished()
{
    // A MovingBeam has normally struck in Stay by now; if no update came after the middle, the
    // damage still falls here.
    if (!std::exchange(hasStruck, true))
        DealDamage(*target);
    Projectile::Finished();
}

void MovingBeam::SetDetails(const Json& data)
{
    Beam::SetDetails(data);
    movement = {
        SafeRead::Float(data, "target_offset_x_movement"_sym), SafeRead::Float(data, "target_offset_y_movement"_sym)};
    hitStaysOnTarget = SafeRead::Bool(data, "stationary_hit_effect"_sym);
}

void MovingBeam::Stay(float part)
{
    UpdateMove(1);
    // The square makes the end start slowly: at part 0.5 it has gone a quarter of the movement.
    // The offset counts from targetPos, so it doesn't add up over the updates.
    SetXYUnrounded(targetPos + movement * (part * part));
    // UpdateMove has drawn the ray to the place before the shift, so it must reach out again.
    if (ray)
        ray->Reach(Position(), std::max(target->Y(), startPos.y) + zOffset);
    ShowHit();
    if (part > 0.5f && !std::exchange(hasStruck, true))
        DealDamage(*target);
}

void MovingBeam::ShowHit()
{
    if (!hitStaysOnTarget)
        Beam::ShowHit();
    else if (ray)
        ray->Strike(targetPos, target->Y() - 1000);
}

// --- Light

LightBeam::LightBeam()
{
    speed = 4400;
    targetOffset.y = -80;
}

void LightBeam::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    targetOffset.x = -20;
    duration = SafeRead::Float(data, "beam_duration"_sym, 2);
    forceHorizontal = SafeRead::Bool(data, "force_horizontal"_sym);
}

void LightBeam::Show()
{
    // Travel and hold together fill the duration: of 2 seconds, a flight of 0.5 leaves 1.5. A
    // flight longer than the duration leaves no hold. MoveComplete gives its tween the same
    // remainder.
    glow = New<GlowingBeam>(*parentClip, Position(),
        GlowTimes{.Travel = timeToTarget, .Hold = std::max(0.f, duration - timeToTarget), .Pulse = duration});
}

void LightBeam::Hide()
{
    if (glow)
        glow->End();
    glow = nullptr;
}

Ref<ParticleSystem> LightBeam::MakeTrail() const
{
    return GlowingBeam::MakeTrail();
}

void LightBeam::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    // Aim returns the depth of the glow, and the trail goes one above it.
    if (glow)
        SetTrailDepth(glow->Aim(Position() - startPos, target->Y(), forceHorizontal) + 1);
}

void LightBeam::MoveComplete()
{
    DealDamage(*target);
    moveTween.Init(
        Bind(this, [this] { UpdateMove(1); }), SimpleTween::EaseLinear, 0, 1, std::max(0.f, duration - timeToTarget));
    moveTween.OnFinish = Bind(this, [this] { Finished(); });
}

}
