/*
 * Draws a ray from the start of the flight to the moving projectile and lets it strike on arrival.
 * SetDetails fills the look, Show builds the ray from it, UpdateMove stretches it and Hide ends
 * it, so the details must be set before the flight is shown.
 */
#include "game/visuals/projectiles/eldritch_blasts.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/trail_look.h"

namespace game
{

EldritchBlast::EldritchBlast()
{
    speed = 4400;
}

void EldritchBlast::SetDetails(const Json& data)
{
    ChannelledProjectile::SetDetails(data);
    targetOffset.x = -20;
    zOffset = static_cast<float>(SafeRead::Int(data, "z_offset"_sym, 20));
    look = {.Segments = data.Has("segment_graphics"_sym) ? SafeRead::ListString(data, "segment_graphics"_sym)
                                                         : std::vector<std::string>{"Effect_EldritchBlast"},
        .HitGraphic = SafeRead::GetString(data, "hit_effect_graphic"_sym, "Effect_EldritchBlast_Hit"),
        .DistanceAdjustment = static_cast<float>(SafeRead::Int(data, "distance_adjustment"_sym, -30))};
}

void EldritchBlast::Show()
{
    ray = New<StrikingRay>(look, *parentClip, startPos);
}

void EldritchBlast::Hide()
{
    if (ray)
        ray->End();
    // UpdateMove takes a null ray as nothing to draw, so moves after this leave the ended ray
    // alone.
    ray = nullptr;
}

Ref<ParticleSystem> EldritchBlast::MakeTrail() const
{
    return MakeSparks({.Tint = sparks});
}

void EldritchBlast::UpdateMove(float val)
{
    ChannelledProjectile::UpdateMove(val);
    if (!ray)
        return;
    // In front of both ends: with the target at 300, the start at 320 and an offset of 20, it is
    // 340. The sparks lie one above, while the strike uses the target's own depth, 305.
    const float depth = std::max(target->Y() + 5, startPos.y + zOffset);
    ray->Reach(Position(), depth);
    SetTrailDepth(depth + 1);
    if (val >= 1)
        ray->Strike(Position(), target->Y() + 5);
}

LindrowEldritchBlast::LindrowEldritchBlast()
{
    sparks = {0, 1, 1, 1};
}

void LindrowEldritchBlast::SetDetails(const Json& data)
{
    EldritchBlast::SetDetails(data);
    // Replaces the whole look the base has read, so graphics and distance in the data have no
    // effect here; z_offset still has.
    look = {.Segments = {"Effect_LindrowEldritchBlast"},
        .HitGraphic = "Effect_LindrowEldritchBlast_Hit",
        .DistanceAdjustment = -30};
    beamTime = SafeRead::Float(data, "beam_time"_sym, 1);
}

}
