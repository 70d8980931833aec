#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

class MeleeHit : public base::Object
{
public:
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent, std::optional<float> depth = {});
};

}
