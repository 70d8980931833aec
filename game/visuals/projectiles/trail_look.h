#pragma once

#include "engine/core/lerp_sets.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The particles of a trail. A value.
struct TrailLook {
    explicit TrailLook(const Json& = {}); // "trail" of a projectile's details
    void SetUp(ParticleSystem&) const;

    std::vector<std::string> Graphics; // none: those that the system has
    float Lifespan;
    float SpawnRate;
    Vector2 InitialVelocity;
    Vector2 VelocityJitter;
    float RotationJitter;
    bool Additive;
    Vector2 SpawnShapeScale;
    engine::FloatLerpSet Alpha;
    engine::Vector2LerpSet Scale;
    engine::ColorLerpSet Tint;
};

// The sparks from the head of a ray. The scales are those at its begin, middle and end.
struct SparksLook {
    Color Tint;
    float Spread = 100;
    std::array<float, 3> Scales = {0.1f, 1, 0.1f};
};
Ref<ParticleSystem> MakeSparks(const SparksLook&);

// The names of the existing graphics among the ids under the key.
std::vector<std::string> GraphicNames(const Json&, Symbol key);

}
