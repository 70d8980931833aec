/*
 * Runs spells whose effect lies in how they land: on an area, through the target, or down onto it.
 * AreaSpell asks the attack for the monsters struck, plays a clip on each, and then leaves the
 * rest of the impact to its base. The piercing kind stretches the flight beyond the target, while
 * the others override the movement to hover, touch and rise, or stay put. Where a strike can be
 * reached in two ways, a flag lets it happen once.
 */
#include "game/visuals/projectiles/impact_effect_projectiles.h"

#include "base/subscriptions.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

// --- On an area

namespace
{

// Plays once on a monster, or until that leaves: its next life must not show it.
class MonsterClip : public engine::Drawable
{
public:
    MonsterClip(std::string_view graphic, float y, MonsterTarget& on)
    {
        LoadFromGraphicName(graphic);
        SetY(y);
        on.AddClipToMonster(*this);
        // The clip lives on as a child of the monster's graphic. If it wasn't attached, there is
        // nothing to play or to listen for.
        if (!HasParent())
            return;
        listen(on.GetMonster()->OnDeactivate, Bind<&MonsterClip::Leave>(this));
        plays.Play(*this, 0, Bind<&MonsterClip::Leave>(this));
    }

private:
    // Runs when the monster leaves or the animation ends, whichever is first. Both are cancelled
    // so that the other can't call it later.
    void Leave()
    {
        listen.Clear();
        plays.Cancel();
        RemoveFromParent();
    }

    base::Subscriptions listen;
    engine::ManagedAnimationCallbackSet plays;
};

}

AreaSpell::AreaSpell(const SimpleProjectileLook& look, std::string_view clip) : SimpleProjectile(look), clip(clip) { }

void AreaSpell::Impact()
{
    if (!clip.empty() && Shot().AOETargetCallback) {
        // Asked for even when nothing is drawn: only the clips below depend on IsDrawn.
        std::vector<MonsterTarget*> struck = Shot().AOETargetCallback(*target, *this);
        if (auto* const aim = dynamic_cast<MonsterTarget*>(target.Get()); aim && MarksTarget())
            struck.push_back(aim);
        if (IsDrawn())
            for (MonsterTarget* const one : struck)
                New<MonsterClip>(Clip(), impactOffset.y, *one);
    }
    SimpleProjectile::Impact();
}

AcidArrow::AcidArrow(std::string_view clip)
    : AreaSpell({.Speed = 1200, .GraphicName = "Effect_OsselsAcidArrow_Projectile"}, clip)
{
}

void AcidArrow::SetDetails(const Json& data)
{
    AreaSpell::SetDetails(data);
    SetImpactGraphicName("Effect_OsselsAcidArrow_Hit"); // whatever the details say
}

Ref<ParticleSystem> AcidArrow::MakeTrail() const
{
    const Ref<ParticleSystem> drops = AreaSpell::MakeTrail();
    drops->TintLerp.Add({0, 1, 0, 1});
    return drops;
}

CircleOfDeath::CircleOfDeath()
    : AreaSpell({.Speed = 4200, .Trail = false, .ImpactGraphic = 845}, "Effect_CircleofDeath_Hit")
{
}

// --- Through the target

PiercingSpell::PiercingSpell(const SimpleProjectileLook& look, std::string_view clip, float reach)
    : AreaSpell(look, clip),
      reach(reach)
{
}

void PiercingSpell::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    AreaSpell::GoToTarget(curve); // takes as long as the way to the target
    // Replaces the end only after the base has worked out the time. With reach 1600 and a target
    // 400 away, the target is passed at val 0.25, and the flight is four times as fast as one that
    // ends there.
    targetPos = startPos + (target->Position() - startPos).Normalized() * reach + Vector2{0, targetOffset.y};
}

// Doesn't follow the target: the line is fixed at launch, and a monster that moves doesn't bend
// it.
void PiercingSpell::UpdateMove(float val)
{
    SetXYUnrounded(Lerp(startPos, targetPos, val));
    UpdateBlurLine();
    SetRotation();
}

Impale::Impale()
    : PiercingSpell(
          {.Speed = 2600, .Graphic = 843, .BlurLine = true, .Trail = false, .ImpactGraphic = 844, .ImpactOffsetY = -60},
          "Effect_Impale_Hit", 1600)
{
}

void Impale::SetDetails(const Json& data)
{
    PiercingSpell::SetDetails(data);
    // Comes after the base, so that the skin's graphic replaces the one already set.
    if (GetSkinProperties().Has("impale_graphic_id"_sym))
        SetGraphicID(SafeRead::Int(GetSkinProperties(), "impale_graphic_id"_sym));
}

std::string Impale::Clip() const
{
    return SafeRead::GetString(GetSkinProperties(), "impale_graphic_hit_name"_sym, PiercingSpell::Clip());
}

SkullCarvedArrow::SkullCarvedArrow()
    : PiercingSpell({.Graphic = 7086, .BlurLine = true, .Trail = false, .ImpactGraphic = 7094, .ImpactOffsetY = -60},
          "Effect_ShirvainSkullCarvedArrowHit", 1600)
{
}

TorskaldHammer::TorskaldHammer()
    : PiercingSpell({.Speed = 1800,
                        .Graphic = 3908,
                        .BlurLine = true,
                        .Trail = false,
                        .ImpactGraphic = 844,
                        .ImpactOffsetY = -60},
          "Effect_Impale_Hit", 2400)
{
}

void TorskaldHammer::SetDetails(const Json& data)
{
    PiercingSpell::SetDetails(data);
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, 3908));
    // Without this reset, a projectile used again would never strike.
    hasStruck = false;
}

void TorskaldHammer::UpdateMove(float val)
{
    PiercingSpell::UpdateMove(val);
    // Has to follow the base's update, which turns the graphic along its path. The whole flight
    // makes three and a half turns, 1260 degrees.
    Drawable::SetRotation(val * 360 * 3.5f);
    SetZ(Y() + 80);
    constexpr float screenHeight = 1080; // in the battle's units, whatever the window's size
    if (X() > controller->PlayAreaRect().PlayArea().Right() || Y() < 0 || Y() > screenHeight)
        MoveComplete();
}

// Reached from UpdateMove at the screen's edge and again when the flight runs out. Only the first
// call passes on.
void TorskaldHammer::MoveComplete()
{
    if (!std::exchange(hasStruck, true))
        PiercingSpell::MoveComplete();
}

// --- Onto the target

VorzakChillTouch::VorzakChillTouch() : SimpleProjectile({.Speed = 100, .Graphic = 19596}) { }

void VorzakChillTouch::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    hasTouched = false;
    SetAlpha(0);
    // Placed above the target before the base starts the flight, and invisible until UpdateMove
    // fades it in.
    SetPosition(target->Position() - Vector2{0, 250});
    SimpleProjectile::GoToTarget(curve);
}

void VorzakChillTouch::UpdateMove(float val)
{
    FollowTarget();
    // Keeps the path vertical above a target that moves.
    startPos.x = targetPos.x;
    // One flight covers both ways: near is 0 at the start, about 0.71 at val 0.25, 1 at the middle
    // and 0 again at the end. The clamp matters there, because the sine of a float pi comes out
    // slightly below zero.
    const float near = std::clamp(std::sin(val * std::numbers::pi_v<float>), 0.f, 1.f);
    SetXYUnrounded(Lerp(startPos, targetPos, near));
    SetZ(target->Y() + 1);
    SetAlpha(near);
    Drawable::SetRotation(60 * near);
    SetScaleX(-1);
    if (trail)
        trail->ParticleLayer().SetAlpha(near);
    SetTrailDepth(Z());
    if (val > 0.5f)
        Touch();
}

void VorzakChillTouch::Touch()
{
    if (!std::exchange(hasTouched, true))
        Impact();
}

void VorzakChillTouch::MoveComplete()
{
    // A long frame can skip from the first half to the end, and the touch must still happen.
    Touch();
    Finished();
}

Ref<ParticleSystem> VorzakChillTouch::MakeTrail() const
{
    const auto flakes = New<ParticleSystem>();
    flakes->SetParticleGraphic("Effect_SnowflakeParticle");
    flakes->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    flakes->InitialVelocity = {50, 25};
    flakes->VelocityJitter = {10, 10};
    flakes->SetTimeToLive(2);
    flakes->ScaleLerp.Add({1, 1}, 0);
    flakes->ScaleLerp.Add({0.25f, 0.25f}, 1);
    flakes->AlphaLerp.Add(0.5f, 0);
    flakes->AlphaLerp.Add(0, 1);
    flakes->TintLerp.Add({0.7f, 1, 1, 1});
    return flakes;
}

namespace
{

constexpr float blightTime = 0.2f; // seconds

}

Blight::Blight()
{
    faceTarget = false;
}

// The same for any distance, and equal to the life of a particle.
float Blight::ComputeTimeToTarget(Vector2, Vector2)
{
    return blightTime;
}

// There is no flight to draw: the spell sits on its target and moves with it.
void Blight::UpdateMove(float)
{
    FollowTarget();
    SetXYUnrounded(targetPos);
}

void Blight::Impact()
{
    const auto* const aim = dynamic_cast<MonsterTarget*>(target.Get());
    const Monster* const monster = aim ? aim->GetMonster() : nullptr;
    const auto is
        = [monster](std::string_view tag) { return monster && monster->Def().ParseTagExpression(tag, false); };
    // The order decides for a monster with several tags: an undead plant takes nothing. Targets
    // that aren't monsters match no tag and take the plain share of 1.
    const float share = is("undead") || is("construct") ? 0 : is("plant") ? 4 : 1;
    if (share > 0 && showHitEffect)
        target->AddHitEffect();
    DealDamage(*target, share);
    DoImpactGraphic();
}

void Blight::AddTrail()
{
    // Also brings targetPos up to date, which MakeTrail copies into its callback, so the two can't
    // be swapped.
    UpdateMove(0); // the first particles begin here too
    trail = MakeTrail(); // into this target
    Projectile::AddTrail();
    SetTrailDepth(target->Y() + 200);
}

Ref<ParticleSystem> Blight::MakeTrail() const
{
    const auto drops = New<ParticleSystem>();
    drops->SetParticleGraphic("Effect_OmbriscaBlightHit");
    drops->SpawnRate = 60;
    drops->SpawnShape = ParticleSystem::GetRadiusSpawnShape(60);
    drops->InitialVelocity = {};
    drops->VelocityJitter = {};
    drops->SetTimeToLive(blightTime);
    // A drop covers 600 * 0.2 = 120 units in its life, so one that begins 60 away reaches the
    // middle after 0.1 seconds. For the angle, y is negated because it grows downwards on the
    // screen: a way of {1, -1} gives 45 - 45 = 0, no turn at all.
    drops->ParticleSpawned = Bind(drops, [to = targetPos](Particle& drop) {
        const Vector2 way = to - drop.Place;
        drop.Velocity = way.Normalized() * 600;
        // Its picture points to the upper right.
        drop.InitialRotation = std::atan2(-way.y, way.x) * 180 / std::numbers::pi_v<float> - 45;
    });
    return drops;
}

}
