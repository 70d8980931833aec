/*
 * A projectile that draws a ray from where it was fired to where it is now. Show makes the ray,
 * UpdateMove stretches it and sets the depths, and MoveComplete strikes with it before the impact.
 * Hide lets it fade. The public constructors both pass a RayLook to the private one, which sets
 * the speed.
 */
#include "game/visuals/projectiles/monster_rays.h"

#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/trail_look.h"

namespace game
{

MonsterRay::MonsterRay()
    : MonsterRay(
          {.Segments = {"Effect_EldritchBlast"}, .HitGraphic = "Effect_EldritchBlast_Hit", .DistanceAdjustment = -30},
          {0, 1, 0, 1})
{
}

// Fills in what these rays have in common, such as the negative ScaleY and a MinDistanceKludge of
// 20 instead of 50.
MonsterRay::MonsterRay(const MonsterRayLook& look)
    : MonsterRay({.Segments = {std::string(look.Segment)},
                     .HitGraphic = std::string(look.HitGraphic),
                     .OriginRightSide = true,
                     .DistanceAdjustment = look.DistanceAdjustment,
                     .MinDistanceKludge = 20,
                     .ScaleY = -1,
                     .Tint = look.Tint},
          look.Sparks)
{
}

MonsterRay::MonsterRay(RayLook look, const Color& sparks) : look(std::move(look)), sparks(sparks)
{
    speed = 4400;
}

void MonsterRay::Show()
{
    ray = New<StrikingRay>(look, *parentClip, startPos);
}

void MonsterRay::Hide()
{
    if (ray)
        ray->Fade();
    // Only the reference goes; the line and the hit graphic were added to parentClip and end
    // there.
    ray = nullptr;
}

Ref<ParticleSystem> MonsterRay::MakeTrail() const
{
    return MakeSparks({.Tint = sparks});
}

void MonsterRay::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    if (!ray)
        return;
    ray->Reach(Position(), std::max(target->Y(), startPos.y) + 5);
    // Keeps the trail in front of the ray: with the target at y 300 and the start at 290, the ray
    // gets 305 and the trail 311.
    SetTrailDepth(std::max(target->Y() + 5, startPos.y + 20) + 1);
}

void MonsterRay::MoveComplete()
{
    if (ray)
        ray->Strike(Position(), target->Y() + 5);
    Impact(); // the damage doesn't wait until the ray has faded
}

}
