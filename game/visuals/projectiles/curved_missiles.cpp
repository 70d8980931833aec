/*
 * Missiles that fly along a parabola beside the straight line to their target. GoToTarget fixes
 * the height of the bow and its side once for a flight; UpdateMove then follows the target, places
 * the missile on the curve and turns it along its direction. The side is shared by all missiles of
 * a kind and flips with each shot. The derived kinds choose graphics, tints and trails, and leave
 * the flight to CurvedMissile.
 */
#include "game/visuals/projectiles/curved_missiles.h"

#include "base/color.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/effects/heroes/merovin/merovin_surprise_mood_angry_handler.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

// One flag for each Kind. It is static, so the reference a missile keeps to it stays valid.
// RainbowMissile is built as a MagicMissile and shares that flag.
template <class Kind>
bool& SideOf()
{
    static bool side = false;
    return side;
}

}

void CurvedMissile::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    TintedMissile::GoToTarget(curve);
    const float distance = (target->Position() - startPos).Length();
    // Longer ways bow more. At a distance of 650 with LooksPart at 0.5 this is 650 / 1300 * 75 =
    // 37.5, to one side or the other.
    bulge = distance / 1300 * (50 + 50 * engine::LooksPart()) * (side ? -1.f : 1.f);
    side = !side;
    // 25 units as a part of the way, so 0.05 for 500 units. A distance of 0 gives 0, and
    // UpdateMove then finds no direction and leaves the rotation alone.
    lookAhead = distance > 0 ? 25 / distance : 0;
    UpdateMove(0); // it is drawn before the first move
}

Vector2 CurvedMissile::PointAt(float part) const
{
    const Vector2 end = {targetPos.x - targetOffset.x, targetPos.y};
    // 4 * part * (1 - part) is 0 at both ends and 1 in the middle, so the bow leaves start and end
    // in place. At a quarter of the way it is 0.75 of the bulge.
    return startPos + (end - startPos) * part + Vector2{0, 4 * part * (1 - part) * bulge};
}

void CurvedMissile::UpdateMove(float val)
{
    FollowTarget();
    SetTrailDepth(targetPos.y - targetOffset.y + 5);
    SetXYUnrounded(PointAt(val));
    // Sorted by its start in the first half and by its target in the second.
    SetZ(val < 0.5f ? startPos.y : targetPos.y - targetOffset.y + 5);
    // Pulses between 0.5 and 1, nearly four times on the way.
    projectileGraphic->SetScale(pulses ? 0.5f + 0.25f * (std::sin(24 * val) + 1) : 1);
    // The direction comes from a point a little ahead and one a little behind. The curve goes on
    // outside 0 to 1, so this works at both ends as well.
    const Vector2 way = PointAt(val + lookAhead) - PointAt(val - lookAhead);
    if (way.Length() <= 0.00001f)
        return;
    const float angle = std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float>;
    projectileGraphic->SetRotation(angle);
    if (trail && turnsTrail)
        trail->InitialRotation = angle;
}

// --- Magic

MagicMissile::MagicMissile() : CurvedMissile(SideOf<MagicMissile>()) { }

void MagicMissile::SetDetails(const Json& data)
{
    CurvedMissile::SetDetails(data);
    impactOffset.y = static_cast<float>(SafeRead::Int(data, "impact_offset_y"_sym, -30));
    Color tint = Color::Parse(SafeRead::GetString(data, "projectile_graphic_tint"_sym)).value_or(Color::White);
    // Merovin's anger overrides the tint from the data, for the missile, its trail and its impact
    // alike.
    if (SafeRead::GetString(data, "graphic_source"_sym) == "merovin") {
        const auto* const mood = ActiveEffectKeyHandler::GetHandler<MerovinSurpriseMoodAngryHandler>(
            OstvarsObjects::GetThisAs<Hero>(Source()));
        if (mood && mood->IsAngryActive())
            tint = trailTint = impactTint = mood->AttackTint();
    }
    projectileGraphic->SetTint(tint);
}

void RainbowMissile::UpdateMove(float val)
{
    MagicMissile::UpdateMove(val);
    // Comes after the base's move and replaces the tint set in SetDetails. The hue runs once round
    // the circle.
    projectileGraphic->SetTint(Color::FromHsv({val, 1, 1}));
}

// --- Ice and fire

Frostbite::Frostbite() : CurvedMissile(SideOf<Frostbite>()) { }

Ref<ParticleSystem> Frostbite::MakeTrail() const
{
    const auto flakes = New<ParticleSystem>();
    flakes->SetParticleGraphics(
        std::vector<std::string>{"Effect_SnowflakeParticle", "Effect_Snowflake1", "Effect_Snowflake2"});
    flakes->SpawnRate = 100;
    flakes->SpawnShape = ParticleSystem::GetRadiusSpawnShape(6);
    flakes->InitialVelocity = {10, 30};
    flakes->VelocityJitter = {5, 20};
    flakes->SetTimeToLive(1);
    flakes->ScaleLerp.Add({}, 0);
    flakes->ScaleLerp.Add({0.75f, 0.75f}, 0.1f);
    flakes->ScaleLerp.Add({}, 1);
    flakes->AlphaLerp.Add(0, 0);
    flakes->AlphaLerp.Add(0.5f, 0.1f);
    flakes->AlphaLerp.Add(0, 1);
    flakes->TintLerp.Add(trailTint);
    return flakes;
}

ScorchingRay::ScorchingRay()
    : ScorchingRay(SideOf<ScorchingRay>(), "Effect_ScorchingRay_Particle", "Effect_ScorchingRay_Hit")
{
    turnsTrail = false;
}

ScorchingRay::ScorchingRay(bool& side, std::string_view graphic, std::string_view impact)
    : CurvedMissile(side),
      graphic(graphic),
      impact(impact)
{
    pulses = false;
}

void ScorchingRay::SetDetails(const Json& data)
{
    CurvedMissile::SetDetails(data);
    // A graphic of the skin goes before the named one, but the impact graphic is the same for all
    // skins.
    if (const std::int32_t ofSkin = SafeRead::Int(GetSkinProperties(), "simple_projectile_graphic_id"_sym); ofSkin > 0)
        SetGraphicID(ofSkin);
    else
        SetGraphicName(graphic);
    SetImpactGraphicName(impact);
}

Ref<ParticleSystem> ScorchingRay::MakeTrail() const
{
    // Keeps the usual trail and replaces only its colours, which have to be emptied first or the
    // old ones would stay in the lerp.
    const Ref<ParticleSystem> sparks = CurvedMissile::MakeTrail();
    sparks->TintLerp = {};
    sparks->TintLerp.Add({0.94f, 0.655f, 0.031f, 1});
    sparks->TintLerp.Add({172 / 255.f, 243 / 255.f, 250 / 255.f, 1});
    return sparks;
}

ScorchingRayVyndra::ScorchingRayVyndra()
    : ScorchingRay(SideOf<ScorchingRayVyndra>(), "Effect_VyndraScorchingRayProjectile", "Effect_VyndraScorchingRayHit")
{
}

}
