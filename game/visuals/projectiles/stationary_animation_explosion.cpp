/*
 * Plays a graphic on one spot as a projectile, and separately fills the screen with explosions.
 * The projectile reads its place, sequence and damage frame from the attack's details, then waits
 * for two callbacks: the damage frame and the end of the animation. Both lead to the same hit, and
 * a flag lets only the first one through. The explosion effect spreads its blasts with timers
 * while one tween brightens a light over them.
 */
#include "game/visuals/projectiles/stationary_animation_explosion.h"

#include "engine/core/simple_timer.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster.h"

namespace game
{

using engine::Drawable;

StationaryAnimation::StationaryAnimation()
{
    hasTrail = false;
    faceTarget = false;
    staticTargetPosition = true;
    targetOffset = {};
}

// The position must be settled before the base call, because GoToTarget takes it as both ends of
// the way. The spawn offsets come on top of either a fixed place or the monster's own.
void StationaryAnimation::Go(OstvarsGameController& party, Target& aim, Drawable& parent, Callback<void()> done)
{
    const auto number = [&](Symbol key) { return SafeRead::Int(details, key); };
    SetGraphicID(number("graphic_id"_sym));
    if (SafeRead::Bool(details, "static_position"_sym))
        SetPosition({SafeRead::Float(details, "spawn_x"_sym), SafeRead::Float(details, "spawn_y"_sym)});
    else if (const Monster* const monster = Source() ? Source()->AsMonster() : nullptr)
        SetPosition(monster->Position());
    SetPosition(Position()
        + Vector2{SafeRead::Float(details, "spawn_offset_x"_sym), SafeRead::Float(details, "spawn_offset_y"_sym)});

    Projectile::Go(party, aim, parent, std::move(done));
    // Cleared before either way of ending below. A value left from an earlier flight would make
    // Damage skip this one's hit.
    hasStruck = false;
    // No graphic means no frame event to wait for, so the flight ends here and still deals its
    // damage.
    if (!projectileGraphic)
        return AnimationEnded();
    projectileGraphic->SetRotation(static_cast<float>(number("rotation"_sym)));
    projectileGraphic->SetScaleX(SafeRead::Bool(details, "flip"_sym) ? -1.f : 1.f);
    const std::int32_t sequence = number("sequence"_sym);
    projectileGraphic->SetFrameEvent(sequence, number("damage_frame"_sym), Bind<&StationaryAnimation::Damage>(this));
    engine::PlayWithCallback::Play(*projectileGraphic, sequence, Bind<&StationaryAnimation::AnimationEnded>(this));
}

// The animation stays in its place.
void StationaryAnimation::GoToTarget(engine::SimpleTween::TweenFunction)
{
    startPos = targetPos = Position();
}

void StationaryAnimation::Damage()
{
    if (!std::exchange(hasStruck, true))
        DealDamage(*target);
}

// Also called at once when the graphic or its frame doesn't exist.
void StationaryAnimation::AnimationEnded()
{
    // Makes up for a damage frame that never came. If it did come, this does nothing.
    Damage();
    if (projectileGraphic)
        projectileGraphic->ClearFrameEvents();
    HideGraphic();
    Finished();
}

// --- Explosions

namespace
{

constexpr float showTime = 3; // seconds
constexpr float width = 1920, height = 1080;

}

ExplosionEffect::ExplosionEffect() : light(New<Drawable>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void ExplosionEffect::Go(std::int32_t count)
{
    // Starts are spread evenly from 0: a count of 6 gives 0, 0.5, 1 and so on to 2.5 seconds. A
    // count of 0 starts no timer, but the light still grows.
    for (std::int32_t i = 0; i < count; ++i)
        New<engine::SimpleTimer>(
            showTime / static_cast<float>(count) * static_cast<float>(i), Bind<&ExplosionEffect::AddExplosion>(this));
    light->Sprite().SetAsBox(static_cast<std::int32_t>(width), static_cast<std::int32_t>(height));
    light->SetAdditive(true);
    light->SetAlpha(0);
    addChild(light);
    brighten.Init(Bind(light, [light = light.Get()](float alpha) { light->SetAlpha(alpha); }),
        engine::SimpleTween::StrongEaseIn, 0, 1, showTime);
    brighten.OnFinish = Bind(light, [light = light.Get()] { light->RemoveFromParent(); });
}

void ExplosionEffect::AddExplosion()
{
    const Ref<Drawable> explosion = GetPoolDrawable();
    explosion->LoadFromGraphicName("Effect_FireballHit");
    // A random part of 0.25 gives an x of 480, and further down a scale of 1.
    explosion->SetPosition({engine::LooksPart() * width, engine::LooksPart() * height});
    explosion->SetZ(explosion->Y() + 5);
    explosion->SetScale(0.5f + 2 * engine::LooksPart());
    explosion->SetStopAtEnd(true);
    explosion->AnimationCompleted = [](Drawable& ended) { ReturnPoolDrawable(&ended); };
    explosion->gotoAndPlay(0);
    addChild(explosion);
}

}
