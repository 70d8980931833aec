/*
 * Feathers and debris, drawn mostly by particle systems. FeatherFlurry and FallingFeathers share
 * one maker of drifting feathers, set up by a DriftLook, and put its result in place as their
 * trail before the base's AddTrail runs. FeatherFlurry also fires four large feathers by a timer
 * of its own. FallingDebris is a plain projectile that starts above its target, if need be after a
 * random delay.
 */
#include "game/visuals/projectiles/feathers_debris.h"

#include "base/random.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::string_view usualFeather = "Projectile_ZwikkaFeather";

struct DriftLook {
    std::string_view Graphic = usualFeather;
    float Scale = 1;
    float Alpha = 0.5f;
    float Gravity = 300;
    float Wind = 220;
};

// To and fro, in five groups that take turns, and a little up at both ends.
void Sway(ParticleSystem& feathers, float elapsed, Particle& feather)
{
    constexpr float period = 1.3f; // seconds
    // The remainder of the identity, 0 to 4, becomes a phase of 0 to 0.8 periods, so the groups
    // follow each other by 0.26 seconds.
    const float group = static_cast<float>(static_cast<std::uint64_t>(feather.GetIdentity()) % 5) / 5;
    const float sway = std::sin(2 * std::numbers::pi_v<float> * (feathers.TotalActiveTime() / period + group));
    // The changes of velocity below are given for a sixtieth of a second. An elapsed time of 1/30
    // counts as 2, which keeps the sway alike at other frame rates.
    const float frames = elapsed * 60;
    // Lift is given only near the ends of the swing, and not to a feather that already rises at 30
    // or more.
    if (feather.Velocity.y > -30 && std::abs(sway) > 0.8f)
        feather.Velocity.y -= (10 * std::abs(sway) + 0.8f) * frames;
    feather.Velocity.x += 10 * sway * frames;
    // Set from the initial rotation rather than added to the last one, so the tilt stays within 40
    // degrees and doesn't build up.
    feather.SetRotation(feather.InitialRotation + 40 * sway);
}

Ref<ParticleSystem> MakeDriftingFeathers(const DriftLook& look)
{
    const auto feathers = New<ParticleSystem>();
    feathers->SetParticleGraphic(look.Graphic);
    feathers->SpawnRate = 30;
    feathers->InitialVelocity = {look.Wind, -115};
    feathers->VelocityJitter = {50, 10};
    feathers->VelocityDamp = 0.02f;
    feathers->SetTimeToLive(3.8f);
    feathers->RotationJitter = 360;
    feathers->ScaleJitter = 0.6f;
    feathers->ScaleLerp.Add({0.2f, 0.2f}, 0);
    feathers->ScaleLerp.Add({look.Scale, look.Scale}, 0.1f);
    feathers->AlphaLerp.Add(0, 0);
    feathers->AlphaLerp.Add(look.Alpha, 0.1f);
    feathers->AlphaLerp.Add(look.Alpha, 0.65f);
    feathers->AlphaLerp.Add(0, 1);
    feathers->AccelerationLerp.Add({0, look.Gravity});
    const auto wind = New<ParticleEffector>();
    wind->ParticleUpdateWithSystem = Bind(wind, &Sway);
    feathers->ParticleEffectors.push_back(wind);
    return feathers;
}

}

// --- Volley

FeatherFlurry::FeatherFlurry()
{
    speed = 1800;
}

void FeatherFlurry::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    feather = SafeRead::GetString(GetSkinProperties(), "feather_particle_name"_sym, usualFeather);
}

void FeatherFlurry::Show()
{
    // A flight that is hidden within this tenth of a second fires no large feathers, as Hide stops
    // the timer.
    shootTimer.Start(0.1f, Bind<&FeatherFlurry::Shoot>(this));
}

void FeatherFlurry::Hide()
{
    shootTimer.Stop();
}

void FeatherFlurry::AddTrail()
{
    trail = MakeDriftingFeathers({.Graphic = feather});
    Projectile::AddTrail();
}

// What drops the small feathers is faster than the large ones.
void FeatherFlurry::UpdateMove(float val)
{
    constexpr float dropperSpeed = 2500; // units a second
    // The flight is timed for the large feathers' 1800, and the dropper covers it at 2500. It
    // arrives at val 0.72, and is then hidden while the flight goes on.
    const float part = val * dropperSpeed / speed;
    Projectile::UpdateMove(part);
    if (part < 1)
        return;
    HideGraphic();
    StopTrail();
}

void FeatherFlurry::Shoot()
{
    const Vector2 way = targetPos - startPos;
    const Vector2 direction = way.Normalized();
    const auto feathers = New<ParticleSystem>();
    feathers->SetParticleGraphic(feather);
    feathers->RunAuto = false;
    feathers->SpawnShape = ParticleSystem::GetLineSpawnShape({}, direction * 100, 35);
    feathers->InitialVelocity = direction * speed;
    // The picture's angle is counted against y, which points down: a shot to the right gets 180
    // degrees, one straight down 90.
    feathers->InitialRotation = 180 - std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float>;
    // Four fifths of the time for the whole way: 900 units at 1800 give 0.4 seconds. The lower
    // bound keeps the lifetime above 0 when start and target coincide.
    feathers->SetTimeToLive(std::max(0.01f, way.Length() * 0.8f / speed));
    feathers->AlphaLerp.Add(1, 0);
    feathers->AlphaLerp.Add(1, 0.9f);
    feathers->AlphaLerp.Add(0, 1);
    feathers->ScaleLerp.Add({0.1f, 0.1f}, 0);
    feathers->ScaleLerp.Add({1.8f, 1.8f}, 0.1f);
    const auto end = New<ParticleEffector>();
    // Start and length are captured as copies, so the check doesn't depend on this projectile,
    // which may be fired anew or be gone while the feathers still fly.
    end->ParticleUpdate = Bind(end, [from = startPos, length = way.Length()](float, Particle& shot) {
        if (Distance(shot.Place, from) > length)
            shot.TimeAlive = 100; // beyond its lifetime
    });
    feathers->ParticleEffectors.push_back(end);
    feathers->SetPosition(startPos);
    parentClip->addChild(feathers);
    parentClip->addChild(&feathers->ParticleLayer());
    feathers->Activate(&controller->GameInstance());
    // RunAuto is off, so the feathers are spawned by hand, between Activate and Deactivate.
    for (std::int32_t i = 0; i < 4; ++i)
        feathers->SpawnNewParticle(0.053f * static_cast<float>(i));
    feathers->Deactivate();
}

// --- Curtain

FallingFeathers::FallingFeathers()
{
    speed = 220;
    faceTarget = false;
}

void FallingFeathers::AddTrail()
{
    trail = MakeDriftingFeathers({.Scale = 2.5f, .Alpha = 0.7f, .Gravity = 200, .Wind = 0});
    // Half the screen's width in units of the play area: 1280 pixels at a scale of 0.8 give 800,
    // and a line from -800 to 800.
    const float half = static_cast<float>(engine::EngineSettings::Instance().ScreenWidth)
        / controller->GameScreen().PlayAreaScale() / 2;
    trail->SpawnShape = ParticleSystem::GetLineSpawnShape({-half, 0}, {half, 0}, 130);
    Projectile::AddTrail();
}

// --- Debris

FallingDebris::FallingDebris()
{
    staticTargetPosition = true;
}

void FallingDebris::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    const std::vector<std::int32_t> graphics = SafeRead::ListInt(data, "projectile_graphic_ids"_sym);
    // Without a list the graphic set by the base remains. The index counts on Next leaving out its
    // upper bound: 0 to 2 for three graphics.
    if (!graphics.empty())
        SetGraphicID(graphics[static_cast<std::size_t>(
            engine::LooksRandom().Next(0, static_cast<std::int32_t>(graphics.size())))]);
    speed = static_cast<float>(SafeRead::Int(data, "projectile_speed"_sym, 1200));
    staggerTime = SafeRead::Float(data, "debris_stagger_time"_sym);
}

void FallingDebris::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    // Also done for debris that has to wait, so it is above the target's present place before the
    // delay begins.
    SetPosition(aim.Position() - Vector2{0, 1000});
    if (staggerTime <= 0)
        return Projectile::Go(party, aim, parent, std::move(done));
    // The caller's target and parent may be released during the delay, so the timer's callback
    // holds references to both.
    const auto fall = [this, &party, aim = Ref<Target>(&aim), layer = Ref<Drawable>(&parent), done = std::move(done)] {
        Projectile::Go(party, *aim, *layer, done);
    };
    // Each piece waits for a random part of the longest delay: 0.25 of 0.6 seconds is 0.15. This
    // spreads out debris fired together.
    delay.Start(staggerTime * static_cast<float>(base::SharedRandom().NextDouble()), Bind(this, fall));
}

}
