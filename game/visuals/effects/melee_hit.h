#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The flash of a blow. Its users pool it; it calls back once at its end.
class MeleeHit : public base::Object
{
public:
    MeleeHit();
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent, std::optional<float> depth = {});
    void Finish();

private:
    const Ref<engine::Drawable> holder;
    const Ref<engine::Drawable> hit;
    Callback<void()> onDone;
};

}
