/*
 * Moves things that are lobbed, run, spin or fall towards a target. The constructors set speed and
 * graphic, SetDetails may replace them, and UpdateMove places the object for a value that is 0 at
 * the start and 1 on arrival. Several classes let Projectile do the straight move first and then
 * add their own turn, swing, size or depth, so that order matters. The boulder of the statue also
 * plays its move backwards to leave.
 */
#include "game/visuals/projectiles/thrown_objects.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float halfTurn = std::numbers::pi_v<float>;

std::int32_t GraphicByName(std::string_view name)
{
    return engine::GraphicFactory::Instance().GetGraphicDefByName(name)->ID;
}

}

// --- Lobbed

LobbedObject::LobbedObject(const LobbedLook& look) : ofAnySize(look.OfAnySize)
{
    speed = look.Speed;
    hasTrail = look.Trail;
    defaultProjectileID = look.GraphicName.empty() ? look.Graphic : GraphicByName(look.GraphicName);
}

void LobbedObject::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    // Objects of random size keep the graphic from their look, whatever the details ask for.
    if (!ofAnySize && data.Has("projectile_graphic_id"_sym))
        SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym));
}

void LobbedObject::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    Projectile::Go(party, aim, parent, std::move(done));
    if (ofAnySize) {
        SetImpactGraphicName("Effect_MeleeHit"); // whatever the details say
        SetScale(1.3f + 0.3f * engine::LooksPart());
    }
    rotationSpeed = 450 + 250 * engine::LooksPart();
}

void LobbedObject::UpdateMove(float val)
{
    FollowTarget();
    // A flight of 0.5 seconds gives a height of 165. Very short ones still rise 80, and from 1.04
    // seconds on it stays at 300.
    const float height = std::clamp(timeToTarget * 250 + 40, 80.f, 300.f);
    const float edge = std::sin(halfTurn / 4);
    // Only the top of the sine is used, from 45 to 135 degrees, and stretched so that it runs from
    // 0 over 1 back to 0. At a quarter of the way the object is already at 0.74 of its height.
    const float rise = (std::sin((0.5f * val + 0.25f) * halfTurn) - edge) / (1 - edge);
    const Vector2 end = {targetPos.x - targetOffset.x, targetPos.y};
    SetXYUnrounded(Lerp(startPos, end, val) - Vector2{0, height * rise});
    SetTrailDepth(target->Y() + 5);
    // The value times the flight time is the seconds flown, so the speed of the turn doesn't
    // depend on the distance.
    Drawable::SetRotation(rotationSpeed * val * timeToTarget);
}

// --- Others that turn

Squirrel::Squirrel()
{
    speed = 700;
}

void Squirrel::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    SetGraphicID(
        SafeRead::Int(GetSkinProperties(), "squirrel_graphic_id"_sym, GraphicByName("Doodad_ClockworkSquirrel")));
    SetImpactGraphicName("Effect_FireballHit"); // whatever the details say
    impactOffset.y = -60;
}

void Squirrel::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    Projectile::GoToTarget(curve);
    // Measured once, so the rhythm of the zigzag stays the same when the target walks.
    distance = Distance(startPos, target->Position());
}

void Squirrel::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    const Vector2 way = targetPos - targetOffset - startPos;
    // Over 1200 units run goes from 0 to 1 and the swing shrinks from 40 to 0. Over 600 units it
    // ends at 0.5, with a swing of 20.
    const float run = val * distance / 1200;
    const float side = std::sin(30 * run);
    // The swapped and negated parts of the way give the direction across it.
    SetXYUnrounded(Position() + Vector2{way.y, -way.x}.Normalized() * (40 * (1 - run) * side));
    // The object itself stays upright. Its graphic alone rocks, up to 20 degrees, in time with the
    // swing.
    Drawable::SetRotation(0);
    projectileGraphic->SetRotation(20 * side);
}

UrchinThing::UrchinThing()
{
    speed = 2200;
    hasBlurLine = true;
    staticTargetPosition = true;
}

void UrchinThing::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    if (data.Has("graphic_id"_sym))
        SetGraphicID(SafeRead::Int(data, "graphic_id"_sym));
    rotateSpeed = static_cast<float>(SafeRead::Int(data, "rotate_speed"_sym));
}

void UrchinThing::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    // The square makes the turn speed up evenly. A rotate_speed of 10 and a flight of 0.5 seconds
    // give 150 degrees in all.
    Drawable::SetRotation(rotateSpeed * 60 * timeToTarget * val * val / 2); // faster and faster
}

// --- Heavy

BreakingBoulder::BreakingBoulder()
{
    speed = 2600;
    hasTrail = false;
    defaultProjectileID = 15307;
}

void BreakingBoulder::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    projectileGraphic->SetScale(1.5f);
    SetZ(target->Y() + 100);
}

FlamingMudball::FlamingMudball()
{
    speed = 2600;
    defaultProjectileID = 14915;
}

Ref<ParticleSystem> FlamingMudball::MakeTrail() const
{
    const auto smoke = New<ParticleSystem>();
    smoke->SetParticleGraphics(
        std::array<std::string, 2>{"Effect_TrialsSmokeParticle_1", "Effect_TrialsSmokeParticle_2"});
    smoke->SpawnRate = 200;
    smoke->InitialVelocity = {0, -50};
    smoke->VelocityJitter = {10, 10};
    smoke->SetTimeToLive(2);
    smoke->ScaleLerp.Add({0.2f, 0.2f}, 0);
    smoke->ScaleLerp.Add({0.4f, 0.4f}, 0.1f);
    smoke->ScaleLerp.Add({1, 1}, 1);
    smoke->AlphaLerp.Add(1);
    smoke->AlphaLerp.Add(0);
    return smoke;
}

void FlamingMudball::UpdateMove(float val)
{
    Projectile::UpdateMove(val);
    projectileGraphic->SetScale(2);
}

DemonGrinderBall::DemonGrinderBall()
{
    hasTrail = false;
    faceTarget = false;
    targetOffset = {};
    defaultProjectileID = 8266;
}

void DemonGrinderBall::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    speed = SafeRead::Float(data, "speed"_sym, 2400);
}

// Changes the depth, not the place on the screen: 200 in front of its own Y while far away, 50 at
// 50 units from the target, and 0 on arrival.
void DemonGrinderBall::SetHeight()
{
    SetZ(Y() + 200 * std::min(1.f, Distance(Position(), targetPos) / 200));
}

void DemonGrinderBall::UpdateMove(float val)
{
    // Sideways it starts fast and slows down, downwards it is the other way round. Halfway in time
    // it has made 0.75 of the way across and 0.25 of the way down, which bends the path like a
    // fall.
    SetXYUnrounded(startPos + (targetPos - startPos) * Vector2{1 - (1 - val) * (1 - val), val * val});
    SetHeight();
}

void DemonGrinderBall::MoveComplete()
{
    ShakeScreen(25, 0.5f);
    Projectile::MoveComplete();
}

WalkingStatueBoulder::WalkingStatueBoulder()
{
    staticTargetPosition = true;
    defaultProjectileID = 7862;
}

void WalkingStatueBoulder::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // Set before the flight begins, so that it starts right above the target, higher than the top
    // edge by the graphic's height.
    SetPosition({target->X(), -projectileGraphic->Height()});
    DemonGrinderBall::GoToTarget(curve);
}

void WalkingStatueBoulder::UpdateMove(float val)
{
    // Skips the curve of DemonGrinderBall: this one comes straight down.
    Projectile::UpdateMove(val);
    SetHeight();
}

// Deals the damage itself and leaves out the MoveComplete of its base classes, because the flight
// must stay open until Retract has pulled the boulder up.
void WalkingStatueBoulder::MoveComplete()
{
    SetHeight();
    ShakeScreen(25, 0.5f);
    DealDamage(*target);
    lie.Start(1, Bind<&WalkingStatueBoulder::Retract>(this));
}

void WalkingStatueBoulder::Retract()
{
    constexpr float upwards = 400; // units a second
    // Runs from 1 to 0 through the same UpdateMove, so the boulder goes back the way it came. 800
    // units take 2 seconds.
    moveTween.Init(Bind(this, [this](float val) { UpdateMove(val); }), engine::SimpleTween::EaseLinear, 1, 0,
        Distance(startPos, targetPos) / upwards);
    moveTween.OnFinish = Bind(this, [this] { Finished(); });
}

}
