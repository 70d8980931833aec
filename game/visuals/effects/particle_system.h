#pragma once

#include "engine/core/lerp_sets.h"
#include "engine/display/node/display_tree.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

struct EmitterAngleRangeInfo {
    float MinAngle = 0;
    float MaxAngle = 0;
    float Velocity = 0;
    float VelocityJitter = 0;
    bool Sweeping = false;
    float SweepStep = 0;
};

// An emitter; particles live in ParticleLayer(), which its owner adds to the tree. While it runs, the frame manager
// keeps it.
class ParticleSystem : public engine::Drawable
{
public:
    // Nothing for a headless party or an active one.
    void Activate(QuellaneGameInstance*, float activeTimeLimit = 0);
    void Deactivate(); // particles live on
    bool Active() const;
    void BurstEmit(QuellaneGameInstance*, std::int32_t count);
    void SpawnNewParticle(float startUpdateTime = 0);
    void RemoveAllParticles();
    void Update(float elapsed); // to warm it up
    void SetParticleGraphic(std::string_view name);
    void SetParticleGraphics(std::span<const std::string> names);
    engine::Drawable& ParticleLayer() const;
    engine::Drawable& UnderLayer() const; // made when first asked
    void SetParticleLayer(Ref<engine::Drawable>);
    void SetUnderLayer(Ref<engine::Drawable>);
    Callback<Vector2()> SpawnShape;
    static Callback<Vector2()> GetRadiusSpawnShape(float radius, float scaleX = 1, float scaleY = 1);
    static Callback<Vector2()> GetBoxSpawnShape(const Rect&, std::optional<Rect> inner = {});
    static Callback<Vector2()> GetLineSpawnShape(Vector2 start, Vector2 end, float jitterRadius = 0);
    void SetTimeToLive(float seconds); // also Lifetime, the curves' length
    void SetBaseScale(float);
    float BaseScaleX = 1;
    float BaseScaleY = 1;
    float ScaleJitter = 0;
    float AlphaJitter = 0;
    float InitialRotation = 0;
    float RotationJitter = 0; // degrees
    float SpawnRate = 50; // a second
    float VelocityDamp = 0;
    float ActiveTimeLimit = 0;
    float Lifetime = 1;
    float OverrideParticleChanceOfSpawning = -1;
    std::int32_t MaxParticles = -1;
    Vector2 InitialVelocity;
    Vector2 VelocityJitter;
    std::optional<EmitterAngleRangeInfo> EmitterAngleRange;
    engine::FloatLerpSet AlphaLerp;
    engine::FloatLerpSet RotationLerp;
    engine::Vector2LerpSet ScaleLerp;
    engine::Vector2LerpSet PositionOffsetLerp;
    engine::Vector2LerpSet AccelerationLerp;
    engine::Vector2LerpSet ExtraVelocityLerp;
    engine::ColorLerpSet TintLerp;
    std::optional<float> SortDepth;
    std::optional<Rect> LiveArea;
    bool SortFromPosition = false;
    bool SortDepthIncludesYJitter = true;
    bool RemoveDrawablesWhenDone = true;
    bool DoneOnFinishAnimation = false;
    bool RunAuto = true;
    bool UseRealTime = false;
    bool UseUnderLayerForNegativeYJitter = false;
    std::vector<Ref<ParticleEffector>> ParticleEffectors;
    void AddParticleFinishSpawner(ParticleSystem&);
    void RemoveParticleFinishSpawner(ParticleSystem&);
    Callback<void(Particle&)> ParticleSpawned;
    Callbacks<void(ParticleSystem&)> OnFinished;
    static inline float ParticlesChanceOfSpawning = 0;
};

class Particle : public engine::Drawable
{
public:
    float TimeAlive = 0;
    float Lifetime = 0;
    float InitialRotation = 0;
    float BaseAlpha = 0;
    float BaseScaleX = 0;
    float BaseScaleY = 0;
    Vector2 Velocity;
    Vector2 Place; // before the offset
    void SetTintLerp(engine::ColorLerpSet);
    void SetRotationLerp(engine::FloatLerpSet); // its curves are the system's until it gets own ones
};

}
