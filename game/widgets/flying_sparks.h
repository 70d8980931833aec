#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A stream of sparks that flies in a bow from one place in a dialog to another. It leaves its parent once the last one
// has gone out.
class FlyingSparks : public engine::Drawable
{
public:
    FlyingSparks();
    static Ref<ParticleSystem> MakeStars(float perSecond); // small and golden; they fly apart
    void Fly(Vector2 from, Vector2 to, float bowHeight, Callback<void()> landed);
    void LandNow();

private:
    void MoveTo(float part);

    Ref<ParticleSystem> sparks;
    engine::SimpleTween way;
    Vector2 start;
    Vector2 top;
    Vector2 end;
    Callback<void()> whenLanded;
};

}
