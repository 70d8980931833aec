#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A bomb on the ground. It scrolls with it, and when its fuse has burnt down it hurts all monsters near it. Before the
// party it stops the scenery until then. It runs by itself; a change of the level ends it without a bang.
class QuompTrapBomb : public engine::Drawable
{
public:
    static void Create(
        OstvarsGameController&, IEffectSource* owner, Vector2, float radius, float fuseDelay, Quad damage);
    static void CreateSmoke(engine::Drawable& layer, Vector2);

    QuompTrapBomb(OstvarsGameController&, IEffectSource* owner, float radius, Quad damage);

private:
    void Go(Vector2, float fuseDelay);
    void Update(float elapsed);
    void Explode();
    void End();

    OstvarsGameController& controller;
    const Weak<IEffectSource> owner;
    const float radius;
    const Quad damage;
    const Symbol pauseKey; // of the scenery; each has its own
    engine::SimpleTimer fuse;
    base::Subscriptions listen;
};

}
