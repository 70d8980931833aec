#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The flash of a blow. Its users pool it; it calls back once at its end. Only its parent holds it while it plays, so
// that it goes with the screen.
class MeleeHit : public engine::Drawable
{
public:
    MeleeHit();
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent, std::optional<float> depth = {});
    void Finish();

private:
    const Ref<engine::Drawable> hit;
    Callback<void()> onDone;
};

}
