/*
 * Yields the place of a leap whose end follows a Target; the owner reads it in onUpdate.
 */
#pragma once

#include "engine/core/simple_tween.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// A leap to a target that may move.
class LeapMovementDynamicTarget : public base::Object
{
public:
    void Start(
        Vector2 from, Target& to, float height, float speed, Callback<void()> onFinish, Callback<void()> onUpdate);
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop();

private:
    void Update(float part);

    Vector2 place;
    Vector2 from;
    // Kept after the leap as well: Stop doesn't clear it, the next Start replaces it.
    Ref<Target> target;
    float height = 0;
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
