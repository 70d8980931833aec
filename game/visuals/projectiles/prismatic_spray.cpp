/*
 * Spreads eight rays in a fixed fan from the start position, each a segmented line with rainbow
 * sparks along it. Show builds them from the segments that SetDetails has read, and Hide takes
 * them down. The rays stand still, so the target matters only on arrival, for the hit effect and
 * the impact graphic.
 */
#include "game/visuals/projectiles/prismatic_spray.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/segmented_line.h"
#include "game/visuals/projectiles/lines/striking_ray.h"
#include "game/visuals/projectiles/trail_look.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t numOfRays = 8;
constexpr float halfTurn = std::numbers::pi_v<float>;

// The particles fade, shrink and go through all pale colours.
Ref<ParticleSystem> MakeRainbow()
{
    const auto sparks = New<ParticleSystem>();
    for (std::int32_t i = 0; i < 10; ++i) {
        // Runs from 0 to 1 over ten keys, with the hue going once round the circle. The cosine
        // falls slowly at first: at i = 3 it is 0.87, an alpha of 0.78, and at the end 0.
        const float part = static_cast<float>(i) / 9;
        const float rest = std::cos(part * halfTurn / 2);
        sparks->AlphaLerp.Add(0.9f * rest, part);
        sparks->ScaleLerp.Add({0.5f * rest, 0.5f * rest}, part);
        sparks->TintLerp.Add(Color::FromHsv({part, 0.25f, 1}), part);
    }
    sparks->SpawnRate = 250;
    sparks->SetTimeToLive(1);
    return sparks;
}

}

PrismaticSpray::PrismaticSpray()
{
    travels = false;
    beamTime = 0.7f;
}

void PrismaticSpray::SetDetails(const Json& data)
{
    ChannelledProjectile::SetDetails(data);
    segments = GraphicNames(data, "projectile_ray_graphic_ids"_sym);
}

void PrismaticSpray::Show()
{
    for (std::int32_t i = 0; i < numOfRays; ++i) {
        // From −30 to +30 degrees in steps of 60/7, about 8.6.
        const float angle = halfTurn * (static_cast<float>(i) / (numOfRays - 1) / 3 - 1 / 6.f);
        const Vector2 end = Vector2{std::cos(angle), std::sin(angle)} * MaxRayLength;
        const Ray& ray = rays.emplace_back(New<SegmentedLine>(), MakeRainbow());
        ray.Line->DistanceAdjustment = -20;
        ray.Line->Init(segments);
        ray.Line->SetPosition(startPos);
        // The end is relative to startPos, where the line sits, as is the spawn shape of the
        // sparks.
        ray.Line->SetLine(end);
        ray.Line->addChild(ray.Sparks);
        ray.Sparks->SpawnShape = ParticleSystem::GetLineSpawnShape({}, end, 50);
        parentClip->addChild(ray.Line);
        parentClip->addChild(&ray.Sparks->ParticleLayer());
        ray.Sparks->Activate(&controller->GameInstance());
    }
}

void PrismaticSpray::Hide()
{
    // Empty when nothing was shown, as in headless parties.
    for (const Ray& ray : std::exchange(rays, {})) {
        ray.Sparks->Deactivate();
        ray.Line->RemoveFromParent();
    }
}

void PrismaticSpray::Arrived()
{
    // Unlike the base Impact, this deals no damage. DoImpactGraphic must still run, as it also
    // calls ImpactComplete.
    if (showHitEffect)
        target->AddHitEffect();
    DoImpactGraphic();
}

}
