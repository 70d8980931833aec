/*
 * Carries a shot from where it stands to its target and lands it there. SetDetails reads the look;
 * Go takes the target and parent, aims and starts a tween, which calls UpdateMove and at the end
 * MoveComplete. From there Impact deals the damage, DoImpactGraphic shows the hit, and
 * ImpactComplete leads to Finished, which cleans up and calls the done callback last. Subclasses
 * replace single stages of this chain. Headless parties go through the same stages without the
 * drawing, and an object can be fired again after it has finished.
 */
#include "game/visuals/projectiles/projectile.h"

#include "base/color.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

// Graphics of impacts, by their ids.
class ImpactPools : public base::Object, public base::Singleton<ImpactPools>
{
public:
    // Each id has its own pool, made on first use, so a graphic is only lent again for the id it
    // was made for.
    Ref<Drawable> Lend(std::int32_t id)
    {
        Ref<engine::ObjectPool<Drawable, std::int32_t>>& pool = pools[id];
        if (!pool)
            pool = New<engine::ObjectPool<Drawable, std::int32_t>>();
        return pool->GetNextObject(id);
    }
    // The pool is found by the id that the graphic carries now, so a borrower must not load
    // another one into it.
    void Return(Drawable& node)
    {
        node.RemoveFromParent();
        node.stop();
        if (const auto* pool = pools.Find(node.GraphicID()))
            (*pool)->ReturnObject(&node);
    }

private:
    Dictionary<std::int32_t, Ref<engine::ObjectPool<Drawable, std::int32_t>>> pools;
};

// Runs from 1 to 2,000,000,001 and then starts at 1 again; 0 is never given out.
std::uint32_t NextProjectileID()
{
    static std::uint32_t last = 0;
    const std::uint32_t next = last + 1;
    last = next > 2'000'000'000 ? 0 : next;
    return next;
}

}

Projectile::Projectile() = default;

// Gives 0 when nothing is loaded, while the graphicID field uses −1 for no graphic.
std::int32_t Projectile::ProjectileGraphicID() const
{
    return projectileGraphic && projectileGraphic->Graphic() ? projectileGraphic->GraphicID() : 0;
}

void Projectile::SetGraphicID(std::int32_t to)
{
    // The same id does nothing, even if the graphic has been taken off since; Go attaches it
    // again.
    if (to == graphicID)
        return;
    graphicID = to;
    if (!projectileGraphic)
        projectileGraphic = New<Drawable>();
    // The node is kept for a later id and only leaves the display.
    if (to == -1) {
        projectileGraphic->RemoveFromParent();
        return;
    }
    projectileGraphic->LoadFromGraphicID(to);
    addChild(projectileGraphic);
}

void Projectile::SetGraphicName(std::string_view to)
{
    SetGraphicID(engine::GraphicFactory::Instance().GetGraphicDefByName(to)->ID);
}

// Id and name are kept in step by both setters; no id means that no impact graphic is shown.
void Projectile::SetImpactGraphicID(std::optional<std::int32_t> to)
{
    impactGraphicID = to;
    const engine::GraphicDef* graphic = to ? engine::GraphicFactory::Instance().GetGraphicDefByID(*to) : nullptr;
    impactGraphicName = graphic ? graphic->Name() : std::string();
}

void Projectile::SetImpactGraphicName(std::string_view to)
{
    // An unknown name is remembered, but leaves the id empty.
    impactGraphicName = to;
    impactGraphicID.reset();
    if (!to.empty() && engine::GraphicFactory::Instance().HasGraphicDefByName(to))
        impactGraphicID = engine::GraphicFactory::Instance().GetGraphicDefByName(to)->ID;
}

void Projectile::SetFlip(bool to)
{
    flip = to;
    SetScaleX(to ? -1.f : 1.f);
}

void Projectile::SetFlipY(bool to)
{
    flipY = to;
    SetScaleY(to ? -1.f : 1.f);
}

// Reads the hero from shot.Source, so the shot has to be filled in before SetDetails for the skin
// to count. Without a hero or skin it gives empty JSON, static because a reference is returned.
const Json& Projectile::GetSkinProperties() const
{
    static const Json nothing;
    const Hero* hero = OstvarsObjects::GetThisAs<Hero>(shot.Source.Get());
    const HeroSkinDef* skin = hero ? hero->SkinDef() : nullptr;
    return skin ? skin->Properties : nothing;
}

void Projectile::ShakeScreen(std::int32_t strength, float seconds)
{
    controller->GameScreen().ShakeScreen(static_cast<float>(strength), seconds);
}

// Needs the controller, which Go sets.
bool Projectile::IsDrawn() const
{
    return !controller->GameInstance().IsHeadless();
}

// --- Before the flight

void Projectile::SetLook(const Look& look)
{
    SetImpactGraphicID(look.impactGraphicID);
    impactOffset = look.impactOffset;
    impactScale = look.impactScale;
    targetOffset = look.targetOffset;
    faceTarget = look.faceTarget;
}

void Projectile::SetDetails(const Json& data)
{
    details = data;
    // Taken once, at the first details, when it still holds what the constructor and setup chose.
    // Each later call starts from it, so no offset or scale is carried over from one set of
    // details to the next.
    if (!usualLook)
        usualLook = {impactGraphicID, impactOffset, impactScale, targetOffset, faceTarget};
    const bool plain = keepsNoLook || SafeRead::Bool(data, "reset_defaults"_sym);
    // A plain look drops the usual impact and offsets but keeps whether the target is faced.
    SetLook(plain ? Look{.faceTarget = usualLook->faceTarget} : *usualLook);
    impactTint = Color::White;

    // The default comes first and the skin's graphic may replace it.
    if (defaultProjectileID != 0)
        SetGraphicID(defaultProjectileID);
    if (const std::int32_t ofSkin = SafeRead::Int(GetSkinProperties(), "simple_projectile_graphic_id"_sym);
        ofSkin > 0) {
        SetGraphicID(ofSkin);
        // Remembered so that a later hero without such a skin doesn't keep this graphic. If there
        // is a default, the lines above have already put it back; otherwise the graphic has to be
        // removed.
        isSkinned = true;
    } else if (std::exchange(isSkinned, false) && defaultProjectileID == 0) {
        SetGraphicID(-1); // another hero's
    }

    const std::int32_t hitGraphic = SafeRead::Int(data, "projectile_hit_graphic_id"_sym);
    if (!engine::GraphicFactory::Instance().GetGraphicDefByID(hitGraphic)->Name().empty())
        SetImpactGraphicID(hitGraphic); // an unknown one leaves the usual one
    const auto read = [&](Symbol key, float& value, std::int32_t fallback) {
        // An absent key keeps the value from the look, so the fallback is only passed on for a key
        // that is there.
        if (data.Has(key))
            value = static_cast<float>(SafeRead::Int(data, key, fallback));
    };
    read("impact_offset_x"_sym, impactOffset.x, 0);
    read("impact_offset_y"_sym, impactOffset.y, 0);
    read("impact_scale_x"_sym, impactScale.x, 1);
    read("impact_scale_y"_sym, impactScale.y, 1);
    read("target_offset_x"_sym, targetOffset.x, 0);
    read("target_offset_y"_sym, targetOffset.y, -48);
    if (data.Has("face_target"_sym))
        faceTarget = SafeRead::Bool(data, "face_target"_sym, true);
    if (data.Has("impact_tint"_sym))
        impactTint = Color::Parse(SafeRead::GetString(data, "impact_tint"_sym)).value_or(Color::White);
}

// The position and details must be set before this, since aiming takes the present position as the
// start.
void Projectile::Go(OstvarsGameController& party, Target& aim, Drawable& parent, Callback<void()> done)
{
    flipImpactGraphic = false;
    projectileID = NextProjectileID();
    active = true;
    parentClip = &parent;
    controller = &party;
    OnDone = std::move(done);
    target = &aim;
    SetZ(aim.Y() + 5); // in front of it; some choose another depth below
    if (hasBlurLine && IsDrawn()) {
        if (!blur)
            blur = New<BlurLine>();
        blur->Init("circle_14", 0.2f, 2, false);
        blur->Fade();
        parent.addChild(blur);
        blur->SetPosition(Position() - Vector2{0, 1});
        blur->SetZ(Z() - 1);
    }
    if (projectileGraphic) {
        if (graphicID == -1) {
            projectileGraphic->RemoveFromParent();
        } else {
            // The last hit took the graphic off, so it is added again for each flight.
            addChild(projectileGraphic);
            projectileGraphic->gotoAndPlay(0);
        }
    }
    // Comes after target and controller are set, and before Show, which may use startPos. It runs
    // for headless parties too, as their damage also depends on the flight.
    GoToTarget(SimpleTween::EaseLinear);
    parent.addChild(this);
    if (!IsDrawn())
        return;
    Show();
    if (hasTrail)
        AddTrail();
}

Ref<ParticleSystem> Projectile::MakeTrail() const
{
    const auto made = New<ParticleSystem>();
    made->SpawnRate = 50;
    made->SpawnShape = ParticleSystem::GetRadiusSpawnShape(10);
    made->InitialVelocity = {-10, -25};
    made->VelocityJitter = {10, 10};
    made->SetTimeToLive(3);
    made->ScaleLerp.Add({1, 1}, 0);
    made->ScaleLerp.Add({2, 2}, 1);
    made->AlphaLerp.Add(0.1f, 0);
    made->AlphaLerp.Add(0, 1);
    return made;
}

void Projectile::AddTrail()
{
    if (!trail)
        trail = MakeTrail();
    // The particle layer goes into the parent and not into the projectile, so particles don't
    // depend on the projectile's own movement.
    parentClip->addChild(&trail->ParticleLayer());
    addChild(trail);
    trail->Activate(&controller->GameInstance());
}

// --- The flight

void Projectile::Aim()
{
    startPos = Position();
    targetPos = target->Position() + targetOffset;
    // Mirrors the projectile when the target is to the left; SetRotation and Ahead rely on this.
    if (faceTarget)
        SetFlip(targetPos.x < startPos.x);
}

// A vector of length 1, with y negative for upwards: 30 degrees gives (0.87, −0.5), and (−0.87,
// −0.5) when flipped.
Vector2 Projectile::Ahead(float degrees) const
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(angle) * (flip ? -1.f : 1.f), -std::sin(angle)};
}

void Projectile::GoToTarget(SimpleTween::TweenFunction curve)
{
    Aim();
    if (faceTarget)
        SetRotation(); // it is drawn before the first move
    timeToTarget = ComputeTimeToTarget(startPos, targetPos);
    moveTween.Init(Bind<&Projectile::UpdateMove>(this), curve, 0, 1, timeToTarget);
    moveTween.OnFinish = Bind<&Projectile::MoveComplete>(this);
}

// Expects a speed other than 0. A distance of 500 at speed 1000 takes 0.5.
float Projectile::ComputeTimeToTarget(Vector2 start, Vector2 end)
{
    return (end - start).Length() / speed;
}

void Projectile::FollowTarget()
{
    // Once the target is dead its last known place is kept, so the flight still ends and Finished
    // is reached.
    if (!staticTargetPosition && target->IsAlive())
        targetPos = target->Position() + targetOffset;
}

void Projectile::UpdateMove(float val)
{
    FollowTarget();
    // The start stays fixed while the end follows the target, so the projectile meets a moving one
    // exactly at val 1. Curves that overshoot are held at the ends.
    SetXYUnrounded(Lerp(startPos, targetPos, std::clamp(val, 0.f, 1.f)));
    SetTrailDepth(targetPos.y + 5);
    UpdateBlurLine();
    if (faceTarget)
        SetRotation();
}

void Projectile::UpdateBlurLine()
{
    if (hasBlurLine && blur)
        blur->SetLine(targetPos - startPos);
}

void Projectile::SetRotation()
{
    const Vector2 way = targetPos - startPos;
    // The arctangent of the slope stays within ±90 degrees, which suffices because Aim mirrors
    // flights to the left: (100, −100) gives 45, and (−100, −100) gives −45 on a mirrored graphic.
    // Straight up or down divides by 0 in doubles and gives ±90. Without any distance the old
    // angle stays.
    if (way.Length() > 0.00001f)
        SetRotation(static_cast<float>(std::atan(-double(way.y) / double(way.x)) / (std::numbers::pi / 180)));
}

void Projectile::HideGraphic()
{
    if (projectileGraphic)
        projectileGraphic->RemoveFromParent();
}

void Projectile::StopTrail()
{
    // Deactivates the trail but leaves it attached.
    if (trail && trail->HasParent())
        trail->Deactivate();
}

void Projectile::SetTrailDepth(float z)
{
    if (trail)
        trail->ParticleLayer().SetZ(z);
}

// --- The hit

void Projectile::MoveComplete()
{
    Impact();
    HideGraphic();
    StopTrail();
}

void Projectile::DealDamage(
    Target& struck, float share, bool dequeue, ProjectileDamageType type, const CritInstance* crit)
{
    shot.DamageCallback(struck, share, *this, dequeue, type, crit);
}

void Projectile::Impact()
{
    if (showHitEffect)
        target->AddHitEffect(); // before the damage: it may kill the target
    DealDamage(*target);
    // Has to be last: it normally leads to Finished, which clears the damage token and the
    // details.
    DoImpactGraphic();
}

// Nobody waits for the graphic: an attack takes as long for headless parties.
void Projectile::DoImpactGraphic()
{
    if (impactGraphicID && parentClip && IsDrawn())
        ShowImpact(ImpactPools::Instance().Lend(*impactGraphicID));
    ImpactComplete();
}

void Projectile::ShowImpact(const Ref<Drawable>& graphic)
{
    // Without frames there is no animation whose end could bring it back to the pool, so it is
    // returned at once.
    if (!graphic->Loaded() || graphic->TotalFrames() < 1)
        return ImpactPools::Instance().Return(*graphic);
    graphic->SetPosition(target->Position() + impactOffset);
    graphic->SetZ(target->Y() + 5);
    graphic->SetScaleX((flipImpactGraphic ? -1.f : 1.f) * impactScale.x);
    graphic->SetScaleY(impactScale.y);
    graphic->SetStopAtEnd(true);
    graphic->SetTint(impactTint);
    // Uses nothing of the projectile, which has usually finished long before the graphic has
    // played.
    graphic->AnimationCompleted = [](Drawable& played) { ImpactPools::Instance().Return(played); };
    parentClip->addChild(graphic);
    graphic->gotoAndPlay(0);
}

// A subclass whose look should outlast the hit, such as FireBreathSimple, overrides this with
// nothing and must then see to Finished itself.
void Projectile::ImpactComplete()
{
    Finished();
}

void Projectile::Finished()
{
    moveTween.Stop();
    RemoveFromParent();
    if (blur)
        blur->RemoveFromParent();
    StopTrail();
    // Runs even if Show never did, so each override must cope with having nothing to hide.
    Hide();
    active = false;
    details = {};
    shot.DamageToken = nullptr;
    // The callback is moved out and called last, when all state is cleared, because it may fire
    // this projectile again and set a new OnDone.
    const auto done = std::exchange(OnDone, {});
    done();
}

}
