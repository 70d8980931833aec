/*
 * Stretches a ray from the firing point towards the target, with segments, speed, loops and trail
 * taken from the details. SetDetails has to come before Show, which builds the ray from the look
 * it read. AddTrail hangs its particles on that ray and so needs Show first, and UpdateMove then
 * lengthens ray and trail together.
 */
#include "game/visuals/projectiles/generic_ray.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/segmented_line.h"

namespace game
{

GenericRay::GenericRay()
{
    keepsNoLook = true;
}

void GenericRay::SetDetails(const Json& data)
{
    ChannelledProjectile::SetDetails(data);
    speed = SafeRead::Float(data, "speed"_sym, 3000);
    stopAtTarget = SafeRead::Bool(data, "stop_at_target"_sym);
    damageLoops = SafeRead::Count(data, "damage_loops"_sym, 20);
    beamTime = SafeRead::Float(data, "beam_time"_sym, 1);
    // True when the source is a hero, false for other sources.
    killsAtTheEnd = OstvarsObjects::GetThisAs<Hero>(Source());
    look = {.Segments = GraphicNames(data, "projectile_ray_graphic_ids"_sym),
        .DistanceAdjustment = SafeRead::Float(data, "distance_adjust"_sym, -20)};
    hasTrail = data.Has("trail"_sym);
    trailLook = TrailLook(data["trail"_sym]);
}

void GenericRay::Show()
{
    ray = New<StrikingRay>(look, *parentClip, startPos);
}

void GenericRay::Hide()
{
    if (ray)
        ray->End();
    ray = nullptr;
}

// All along the ray.
void GenericRay::AddTrail()
{
    trail = New<ParticleSystem>();
    trailLook.SetUp(*trail);
    parentClip->addChild(&trail->ParticleLayer());
    ray->Line().addChild(trail);
    trail->Activate(&controller->GameInstance());
}

void GenericRay::UpdateMove(float val)
{
    ChannelledProjectile::UpdateMove(val);
    if (!ray)
        return;
    const Vector2 way = targetPos - startPos;
    // With a target 400 away and val at 0.5, a ray that stops there is 200 long. Otherwise it is
    // half of MaxRayLength, however near the target is.
    const Vector2 end = (stopAtTarget ? way : way.Normalized() * MaxRayLength) * val;
    // Keeps the ray in front of both ends: a target at 300 and a start at 290 give 310.
    const float depth = std::max(target->Y() + 5, startPos.y + 20);
    ray->Reach(startPos + end, depth);
    SetTrailDepth(depth + 1);
    if (trail)
        trail->SpawnShape = ParticleSystem::GetLineSpawnShape({}, end, 10);
}

void GenericRay::Arrived()
{
    if (showHitEffect)
        target->AddHitEffect();
    DoImpactGraphic();
}

}
