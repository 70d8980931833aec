#pragma once

#include "engine/core/lerp_sets.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Adds a speed in a direction between the two angles; 0° is to the right, 90° upwards. The particle is turned by it.
struct EmitterAngleRangeInfo {
    float MinAngle = 0;
    float MaxAngle = 0;
    float Velocity = 0;
    float VelocityJitter = 0;
    bool Sweeping = false; // goes through the range instead of choosing by chance
    float SweepStep = 0; // part of the range that it advances with each particle
};

// An emitter: a node that marks where particles begin. They live in ParticleLayer(), which its owner adds to the tree,
// and so stay where they are when the emitter moves. While it runs, the frame manager keeps it. Jitters are the full
// width of the range.
class ParticleSystem : public engine::Drawable
{
public:
    ParticleSystem();

    // Nothing for a headless party or an active one. Dialogs have no party.
    void Activate(QuellaneGameInstance*, float activeTimeLimit = 0);
    void Deactivate(); // particles live on
    bool Active() const { return active; }
    void BurstEmit(QuellaneGameInstance*, std::int32_t count); // at once; inactive afterwards
    void SpawnNewParticle(float startUpdateTime = 0);
    void RemoveAllParticles();
    void Update(float elapsed); // call it in a loop to begin with a full sky
    std::int32_t NumActiveParticles() const { return std::int32_t(particles.size()); }
    float TotalActiveTime() const { return totalActiveTime; } // seconds since it was last activated
    bool FullyInactive() const { return !active && particles.empty(); }

    void SetParticleGraphic(std::string_view name);
    void SetParticleGraphics(std::span<const std::string> names);
    void AddGraphicWithOdds(std::string_view name, float weight);
    void ClearGraphicNames(); // nothing is spawned without any

    engine::Drawable& ParticleLayer(); // made when first asked
    engine::Drawable& UnderLayer(); // made when first asked; takes the particles that begin above the emitter
    void SetParticleLayer(engine::Drawable*); // doesn't own it
    void SetUnderLayer(engine::Drawable*); // doesn't own it

    Callback<Vector2()> SpawnShape; // a point relative to the system
    static Callback<Vector2()> GetRadiusSpawnShape(float radius, float scaleX = 1, float scaleY = 1);
    static Callback<Vector2()> GetBoxSpawnShape(const Rect&, std::optional<Rect> inner = {});
    static Callback<Vector2()> GetLineSpawnShape(Vector2 start, Vector2 end, float jitterRadius = 0);

    void SetTimeToLive(float seconds); // also Lifetime; 0: they don't end by age
    void SetBaseScale(float scale) { BaseScaleX = BaseScaleY = scale; }
    float Lifetime = 1; // the curves' length
    float BaseScaleX = 1;
    float BaseScaleY = 1;
    float ScaleJitter = 0;
    float AlphaJitter = 0; // a particle begins with 1 less up to this
    float InitialRotation = 0;
    float RotationJitter = 0; // degrees
    float SpawnRate = 50; // a second
    float VelocityDamp = 0; // part lost in 1/60 s
    float ActiveTimeLimit = 0; // 0: none
    float OverrideParticleChanceOfSpawning = -1; // above 0: instead of the player's choice
    std::int32_t MaxParticles = -1;
    Vector2 InitialVelocity{0, -5};
    Vector2 VelocityJitter{1, 1};
    std::optional<EmitterAngleRangeInfo> EmitterAngleRange;

    // Over a particle's life
    engine::FloatLerpSet AlphaLerp;
    engine::FloatLerpSet RotationLerp; // degrees
    engine::Vector2LerpSet ScaleLerp;
    engine::Vector2LerpSet PositionOffsetLerp;
    engine::Vector2LerpSet AccelerationLerp;
    engine::Vector2LerpSet ExtraVelocityLerp;
    engine::ColorLerpSet TintLerp;

    std::optional<float> SortDepth;
    std::optional<Rect> LiveArea; // in the particles' layer: they end when they have been inside and leave it
    bool SortFromPosition = false;
    bool SortDepthIncludesYJitter = true;
    bool RemoveDrawablesWhenDone = true;
    bool DoneOnFinishAnimation = false;
    bool RunAuto = true; // false: only by SpawnNewParticle
    bool UseRealTime = false;
    bool UseUnderLayerForNegativeYJitter = false;

    std::vector<Ref<ParticleEffector>> ParticleEffectors;
    // Spawns a particle of the other system where one of this ends. The other one is active until the last of this has
    // ended.
    void AddParticleFinishSpawner(ParticleSystem&);
    void RemoveParticleFinishSpawner(ParticleSystem&);
    Callback<void(Particle&)> ParticleSpawned;
    Callbacks<void(ParticleSystem&)> OnFinished; // inactive, and the last particle has ended, also of finish spawners

    // Part of the particles that the player wants. Less than 0: by the settings of this device.
    static inline float ParticlesChanceOfSpawning = -1;

private:
    struct Birth {
        Vector2 place; // in the layer
        float belowEmitter = 0; // on the screen
        float sort = 0;
        float age = 0;
    };
    void Spawn(engine::Drawable& layer, const Birth&);
    void SpawnAutomatically(float elapsed);
    void Place(Particle&, engine::Drawable& layer, const Birth&) const;
    bool HasEnded(Particle&) const;
    void SpawnAtEndOf(Particle&);
    void End(Ref<Particle>&);
    bool HaveAllEnded();
    Symbol ChooseGraphic() const;
    bool SortsByZ() const { return SortDepth || SortFromPosition; }

    std::vector<Ref<Particle>> particles; // the oldest first; none while the loop of Update ends one
    std::vector<std::pair<Symbol, float>> graphicOdds;
    Weak<engine::Drawable> particleLayer;
    Weak<engine::Drawable> underLayer;
    Ref<engine::Drawable> ownParticleLayer; // none with one of others
    Ref<engine::Drawable> ownUnderLayer;
    std::vector<Ref<ParticleSystem>> finishSpawners;
    QuellaneGameInstance* gameInstance = nullptr;
    float timeToLive = 1;
    float activeTime = 0;
    float totalActiveTime = 0;
    float spawnTimer = 0;
    float sweepPosition = 0;
    std::int32_t madeInUpdate = 0;
    bool active = false;
    bool bursting = false;
};

// Lent by a pool of its graphic.
class Particle : public engine::Drawable
{
public:
    explicit Particle(Symbol graphicName);

    float TimeAlive = 0;
    float Lifetime = 1;
    float InitialRotation = 0;
    float BaseAlpha = 1;
    float BaseScaleX = 1;
    float BaseScaleY = 1;
    float VelocityDamp = 0;
    Vector2 Velocity;
    Vector2 Place; // before the offset

    // Its curves are the system's until it gets own ones.
    void SetTintLerp(engine::ColorLerpSet);
    void SetRotationLerp(engine::FloatLerpSet);
    void Hide(); // for the rest of its life

    void Update(float elapsed);

private:
    friend class ParticleSystem;

    const Symbol graphic;
    const ParticleSystem* curves = nullptr; // the system that owns this
    std::optional<engine::ColorLerpSet> ownTint;
    std::optional<engine::FloatLerpSet> ownRotation;
    bool hidden = false;
    bool enteredLiveArea = false;
};

}
