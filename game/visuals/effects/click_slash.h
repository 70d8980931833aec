#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The graphic of a click on a monster: the slash of the player's click skin, and its spray, which falls to the ground.
// Pooled by its users. Calls back once, when both have ended.
class ClickSlash : public base::Object
{
public:
    ClickSlash();
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent);
    bool Hides(Vector2) const; // its picture lies over this place, and takes a while to fade
    ClickSkinDef* ClickDef = nullptr; // set before

private:
    void Spray(Vector2 place, engine::Drawable& parent);
    void AnimationDone();
    void SlashDone();
    void ParticlesDone(ParticleSystem&);
    void Fall(float elapsed, Particle&);
    void CheckDone();

    const Ref<engine::Drawable> smack;
    const Ref<ParticleEffector> fall;
    engine::SimpleTween fading;
    Callback<void()> onDone;
    bool waitingOnAnimation = false;
    bool waitingOnParticles = false;
    float groundY = 0;
    float gravity = 1000;
};

}
