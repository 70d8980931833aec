/*
 * Gives a magic missile its graphics and a trail of sparks in a chosen colour. SetDetails settles
 * the look in layers: the base class first, then the details with their defaults, then the card's
 * handler if the details name that source. The trail takes its tint when it is made, so the
 * details have to be read before.
 */
#include "game/visuals/projectiles/tinted_missile.h"

#include "base/color.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

Ref<ParticleSystem> MakeMagicSparks(std::span<const std::string> graphics)
{
    const auto sparks = New<ParticleSystem>();
    sparks->SetParticleGraphics(graphics);
    sparks->SpawnRate = 250;
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(12);
    sparks->InitialVelocity = {-10, 0};
    sparks->VelocityJitter = {10, 0};
    sparks->SetTimeToLive(0.3f);
    sparks->ScaleLerp.Add({0.2f, 0.2f}, 0);
    // A spark grows to full size in the first tenth of its life, then shrinks to half while it
    // fades out.
    sparks->ScaleLerp.Add({1, 1}, 0.1f);
    sparks->ScaleLerp.Add({0.5f, 0.5f}, 1);
    sparks->AlphaLerp.Add(0.5f, 0);
    sparks->AlphaLerp.Add(0, 1);
    return sparks;
}

TintedMissile::TintedMissile()
{
    projectileGraphic = New<engine::Drawable>();
}

void TintedMissile::SetDetails(const Json& data)
{
    constexpr Color paleCyan = {172 / 255.f, 243 / 255.f, 250 / 255.f, 1};
    Projectile::SetDetails(data);
    // These lines follow the base class's reading of the details, so they replace what it has set.
    faceTarget = false; // the missile turns along its path
    speed = 1200;
    impactOffset.y = -30;
    SetGraphicID(SafeRead::Int(data, "projectile_graphic_id"_sym, 753));
    SetImpactGraphicID(SafeRead::Int(data, "impact_graphic_id"_sym, 754));
    // A missing or unreadable colour gives the pale cyan.
    trailTint = Color::Parse(SafeRead::GetString(data, "trail_tint"_sym)).value_or(paleCyan);

    if (SafeRead::GetString(data, "graphic_source"_sym) != "oshvel")
        return;
    const auto* const cards
        = ActiveEffectKeyHandler::GetHandler<OshvelFA1Handler>(OstvarsObjects::GetThisAs<Hero>(Source()));
    // Without a handler the look from the details stays.
    if (!cards)
        return;
    SetGraphicID(cards->GetProjectileGraphicId());
    SetImpactGraphicID(cards->GetProjectileImpactGraphicId());
    trailTint = cards->GetProjectileTrailTintColor();
}

void TintedMissile::AddTrail()
{
    // A new system for each call, so it has the colour of the latest details.
    trail = MakeTrail();
    Projectile::AddTrail();
}

Ref<ParticleSystem> TintedMissile::MakeTrail() const
{
    const Ref<ParticleSystem> sparks = MakeMagicSparks(
        std::array<std::string, 3>{"MagicMissileParticle01", "MagicMissileParticle02", "MagicMissileParticle03"});
    sparks->TintLerp.Add(trailTint);
    return sparks;
}

}
