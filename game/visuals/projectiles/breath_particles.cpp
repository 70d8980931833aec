/*
 * Builds a breath from stacked particle systems, one for each list of graphics, and shuts them off
 * at the end. The constructor takes spread, lifetime, sizes and fading of a layer from a table and
 * multiplies them by the strength, time and size of the breath. Each system is set up completely
 * before it is activated.
 */
#include "game/visuals/projectiles/breath_particles.h"

#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

enum class Fade { In, Out, AtTheEnd, Never };

struct LayerLook {
    float Spread; // upwards and downwards, by strength
    float Lifetime; // by the time of the whole
    std::array<float, 3> Scales;
    Fade Alpha;
};

// Ordered from the front; layers beyond the fifth use the last row again.
constexpr std::array looks{
    LayerLook{0.2f, 0.5f, {0.2f, 1.5f, 0.5f}, Fade::AtTheEnd},
    LayerLook{0.25f, 0.5f, {0.2f, 3, 1}, Fade::AtTheEnd},
    LayerLook{1 / 3.f, 0.7f, {0.2f, 3, 1}, Fade::Never},
    LayerLook{0.5f, 0.9f, {0.2f, 3, 1}, Fade::Out},
    LayerLook{0.4f, 1, {0.2f, 3, 1}, Fade::In},
};

void SetFade(ParticleSystem& particles, Fade fade)
{
    if (fade == Fade::Never)
        return;
    // Each key is an alpha and the part of the life at which it holds. AtTheEnd stays opaque until
    // 0.7; Never gets no keys at all.
    particles.AlphaLerp.Add(fade == Fade::In ? 0.f : 1.f, 0);
    if (fade == Fade::AtTheEnd)
        particles.AlphaLerp.Add(1, 0.7f);
    particles.AlphaLerp.Add(fade == Fade::In ? 1.f : 0.f, 1);
}

}

BreathParticles::BreathParticles(
    const BreathLook& breath, engine::Drawable& mouth, engine::Drawable& layer, QuellaneGameInstance& party)
{
    for (std::size_t i = 0; i < breath.Graphics.size(); ++i) {
        const LayerLook& look = looks[std::min(i, looks.size() - 1)];
        const Ref<ParticleSystem> particles = layers.emplace_back(New<ParticleSystem>());
        particles->SetParticleGraphics(breath.Graphics[i]);
        particles->SpawnRate = 100;
        particles->SpawnShape = ParticleSystem::GetRadiusSpawnShape(4);
        particles->InitialVelocity = breath.Direction * breath.Strength;
        // The sideways jitter of the front layer ignores the size. Up and down, strength 2000 and
        // spread 0.2 give 400.
        particles->VelocityJitter = {i == 0 ? 600 : 600 * breath.Size, breath.Strength * look.Spread};
        particles->SetTimeToLive(breath.Time * look.Lifetime);
        for (const float scale : look.Scales)
            particles->ScaleLerp.Add(Vector2{breath.Mirrored ? -scale : scale, scale} * breath.Size);
        SetFade(*particles, look.Alpha);
        if (breath.Tint)
            particles->TintLerp.Add(*breath.Tint);
        if (breath.Rises) {
            // The upward pull grows from nothing to the layer's own vertical spread.
            particles->ExtraVelocityLerp.Add({});
            particles->ExtraVelocityLerp.Add({0, -breath.Strength * look.Spread});
        }
        // Layers go down from Depth by one each; with SmokeInFront the fifth lies at Depth + 1 and
        // not at Depth - 4.
        const bool isInFront = breath.SmokeInFront && i >= looks.size() - 1;
        particles->ParticleLayer().SetZ(breath.Depth + (isInFront ? 1 : -static_cast<float>(i)));
        layer.addChild(&particles->ParticleLayer());
        mouth.addChild(particles);
        particles->Activate(&party);
    }
}

void BreathParticles::End()
{
    for (const Ref<ParticleSystem>& particles : layers)
        particles->Deactivate();
}

}
