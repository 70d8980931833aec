/*
 * Plays the slash of a click and, if the skin asks for it, a short spray from a shared pool. Play
 * raises a flag for each part that runs. The slash and the spray lower their own flag when they
 * end, and both go through CheckDone, which calls back once neither is left. Without a ClickDef
 * there is a plain slash and no spray. The flags, gravity and ground height belong to one click,
 * so an object is free for the next Play only after its callback.
 */
#include "game/visuals/effects/click_slash.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/object_pool.h"
#include "game/defs/items/click_skin_def.h"
#include "game/visuals/effects/particle_effector.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

using Sprays = engine::SharedPool<ParticleSystem, ClickSlash>;

constexpr std::int32_t PlainSlash = 882;
constexpr float SlashDepth = 65; // before its place
constexpr float GroundBelow = 80;
constexpr float Landed = 5; // an age at which a particle ends
constexpr float PictureSeconds = 0.4f;
constexpr float PictureRadius = 48;

}

ClickSlash::ClickSlash() : smack(New<engine::Drawable>("Effect_ClickDamage")), fall(New<ParticleEffector>())
{
    smack->SetMouseEnabled(false);
    smack->SetMouseChildren(false);
    smack->SetFramerate(60);
    smack->SetStopAtEnd(true);
    fall->ParticleUpdate = Bind<&ClickSlash::Fall>(this);
}

void ClickSlash::Play(Vector2 place, Callback<void()> done, engine::Drawable& parent)
{
    onDone = std::move(done);
    smack->LoadFromGraphicID(ClickDef ? ClickDef->GraphicID : PlainSlash);
    smack->SetPosition(place);
    smack->SetZ(place.y + SlashDepth);
    smack->SetRotation(engine::LooksPart() * 50);
    // The fade of a single picture leaves the alpha at 0, and this object is used again.
    smack->SetAlpha(1);
    smack->AnimationCompleted = Bind<&ClickSlash::AnimationDone>(this);
    smack->gotoAndPlay(0);
    parent.addChild(smack);
    waitingOnAnimation = true;
    // Spray raises this only when it really starts one, so without a spray the slash alone decides
    // the end.
    waitingOnParticles = false;
    if (ClickDef)
        Spray(place, parent);
}

bool ClickSlash::Hides(Vector2 place) const
{
    // Holds only for a skin of one frame, and only nearer than 48: a place 30 away is hidden, one
    // 48 away is not.
    return waitingOnAnimation && smack->TotalFrames() <= 1 && Distance(smack->Position(), place) < PictureRadius;
}

void ClickSlash::Spray(Vector2 place, engine::Drawable& parent)
{
    const bool burst = ClickDef->ParticleEffect == "burst"_sym;
    if (!burst && ClickDef->ParticleEffect != "splash"_sym)
        return;
    const engine::GraphicDef* graphic
        = engine::GraphicFactory::Instance().GetGraphicDefByID(ClickDef->ParticleGraphicID);
    // Leaves before the particle flag is raised, so a missing graphic costs the spray but not the
    // callback.
    if (!graphic)
        return;
    const Ref<ParticleSystem> spray = Sprays::Instance().GetNextObject();
    // Shot up at 300 and without jitter, a splash rises 45 and reaches the ground, 80 below, after
    // 0.8 seconds. A burst rises 90 and would need about 1.4 seconds, so its life of 1 second ends
    // in the air.
    gravity = burst ? 500 : 1000;
    groundY = place.y + GroundBelow;
    spray->SetParticleGraphic(graphic->Name());
    spray->SpawnRate = burst ? 70 : 100;
    spray->ScaleJitter = burst ? 1.5f : 0;
    spray->SpawnShape = ParticleSystem::GetRadiusSpawnShape(4);
    spray->InitialVelocity = {0, -300};
    spray->VelocityJitter = {200, burst ? 200.0f : 0};
    spray->SetTimeToLive(1);
    // The system comes from a pool and may still hold the keys of its last use.
    spray->ScaleLerp.ClearKeyframes();
    spray->ScaleLerp.Add({0.7f, 0.7f}, 0);
    spray->ScaleLerp.Add(burst ? Vector2{1.25f, 1.25f} : Vector2{1, 1}, 1);
    spray->AlphaLerp.ClearKeyframes();
    spray->AlphaLerp.Add(1, 0);
    spray->AlphaLerp.Add(0, 1);
    spray->ParticleEffectors = {fall};
    spray->OnFinished = Bind<&ClickSlash::ParticlesDone>(this);

    engine::Drawable& layer = spray->ParticleLayer();
    // One step before the slash, so the spray shows over it.
    layer.SetZ(place.y + SlashDepth + 1);
    parent.addChild(&layer);
    spray->SetPosition(place);
    parent.addChild(spray);
    // Raised before Activate, so that an end reported from within it would still find the flag to
    // lower.
    waitingOnParticles = true;
    spray->Activate(nullptr, 0.2f);
}

void ClickSlash::Fall(float elapsed, Particle& particle)
{
    particle.Velocity.y += gravity * elapsed;
    if (particle.Place.y < groundY)
        return;
    particle.Velocity.y = 0;
    // Beyond the life of 1 second that Spray sets, so the particle ends on the ground instead of
    // lying there.
    particle.TimeAlive = Landed;
}

// A skin of a single picture would be gone before anybody has seen it: it fades.
void ClickSlash::AnimationDone()
{
    smack->AnimationCompleted = {};
    if (smack->TotalFrames() > 1)
        return SlashDone();
    fading.Init(Bind<&engine::Drawable::SetAlpha>(smack.Get()), engine::SimpleTween::EaseLinear, 1, 0, PictureSeconds);
    fading.OnFinish = Bind<&ClickSlash::SlashDone>(this);
}

void ClickSlash::SlashDone()
{
    smack->RemoveFromParent();
    waitingOnAnimation = false;
    CheckDone();
}

void ClickSlash::ParticlesDone(ParticleSystem& spray)
{
    // Both point back to this object and have to go before another click takes the system from the
    // pool.
    spray.ParticleEffectors.clear();
    spray.OnFinished = {};
    Sprays::Instance().ReturnObject(&spray);
    waitingOnParticles = false;
    CheckDone();
}

void ClickSlash::CheckDone()
{
    if (!waitingOnAnimation && !waitingOnParticles)
        onDone.CallOnce();
}

}
