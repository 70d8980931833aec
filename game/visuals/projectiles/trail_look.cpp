/*
 * Turns the description of a trail in a projectile's details into settings for a particle system.
 * TrailLook reads it once, with a default for what is absent, and SetUp writes the result to a
 * system. The small readers accept several spellings of the same value, such as a list or a
 * dictionary. MakeSparks builds a system from a few fixed numbers instead.
 */
#include "game/visuals/projectiles/trail_look.h"

#include "base/number.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

// Values by their places, or one after the other.
template <class LerpSet, class Read>
void ReadKeyframes(const Json& data, LerpSet& into, Read read)
{
    // In a dictionary the keys are the places, and a key that is no number is skipped. A list of
    // three values gets the places 0, 1 and 2. Other data adds nothing.
    if (const Json::Dictionary* byPlace = data.AsDictionary()) {
        for (const auto& [key, value] : *byPlace)
            if (const std::optional<double> place = base::ParseReal(key.Text()))
                into.Add(read(value), static_cast<float>(*place));
    } else if (const auto* list = data.AsList()) {
        for (std::size_t i = 0; i < list->size(); ++i)
            into.Add(read((*list)[i]), static_cast<float>(i));
    }
}

// The readers want a dictionary.
template <class Read>
auto ReadValue(const Json& value, Read read)
{
    // Wraps a bare value under a key, so that list entries can go through the same readers as
    // named ones.
    Json holder;
    holder.Set("value"_sym, value);
    return read(holder, "value"_sym);
}

// A dictionary may lack one of the two.
Vector2 ReadVector(const Json& value, float fallback = 0)
{
    // With a fallback of 1, a dictionary that has only x = 0.5 gives (0.5, 1).
    if (value.AsDictionary())
        return {SafeRead::Float(value, "x"_sym, fallback), SafeRead::Float(value, "y"_sym, fallback)};
    return ReadValue(
        value, [&](const Json& from, Symbol key) { return SafeRead::Vector2(from, key, {fallback, fallback}); });
}

// A dictionary may lack some channels.
Color ReadTint(const Json& trail)
{
    const Json& tint = trail["tint"_sym];
    if (!tint.AsDictionary())
        return SafeRead::Color(trail, "tint"_sym, Color::White);
    // A missing channel counts as 1, so a lone r of 0.5 takes away half the red and leaves the
    // rest.
    return {SafeRead::Float(tint, "r"_sym, 1), SafeRead::Float(tint, "g"_sym, 1), SafeRead::Float(tint, "b"_sym, 1),
        SafeRead::Float(tint, "a"_sym, 1)};
}

}

std::vector<std::string> GraphicNames(const Json& data, Symbol key)
{
    // The order of the ids is kept and repeated ones stay, but the result may be shorter than the
    // list or empty.
    std::vector<std::string> names;
    for (const std::int32_t id : SafeRead::ListInt(data, key))
        if (const std::string& name = engine::GraphicFactory::Instance().GetGraphicDefByID(id)->Name(); !name.empty())
            names.push_back(name); // an unknown graphic would leave gaps
    return names;
}

// An empty Json is valid too: it gives a lifespan of 3, a spawn rate of 50 and no velocity or
// jitter.
TrailLook::TrailLook(const Json& trail)
    : Graphics(GraphicNames(trail, "particle_graphic_ids"_sym)),
      Lifespan(SafeRead::Float(trail, "lifespan"_sym, 3)),
      SpawnRate(static_cast<float>(SafeRead::Int(trail, "spawn_rate"_sym, 50))),
      InitialVelocity(ReadVector(trail["initial_velocity"_sym])),
      VelocityJitter(ReadVector(trail["velocity_jitter"_sym])),
      RotationJitter(SafeRead::Float(trail, "rotation_jitter"_sym)),
      Additive(SafeRead::Bool(trail, "additive"_sym)),
      SpawnShapeScale(ReadVector(trail["spawn_shape_scale"_sym]))
{
    // Set before the keyframes are read, for a trail that brings none: opaque and at full size.
    Alpha.DefaultValue = 1;
    Scale.DefaultValue = {1, 1};
    ReadKeyframes(trail["alpha_lerp"_sym], Alpha, [](const Json& value) { return value.To(0.f); });
    ReadKeyframes(trail["scale_lerp"_sym], Scale, [](const Json& value) { return ReadVector(value, 1); });
    // Keyframes for the tint win over a single tint, which is then not read.
    if (trail.Has("tint_lerp"_sym))
        ReadKeyframes(trail["tint_lerp"_sym], Tint, [](const Json& value) {
            return ReadValue(value, [](const Json& from, Symbol key) { return SafeRead::Color(from, key); });
        });
    else
        Tint.Add(ReadTint(trail), 0);
}

void TrailLook::SetUp(ParticleSystem& trail) const
{
    // SetUp replaces the other settings of the system, but its graphics stay if the look has none.
    if (!Graphics.empty())
        trail.SetParticleGraphics(Graphics);
    trail.SpawnShape = ParticleSystem::GetRadiusSpawnShape(1, SpawnShapeScale.x, SpawnShapeScale.y);
    // The sets are copied, so one look can serve many trails.
    trail.AlphaLerp = Alpha;
    trail.ScaleLerp = Scale;
    trail.TintLerp = Tint;
    trail.InitialVelocity = InitialVelocity;
    trail.VelocityJitter = VelocityJitter;
    trail.SpawnRate = SpawnRate;
    trail.SetTimeToLive(Lifespan);
    trail.RotationJitter = RotationJitter;
    trail.ParticleLayer().SetAdditive(Additive);
}

Ref<ParticleSystem> MakeSparks(const SparksLook& look)
{
    const auto sparks = New<ParticleSystem>();
    sparks->SpawnRate = 150;
    sparks->SpawnShape = ParticleSystem::GetRadiusSpawnShape(1);
    // With no velocity of their own, the sparks are moved by the jitter alone, and Spread sets how
    // far they scatter.
    sparks->InitialVelocity = {};
    sparks->VelocityJitter = {look.Spread, look.Spread};
    sparks->SetTimeToLive(0.6f);
    for (const float scale : look.Scales)
        sparks->ScaleLerp.Add({scale, scale});
    sparks->AlphaLerp.Add(0.5f);
    sparks->AlphaLerp.Add(0);
    sparks->TintLerp.Add(look.Tint);
    return sparks;
}

}
