#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A cloud of smoke with stars over it. Its users pool it; it calls back once, when the smoke has played.
// Nothing in the game makes one yet.
class SmokePuff : public base::Object
{
public:
    SmokePuff();
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent);

private:
    void Finished();

    const Ref<engine::Drawable> smoke;
    const Ref<engine::Drawable> stars;
    Callback<void()> onDone;
};

}
