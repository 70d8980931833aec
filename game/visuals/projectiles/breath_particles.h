#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

struct BreathLook {
    std::vector<std::vector<std::string>> Graphics; // of each layer, from the front; the fifth and all behind are smoke
    float Strength = 2000; // speed; sets the spread too
    Vector2 Direction;
    float Time = 0.7f; // the longest life of a particle
    float Depth = 0; // of the first layer
    bool SmokeInFront = false;
    float Size = 1;
    bool Mirrored = false; // each particle
    bool Rises = false;
    std::optional<Color> Tint;
};

// Layers of fire or frost that are blown from a node. Made for one breath.
class BreathParticles : public base::Object
{
public:
    BreathParticles(const BreathLook&, engine::Drawable& mouth, engine::Drawable& layer, QuellaneGameInstance&);
    void End(); // what is in the air flies on

private:
    std::vector<Ref<ParticleSystem>> layers;
};

}
