#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

struct GlowTimes {
    float Travel; // to the target; it brightens and darkens meanwhile
    float Hold; // between both
    float Pulse;
};

// Three lines of light side by side that pulse. They go far beyond the target. Made for one flight.
class GlowingBeam : public base::Object
{
public:
    GlowingBeam(engine::Drawable& layer, Vector2 from, const GlowTimes&);
    // From where the projectile was fired. Gives the depth at which it is drawn.
    float Aim(Vector2 line, float targetY, bool horizontal = false);
    void End();
    static Ref<ParticleSystem> MakeTrail(); // of its head

private:
    void Pulse(float);

    const Vector2 start;
    std::array<Ref<BlurLine>, 3> lines; // from above
    engine::SimpleTween pulse;
};

}
