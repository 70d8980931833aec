#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that jumps in an arc. A negative height lifts it.
class LeapMovement : public base::Object
{
public:
    void Start(
        Vector2 from, Vector2 to, float height, float speed, Callback<void()> onFinish, Callback<void()> onUpdate);
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop();
    static Vector2 PointOfArc(Vector2 from, Vector2 to, float height, float part); // 0: from, 1: to

private:
    void Update(float part);

    Vector2 place;
    Vector2 from;
    Vector2 to;
    float height = 0;
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
