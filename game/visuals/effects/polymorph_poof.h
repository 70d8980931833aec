#pragma once

#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The burst of stars and smoke in which a figure becomes another, or nothing. Its user owns it, places it and its
// layer, and ends it.
Ref<ParticleSystem> MakePolymorphPoof(float spawnRate, Vector2 velocityJitter);

}
