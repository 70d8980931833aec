#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

// Pooled by their users; each calls back once at its end.
class EffectShockwave : public base::Object
{
public:
    void Start(Vector2, engine::Drawable& layer);
    void Stop();
};

}
