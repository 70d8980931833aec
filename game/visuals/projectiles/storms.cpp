/*
 * Rains particles on a target and deals damage by the progress of the flight. A storm is a
 * projectile whose trail is the rain: drops that fall below the target turn into bursts, while
 * each move update deals the damage steps that are due. At the end the remaining steps are dealt,
 * the trail stops and a short timer delays the finish. Some storms move their emitter down to the
 * target; the long ones hold it still and use the flight only as a clock. Subclasses supply the
 * graphics, the emitter's place and the particle settings.
 */
#include "game/visuals/projectiles/storms.h"

#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float firstHit = 0.2f; // part of its time in which the first drops fall
constexpr float endTime = 1; // seconds
constexpr Color ice{0.6f, 0.9f, 0.9f, 1};

Ref<ParticleSystem> MakeFlames(Vector2 velocity)
{
    const auto flames = New<ParticleSystem>();
    flames->SpawnRate = 20;
    flames->SpawnShape = ParticleSystem::GetRadiusSpawnShape(100);
    flames->InitialVelocity = velocity;
    flames->VelocityJitter = {100, 100};
    flames->SetTimeToLive(1);
    // A flame swells from a fifth to full size in the first tenth of its life, then shrinks to
    // half while it fades out.
    flames->ScaleLerp.Add({0.2f, 0.2f}, 0);
    flames->ScaleLerp.Add({1, 1}, 0.1f);
    flames->ScaleLerp.Add({0.5f, 0.5f}, 1);
    flames->AlphaLerp.Add(1);
    flames->AlphaLerp.Add(0);
    return flames;
}

}

Storm::Storm(StormLook look, std::int32_t damageSteps) : look(std::move(look)), damageSteps(damageSteps) { }

void Storm::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    // Steps are counted per flight. Without the reset a second flight would find them all dealt
    // and skip its even damage.
    dealt = 0;
    Projectile::Go(party, aim, parent, std::move(done));
    HideGraphic(); // the one of the hero's skin
}

void Storm::AddTrail()
{
    // The trail and its burst effector must be ready before the base call at the end. MakeTrail is
    // virtual, so each storm brings its own particles, while the graphics come from its look.
    trail = MakeTrail();
    trail->SetParticleGraphics(look.Drops);
    const auto bursts = New<ParticleEffector>();
    bursts->ParticleUpdate = Bind(this, [this](float, Particle& drop) {
        // A drop falls on until its y exceeds the target's, and then bursts where it is.
        if (!target || drop.Y() <= target->Y())
            return;
        AddBurst(drop.Position(), look.Burst, look.BurstScale);
        drop.TimeAlive = 100; // beyond a drop's lifetime
    });
    trail->ParticleEffectors.push_back(bursts);
    Projectile::AddTrail();
}

void Storm::AddBurst(Vector2 at, std::string_view graphic, float scale)
{
    // The shake below is skipped along with the burst, so drops don't shake the screen when
    // nothing is drawn.
    if (!IsDrawn() || !parentClip)
        return;
    const Ref<engine::Drawable> burst = GetPoolDrawable();
    burst->LoadFromGraphicName(graphic);
    burst->SetPosition(at);
    burst->SetZ(at.y + 15);
    burst->SetScale(scale);
    parentClip->addChild(burst);
    engine::PlayWithCallback::Play(*burst, 0, Bind(burst, [played = burst.Get()] { ReturnPoolDrawable(played); }));
    if (shakes)
        ShakeScreen(4, 0.1f);
}

void Storm::UpdateMove(float val)
{
    // A storm that doesn't come down keeps its emitter where it was put. Its damage still follows
    // the time.
    if (comesDown)
        Projectile::UpdateMove(val);
    DealUntil(val);
}

void Storm::DealUntil(float part)
{
    // The first fifth of the flight deals nothing, and the rest is stretched to run from 0 to 1.
    // With 45 steps, a part of 0.6 gives 0.5 and so 22 steps due.
    const float rained = std::clamp((part - firstHit) / (1 - firstHit), 0.f, 1.f);
    const auto due = static_cast<std::int32_t>(rained * static_cast<float>(damageSteps));
    // One update can owe several steps after a long frame, so the loop catches up. With 0 damage
    // steps it never runs, which also keeps the division from meeting a zero.
    while (dealt < due) {
        ++dealt;
        // The last argument is true for the final step alone.
        DealDamage(*target, 1 / static_cast<float>(damageSteps), dealt == damageSteps);
    }
}

void Storm::MoveComplete()
{
    // Deals whatever the move updates left over, so the full number of steps is reached even if
    // the last update came early.
    DealUntil(1);
    StopTrail();
    AddBurst(Position() + look.LastBurstOffset, look.Burst, look.BurstScale);
    if (shakes)
        ShakeScreen(look.LastShake, look.LastShakeTime);
    // The flight stays open for a second after the last burst, counted only while the game's
    // timers run.
    ending.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    ending.Start(endTime, Bind(this, [this] { Finished(); }));
}

// --- Fire

FlameStrike::FlameStrike()
    : Storm({.Drops = {"Effect_FlameStrike_Particle1", "Effect_FlameStrike_Particle2"},
                .Burst = "Effect_FlameStrike_Impact",
                .LastBurstOffset = {0, 40}},
          45)
{
    speed = 300;
}

void FlameStrike::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // High above the target and a little to the left. It is set before the base call, which takes
    // the way from the current position.
    SetPosition(target->Position() + Vector2{-100, -1000});
    Storm::GoToTarget(curve);
}

Ref<ParticleSystem> FlameStrike::MakeTrail() const
{
    return MakeFlames({-10, 1400});
}

SkyFireball::SkyFireball()
    : Storm({.Drops = {"Effect_FlameStrike_Particle1", "Effect_FlameStrike_Particle2"},
                .Burst = "Effect_FlameStrike_Impact",
                .LastBurstOffset = {0, 40}},
          0)
{
    speed = 600;
}

void SkyFireball::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // Up and to the right by the same distance, so the fall is a diagonal to the left, as is the
    // velocity of the flames.
    SetPosition(target->Position() + Vector2{1000, -1000});
    hasStruck = false;
    Storm::GoToTarget(curve);
}

Ref<ParticleSystem> SkyFireball::MakeTrail() const
{
    const Ref<ParticleSystem> flames = MakeFlames({-1400, 1400});
    // Show must have run before this, since it makes the fireball whose rotation is read.
    flames->InitialRotation = fireball->Rotation();
    return flames;
}

void SkyFireball::Show()
{
    fireball = New<engine::Drawable>();
    fireball->LoadFromGraphicID(4729);
    fireball->SetXYUnrounded(startPos);
    const Vector2 way = targetPos - startPos;
    // The arctangent of the quotient gives angles between -90 and 90, the same for a way and its
    // reverse. A way of -1000, 1000 gives -45.
    fireball->SetRotation(std::atan(way.y / way.x) * 180 / std::numbers::pi_v<float>);
    fireball->SetZ(Z());
    parentClip->addChild(fireball);
}

void SkyFireball::Hide()
{
    if (fireball)
        fireball->RemoveFromParent();
    fireball = nullptr;
}

void SkyFireball::UpdateMove(float val)
{
    Storm::UpdateMove(val);
    constexpr float fallTime = 0.5f;
    // The fireball falls in half a second however long the flames take. With a timeToTarget of 2
    // seconds it strikes at a val of 0.25.
    const float time = val * timeToTarget;
    if (fireball)
        fireball->SetXYUnrounded(Lerp(startPos, targetPos - Vector2{targetOffset.x, 0}, time / fallTime));
    // The flag is touched only once the time is up, so the first update after that strikes and
    // later ones return here.
    if (time < fallTime || std::exchange(hasStruck, true))
        return;
    Hide();
    AddBurst(target->Position(), look.Burst);
    AddBurst(target->Position(), "Effect_FireballHit", 1.5f);
    // This storm has 0 damage steps, so DealUntil deals nothing and the damage comes from this one
    // hit.
    DealDamage(*target);
}

// --- Ice and iron

LongStorm::LongStorm(StormLook look) : Storm(std::move(look), 50)
{
    comesDown = false;
    faceTarget = false;
    targetOffset.y = 0;
}

void LongStorm::SetDetails(const Json& data)
{
    Storm::SetDetails(data);
    // A value of 50 becomes 0.5, which doubles the speed to 800 and halves the duration. The lower
    // bound keeps zero or negative input out of the divisions by it.
    percent = std::max(0.01f, SafeRead::Float(data, "percent"_sym, 100) / 100);
    shakes = SafeRead::Bool(data, "shake"_sym, true);
    speed = 400 / percent;
}

void LongStorm::Start(Vector2 emitter, Vector2 from)
{
    // The base call measures the way from here, which sets the duration. Only then does the
    // emitter go to its real place, where it stays because comesDown is false.
    SetPosition(from);
    Storm::GoToTarget(engine::SimpleTween::EaseLinear);
    SetPosition(emitter);
}

void LongStorm::MoveComplete()
{
    Storm::MoveComplete();
    // The even steps already add up to the whole damage, so this hit comes on top of them. It
    // lands before the flight finishes, as the base only started its closing timer.
    DealDamage(*target);
}

Ref<ParticleSystem> LongStorm::MakeTrail() const
{
    const auto drops = New<ParticleSystem>();
    drops->InitialVelocity = {};
    drops->VelocityJitter = {200, 200};
    return drops;
}

IceStorm::IceStorm()
    : LongStorm({.Drops = {"Effect_IceStorm_Projectile"},
          .Burst = "Effect_IceStorm_Hit",
          .LastShake = 5,
          .LastShakeTime = 0.2f})
{
}

void IceStorm::SetDetails(const Json& data)
{
    LongStorm::SetDetails(data);
    isEnemyAttack = SafeRead::Bool(data, "is_enemy_attack"_sym);
}

void IceStorm::GoToTarget(engine::SimpleTween::TweenFunction)
{
    // Starts 600 to the side the attack comes from and just above the top. The angles in
    // MakeTrail, 225 and -45, mirror each other to match.
    const Vector2 from = {target->X() + (isEnemyAttack ? 600.f : -600.f), -50};
    Start(from + Vector2{targetOffset.x, 0}, from);
}

Ref<ParticleSystem> IceStorm::MakeTrail() const
{
    const Ref<ParticleSystem> shards = LongStorm::MakeTrail();
    shards->SpawnRate = 20 / percent;
    shards->SpawnShape = ParticleSystem::GetRadiusSpawnShape(60);
    shards->OverrideParticleChanceOfSpawning = 0.25f;
    // Rate and lifetime change in opposite ways: at a percent of 0.5 they are 40 and 1.5, at 1
    // they are 20 and 3, a product of 60 both times.
    shards->SetTimeToLive(3 * percent);
    shards->SetBaseScale(0.5f);
    shards->ScaleJitter = 0.4f;
    shards->EmitterAngleRange = isEnemyAttack
        ? EmitterAngleRangeInfo{.MinAngle = 225, .MaxAngle = 225, .Velocity = 1800, .VelocityJitter = 60}
        : EmitterAngleRangeInfo{.MinAngle = -45, .MaxAngle = -45, .Velocity = 1800, .VelocityJitter = 60};
    shards->TintLerp.Add(ice);
    return shards;
}

RaidingParty::RaidingParty()
    : LongStorm({.Burst = "Effect_CannonballBlast", .BurstScale = 3, .LastShake = 5, .LastShakeTime = 0.2f})
{
}

void RaidingParty::SetDetails(const Json& data)
{
    LongStorm::SetDetails(data);
    // The constructor leaves the drops empty, so the details must be set before AddTrail reads
    // them.
    look.Drops = {SafeRead::GetString(data, "projectile_graphic_name"_sym, "Effect_Cannonball")};
    spawnRotation = SafeRead::Float(data, "projectile_spawn_rotation"_sym);
    ignoreTint = SafeRead::Bool(data, "ignore_tint"_sym);
}

Rect RaidingParty::Field() const
{
    // With a play area from 0 to 1920 and a formation that ends at 700, the field starts at 700
    // and is 1220 wide.
    const Rect all = controller->PlayAreaRect().PlayArea();
    const Rect formation = controller->GetFormation().FormationBounds();
    const float left = formation.Right();
    return {left, all.y, all.Right() - left, all.height};
}

void RaidingParty::GoToTarget(engine::SimpleTween::TweenFunction)
{
    const Rect field = Field();
    Start({field.x + field.width / 2 - 600, field.y + field.height / 2 - 100}, {target->X() - 950, -50});
}

Ref<ParticleSystem> RaidingParty::MakeTrail() const
{
    const Rect field = Field();
    const Ref<ParticleSystem> balls = LongStorm::MakeTrail();
    balls->SpawnRate = 10 / percent;
    // A box of the field's size, centred 600 above the emitter. As the emitter itself is 600 left
    // of and 100 above the field's centre, the balls start up and to the left and slant down
    // across the field.
    balls->SpawnShape
        = ParticleSystem::GetBoxSpawnShape({-field.width / 2, -600 - field.height / 2, field.width, field.height});
    balls->SetTimeToLive(5);
    balls->SetBaseScale(1.5f);
    balls->ScaleJitter = 0.3f;
    balls->EmitterAngleRange
        = EmitterAngleRangeInfo{.MinAngle = -35, .MaxAngle = -40, .Velocity = 1500, .VelocityJitter = 300};
    balls->InitialRotation = spawnRotation;
    if (!ignoreTint)
        balls->TintLerp.Add(ice);
    return balls;
}

}
