/*
 * Emits pooled particles and moves them until they end. Activate enters a system into the frame
 * manager, whose calls to Update advance the living particles, end those that are due, and then
 * spawn new ones by rate. A spawn takes a particle from pools that all systems share, resets it
 * and keeps it until End or RemoveAllParticles gives it back. Deactivate only stops the automatic
 * spawning: Update goes on until the last particle has ended, also those of the finish spawners,
 * and then leaves the frame manager and calls OnFinished.
 */
#include "game/visuals/effects/particle_system.h"

#include "base/scoped.h"
#include "engine/core/count_waiter.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/object_pool.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/visuals/effects/particle_effector.h"

namespace game
{

namespace
{

constexpr float FullTurn = 6.2831853f;
constexpr float DegreesToRadians = FullTurn / 360;
constexpr std::int32_t MostNewInUpdate = 5; // of one system
constexpr std::int32_t MostNewInFrame = 25; // shared by the active systems

// The particles that all systems share. Particles that wait are lent without limit; making new ones takes time, so only
// some are made in each pass.
class ParticlePools : public base::Object, public base::Singleton<ParticlePools>
{
public:
    std::int32_t ActiveSystems = 0;

    // None when enough were made for now.
    Ref<Particle> Take(Symbol graphic, std::int32_t& madeInUpdate, bool unlimited)
    {
        Ref<Pool>& pool = pools[graphic];
        if (!pool)
            pool = New<Pool>();
        if (pool->Available() == 0 && !unlimited && !MayMake(madeInUpdate))
            return nullptr;
        return pool->GetNextObject(graphic);
    }

    // The pool must exist already, so only a graphic that went through Take may come back.
    void GiveBack(Symbol graphic, Particle& particle) { pools[graphic]->ReturnObject(&particle); }

private:
    using Pool = engine::ObjectPool<Particle, Symbol>;

    bool MayMake(std::int32_t& madeInUpdate)
    {
        // Divides the frame's number among the active systems: with 3 of them the share is 8 and
        // the limit of 5 applies, with 10 it is 2. The inner max avoids a division by zero when a
        // particle is spawned by hand and no system is active.
        const std::int32_t share = std::max(1, MostNewInFrame / std::max(1, ActiveSystems));
        if (madeInUpdate >= std::min(MostNewInUpdate, share))
            return false;
        ++madeInUpdate;
        return true;
    }

    Dictionary<Symbol, Ref<Pool>> pools;
};

Vector2 PointInDisc(float radius)
{
    const float angle = engine::LooksPart() * FullTurn;
    // The root spreads the points evenly over the area. A part of 0.25 gives half the radius, and
    // the disc within that has a quarter of the area; without the root they would crowd at the
    // centre.
    const float distance = std::sqrt(engine::LooksPart()) * radius;
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

// A callback for code that belongs to no object.
template <class Code>
Callback<Vector2()> Shape(Code code)
{
    // The lambda holds this object too, so that what the callback is bound to lives as long as the
    // code.
    const auto owner = New<engine::CountWaiter>();
    return Bind(owner.Get(), [owner, code] { return code(); });
}

}

// --- Shapes

Callback<Vector2()> ParticleSystem::GetRadiusSpawnShape(float radius, float scaleX, float scaleY)
{
    return Shape([=] {
        // Scaled after the choice, which makes an ellipse: radius 10 with scaleY 0.5 reaches 10
        // sideways and 5 up or down.
        const Vector2 point = PointInDisc(radius);
        return Vector2{point.x * scaleX, point.y * scaleY};
    });
}

Callback<Vector2()> ParticleSystem::GetLineSpawnShape(Vector2 start, Vector2 end, float jitterRadius)
{
    return Shape([=] {
        const Vector2 point = start + (end - start) * engine::LooksPart();
        return jitterRadius > 0 ? point + PointInDisc(jitterRadius) : point;
    });
}

Callback<Vector2()> ParticleSystem::GetBoxSpawnShape(const Rect& box, std::optional<Rect> inner)
{
    return Shape([=] {
        Vector2 point;
        for (std::int32_t tries = 0; tries < 50; ++tries) { // the inner box may leave no room
            point = {box.x + box.width * engine::LooksPart(), box.y + box.height * engine::LooksPart()};
            const bool inside = inner && point.x > inner->x && point.x < inner->x + inner->width && point.y > inner->y
                && point.y < inner->y + inner->height;
            if (!inside)
                break;
        }
        // After 50 misses this is the last point tried, although it lies in the inner box.
        return point;
    });
}

// --- Settings

ParticleSystem::ParticleSystem() : SpawnShape(GetRadiusSpawnShape(10))
{
    SetName("Particle System");
    SetParticleGraphic("circle_16_centered");
    // Neutral values, because Particle::Update multiplies the base alpha and the base scale by
    // these curves.
    AlphaLerp.DefaultValue = 1;
    ScaleLerp.DefaultValue = {1, 1};
    TintLerp.DefaultValue = Color::White;
}

void ParticleSystem::SetParticleGraphic(std::string_view name)
{
    graphicOdds = {{Symbol(name), 1.0f}};
}

void ParticleSystem::SetParticleGraphics(std::span<const std::string> names)
{
    graphicOdds.clear();
    for (const std::string& name : names)
        graphicOdds.emplace_back(Symbol(name), 1.0f);
}

void ParticleSystem::AddGraphicWithOdds(std::string_view name, float weight)
{
    graphicOdds.emplace_back(Symbol(name), weight);
}

void ParticleSystem::ClearGraphicNames()
{
    graphicOdds.clear();
}

void ParticleSystem::SetTimeToLive(float seconds)
{
    // Zero leaves Lifetime as it was, so that the curves keep a length for particles that don't
    // end by age.
    timeToLive = seconds;
    if (seconds > 0)
        Lifetime = seconds;
}

engine::Drawable& ParticleSystem::ParticleLayer()
{
    if (!particleLayer) {
        particleLayer = ownParticleLayer = New<engine::Drawable>();
        particleLayer->SetName("Particle Layer");
        particleLayer->SetContainerSortMode(SortMode::Z);
        particleLayer->SetMouseEnabled(false);
        particleLayer->SetMouseChildren(false);
    }
    return *particleLayer;
}

engine::Drawable& ParticleSystem::UnderLayer()
{
    if (!underLayer) {
        underLayer = ownUnderLayer = New<engine::Drawable>();
        underLayer->SetName("Particle Under Layer");
        underLayer->SetContainerSortMode(SortMode::Z);
        // SpawnNewParticle chooses this layer only with the flag set.
        UseUnderLayerForNegativeYJitter = true;
    }
    return *underLayer;
}

void ParticleSystem::SetParticleLayer(engine::Drawable* to)
{
    particleLayer = to;
    ownParticleLayer = nullptr;
    // The sort settings are read here only, so SortDepth or SortFromPosition must be set before
    // the layer is.
    if (particleLayer && SortsByZ())
        particleLayer->SetContainerSortMode(SortMode::Z);
}

void ParticleSystem::SetUnderLayer(engine::Drawable* to)
{
    underLayer = to;
    ownUnderLayer = nullptr;
    if (!underLayer)
        return;
    UseUnderLayerForNegativeYJitter = true;
    if (SortsByZ())
        underLayer->SetContainerSortMode(SortMode::Z);
}

void ParticleSystem::AddParticleFinishSpawner(ParticleSystem& system)
{
    if (std::find(finishSpawners.begin(), finishSpawners.end(), &system) != finishSpawners.end())
        return;
    finishSpawners.emplace_back(&system);
    // From now on it spawns only where particles of this system end, not by its own rate. If this
    // system isn't active yet, Activate will start it along with the others.
    system.RunAuto = false;
    if (active)
        system.Activate(gameInstance);
}

void ParticleSystem::RemoveParticleFinishSpawner(ParticleSystem& system)
{
    if (std::erase(finishSpawners, &system) == 0)
        return;
    system.RunAuto = true;
    system.Deactivate();
}

// --- Run

void ParticleSystem::Activate(QuellaneGameInstance* party, float activeTimeLimit)
{
    // Kept even when the rest is skipped: finish spawners that are added later are activated with
    // it.
    gameInstance = party;
    if (active || (party && party->IsHeadless()))
        return;
    active = true;
    activeTime = totalActiveTime = 0; // kept at the end: particles in the air follow it
    ActiveTimeLimit = activeTimeLimit;
    ++ParticlePools::Instance().ActiveSystems;
    engine::EnterFrameManager::Instance().Add(
        this, Bind<&ParticleSystem::Update>(this), UseRealTime ? engine::FrameTime::Real : engine::FrameTime::Game);
    for (const Ref<ParticleSystem>& system : finishSpawners)
        system->Activate(party);
}

void ParticleSystem::Deactivate()
{
    // A second call must not count the system down twice, or the others would get too large a
    // share of new particles.
    if (!active)
        return;
    active = false;
    --ParticlePools::Instance().ActiveSystems;
}

// The last particles may still spawn particles of the finish spawners, which use the same layer.
bool ParticleSystem::HaveAllEnded()
{
    if (!particles.empty())
        return false;
    bool all = true;
    for (const Ref<ParticleSystem>& system : finishSpawners) {
        // The loop doesn't stop at the first one with particles left, because each of them has to
        // be deactivated.
        system->Deactivate();
        all = all && system->particles.empty();
    }
    return all;
}

void ParticleSystem::BurstEmit(QuellaneGameInstance* party, std::int32_t count)
{
    Activate(party);
    if (!active)
        return;
    {
        // Lifts the limit on newly made particles, so that a burst comes out in one go.
        // MaxParticles still holds.
        const base::Scoped all(bursting, true);
        for (std::int32_t i = 0; i < count; ++i)
            SpawnNewParticle();
    }
    Deactivate();
}

void ParticleSystem::Update(float elapsed)
{
    madeInUpdate = 0;
    totalActiveTime += elapsed;
    const std::size_t count = particles.size(); // callbacks may add some
    for (std::size_t i = 0; i < count && i < particles.size(); ++i) {
        const Ref<Particle> particle = particles[i];
        if (!particle)
            continue;
        particle->Update(elapsed);
        for (const Ref<ParticleEffector>& effector : ParticleEffectors)
            effector->UpdateParticle(*this, elapsed, *particle);
        // A callback may have called RemoveAllParticles, which has already given this one back.
        // Ending it again would return it to the pool twice.
        if (i < particles.size() && particles[i] == particle && HasEnded(*particle))
            End(particles[i]);
    }
    // End only empties the slot, so that the indices stay valid during the loop. The gaps are
    // closed here.
    std::erase(particles, nullptr);

    if (active) {
        if (RunAuto)
            SpawnAutomatically(elapsed);
    } else if (HaveAllEnded()) {
        // Comes before the callback: a listener may activate the system again, and its new entry
        // must stay. The check of active then leaves the layers in the tree.
        engine::EnterFrameManager::Instance().Remove(this);
        OnFinished(*this);
        if (!RemoveDrawablesWhenDone || active)
            return;
        RemoveFromParent();
        if (ownParticleLayer)
            ownParticleLayer->RemoveFromParent();
        if (ownUnderLayer)
            ownUnderLayer->RemoveFromParent();
    }
}

void ParticleSystem::SpawnAutomatically(float elapsed)
{
    // The system's own chance wins if it is above 0, then the player's, and the device's setting
    // if that one is negative. A player's chance of exactly 0 spawns nothing.
    float chance = OverrideParticleChanceOfSpawning;
    if (chance <= 0)
        chance = ParticlesChanceOfSpawning;
    if (chance < 0)
        chance = float(GameSettings::Instance().PercentOfParticlesSpawned) / 100;
    if (const float rate = SpawnRate * std::min(chance, 1.0f); rate > 0) {
        const float interval = 1 / rate;
        spawnTimer += elapsed;
        while (spawnTimer > interval) {
            spawnTimer -= interval;
            // What is left on the timer is the particle's age, which spaces them evenly at a low
            // frame rate. With a rate of 50 and 0.05 s elapsed, two are spawned, aged 0.03 and
            // 0.01 s, and 0.01 s stays for the next frame.
            SpawnNewParticle(spawnTimer);
        }
    }
    activeTime += elapsed;
    if (ActiveTimeLimit > 0 && activeTime > ActiveTimeLimit)
        Deactivate();
}

// --- Begin and end of a particle

Symbol ParticleSystem::ChooseGraphic() const
{
    float total = 0;
    for (const auto& [graphic, weight] : graphicOdds)
        total += weight;
    // A point on the line of all weights: with weights 1 and 3, a wanted 2 passes the first sum of
    // 1 and falls to the second graphic, which gets three quarters of the choices.
    const float wanted = total * engine::LooksPart();
    float sum = 0;
    for (const auto& [graphic, weight] : graphicOdds) {
        sum += weight;
        if (sum >= wanted)
            return graphic;
    }
    // Reached if rounding keeps the sum below the wanted value. The list must not be empty; Spawn
    // checks that first.
    return graphicOdds.back().first;
}

void ParticleSystem::SpawnNewParticle(float startUpdateTime)
{
    if (graphicOdds.empty())
        return;
    const Vector2 emitter = LocalToGlobal({});
    const Vector2 place = LocalToGlobal(SpawnShape());
    // Screen y grows downwards, so a negative value lies above the emitter and may go to the under
    // layer.
    const float below = place.y - emitter.y;
    engine::Drawable& layer = below < 0 && UseUnderLayerForNegativeYJitter ? UnderLayer() : ParticleLayer();
    const Vector2 placeInLayer = layer.GlobalToLocal(place);
    Spawn(layer,
        {.place = placeInLayer,
            .belowEmitter = below,
            .sort = SortDepthIncludesYJitter ? layer.GlobalToLocal(emitter).y : placeInLayer.y,
            .age = startUpdateTime});
}

void ParticleSystem::Spawn(engine::Drawable& layer, const Birth& birth)
{
    if (graphicOdds.empty() || (MaxParticles >= 0 && NumActiveParticles() >= MaxParticles))
        return;
    const Symbol graphic = ChooseGraphic();
    // When the limit is reached this particle is dropped, not made up for later.
    const Ref<Particle> particle = ParticlePools::Instance().Take(graphic, madeInUpdate, bursting);
    if (!particle)
        return;

    // A pooled particle still has the state of its last life, perhaps from another system, so
    // whatever that may have changed is set anew. The curves come first, since Particle::Update
    // reads them.
    particle->curves = this;
    particle->ownTint.reset();
    particle->ownRotation.reset();
    particle->hidden = particle->enteredLiveArea = false;
    particle->SetTint(Color::White);
    particle->TimeAlive = 0;
    particle->Lifetime = Lifetime;
    particle->Place = birth.place;
    particle->VelocityDamp = VelocityDamp;
    particle->Velocity
        = InitialVelocity + Vector2{engine::LooksJitter(VelocityJitter.x), engine::LooksJitter(VelocityJitter.y)};
    particle->InitialRotation = InitialRotation + engine::LooksJitter(RotationJitter);
    if (EmitterAngleRange) {
        const EmitterAngleRangeInfo& range = *EmitterAngleRange;
        // Sweeping from 0 to 360 degrees with a step of 0.1 gives 0, 36, 72 and so on, one step
        // for each particle.
        const float part = range.Sweeping ? sweepPosition : engine::LooksPart();
        if (range.Sweeping)
            sweepPosition += range.SweepStep;
        const float angle = range.MinAngle + (range.MaxAngle - range.MinAngle) * part;
        const float speed = range.Velocity + engine::LooksJitter(range.VelocityJitter);
        particle->Velocity.x += std::cos(angle * DegreesToRadians) * speed;
        // Minus, because y grows downwards: 90 degrees at speed 10 adds -10 to y.
        particle->Velocity.y -= std::sin(angle * DegreesToRadians) * speed;
        particle->InitialRotation += angle;
    }
    // One value for both axes, so that the jitter doesn't distort a particle at random.
    const float larger = engine::LooksJitter(ScaleJitter);
    particle->BaseScaleX = BaseScaleX + larger;
    particle->BaseScaleY = BaseScaleY + larger;
    particle->BaseAlpha = 1 - AlphaJitter * engine::LooksPart();

    // Brings the particle to its age and applies the curves and effectors before it enters the
    // layer; otherwise it would first show with the look of its last life. This is needed at age 0
    // too.
    particle->Update(birth.age);
    for (const Ref<ParticleEffector>& effector : ParticleEffectors)
        effector->UpdateParticle(*this, birth.age, *particle);
    particle->UseRealTime = UseRealTime;
    particle->SetStopAtEnd(DoneOnFinishAnimation);
    particle->gotoAndPlay(1);
    Place(*particle, layer, birth);
    particles.push_back(particle);
    // Comes last, so that the listener finds the particle complete and in the list, and what it
    // sets isn't overwritten by the steps above.
    ParticleSpawned(*particle);
}

void ParticleSystem::Place(Particle& particle, engine::Drawable& layer, const Birth& birth) const
{
    // A fixed depth comes first: 100 with a particle 12 below the emitter gives 112. The random
    // depth is only for own layers, which sort by Z.
    if (SortDepth)
        particle.SetZ(*SortDepth + (SortDepthIncludesYJitter ? birth.belowEmitter : 0));
    else if (SortFromPosition)
        particle.SetZ(birth.sort);
    else if (&layer == ownParticleLayer || &layer == ownUnderLayer)
        particle.SetZ(float(engine::LooksRandom().Next()) * 1000); // mixes old and new ones
    layer.addChild(&particle);
}

bool ParticleSystem::HasEnded(Particle& particle) const
{
    // Age is tested first. With a LiveArea the animation's end isn't looked at, and with no time
    // to live, no area and no DoneOnFinishAnimation a particle stays until RemoveAllParticles.
    if (timeToLive > 0 && particle.TimeAlive > timeToLive)
        return true;
    if (LiveArea) {
        const bool inside = particle.X() >= LiveArea->x && particle.X() < LiveArea->x + LiveArea->width
            && particle.Y() >= LiveArea->y && particle.Y() < LiveArea->y + LiveArea->height;
        // One that begins outside isn't ended before it has been inside once, so particles can
        // drift in from beyond the edge.
        const bool left = particle.enteredLiveArea && !inside;
        particle.enteredLiveArea |= inside;
        return left;
    }
    return DoneOnFinishAnimation && !particle.isPlaying();
}

void ParticleSystem::SpawnAtEndOf(Particle& particle)
{
    // The new particles go into the layer of the one that ends, so this has to run while it still
    // has its parent.
    engine::Drawable* layer = particle.Parent();
    if (!layer)
        return;
    const Vector2 place = particle.Position();
    const Vector2 onScreen = layer->LocalToGlobal(place);
    for (const Ref<ParticleSystem>& system : finishSpawners) {
        const Vector2 emitter = system->LocalToGlobal({});
        system->Spawn(*layer,
            {.place = place,
                .belowEmitter = onScreen.y - emitter.y,
                .sort = SortDepthIncludesYJitter ? layer->GlobalToLocal(emitter).y : place.y});
    }
}

void ParticleSystem::End(Ref<Particle>& in)
{
    // Empties the slot before anything else runs: callbacks below may add particles and move the
    // list's memory, so the parameter must not be used after this.
    const Ref<Particle> particle = std::move(in);
    in = nullptr;
    // A particle that left the area spawns no successors; one that ended by age does, even if an
    // area is set.
    const bool leftArea = LiveArea && !(timeToLive > 0 && particle->TimeAlive > timeToLive);
    if (!leftArea)
        SpawnAtEndOf(*particle);
    particle->RemoveFromParent();
    ParticlePools::Instance().GiveBack(particle->graphic, *particle);
}

void ParticleSystem::RemoveAllParticles()
{
    // The list is taken out first, so that nothing finds a particle in it that is already back in
    // its pool. Slots can be empty when this is called from within Update. Finish spawners get
    // nothing from these particles.
    for (const Ref<Particle>& particle : std::exchange(particles, {})) {
        if (!particle)
            continue;
        particle->RemoveFromParent();
        ParticlePools::Instance().GiveBack(particle->graphic, *particle);
    }
}

// --- Particle

Particle::Particle(Symbol graphicName) : Drawable(graphicName.Text()), graphic(graphicName)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void Particle::SetTintLerp(engine::ColorLerpSet to)
{
    ownTint = std::move(to);
}

void Particle::SetRotationLerp(engine::FloatLerpSet to)
{
    ownRotation = std::move(to);
}

void Particle::Hide()
{
    // Update sets the alpha anew each time, so the flag keeps it at 0 until Spawn clears it for
    // the next life.
    hidden = true;
    SetAlpha(0);
}

void Particle::Update(float elapsed)
{
    TimeAlive += elapsed;
    // Without a lifetime the curves stand at their end.
    const float percent = Lifetime > 0 ? TimeAlive / Lifetime : 1;
    Place += (Velocity + curves->ExtraVelocityLerp.Get(percent)) * elapsed;
    // The place above has moved by the old velocity. Damping is per 1/60 s: 0.1 leaves 0.9 after
    // one such step, while a step of 0.5 s would give -2, which the max turns into a stop instead
    // of a reversal.
    Velocity
        = Velocity * std::max(0.0f, 1 - VelocityDamp * elapsed * 60) + curves->AccelerationLerp.Get(percent) * elapsed;
    const Vector2 scale = curves->ScaleLerp.Get(percent);
    SetScaleX(BaseScaleX * scale.x);
    SetScaleY(BaseScaleY * scale.y);
    // The offset goes into the shown position only. Added to Place, it would pile up with each
    // update.
    SetXYUnrounded(Place + curves->PositionOffsetLerp.Get(percent));
    SetRotation(InitialRotation + (ownRotation ? *ownRotation : curves->RotationLerp).Get(percent));
    SetAlpha(hidden ? 0 : curves->AlphaLerp.Get(percent) * BaseAlpha);
    SetTint((ownTint ? *ownTint : curves->TintLerp).Get(percent));
}

}
