#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that wanders in a circle around 0, 0 until Stop.
class FloatMovement : public base::Object
{
public:
    void Start(float maxRadius, float speed, Callback<void()> onUpdate); // while it runs: from its next turn on
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop();

private:
    void GoOn();
    void Update(float part);

    Vector2 place;
    Vector2 from;
    Vector2 to;
    float maxRadius = 0;
    float speed = 0;
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
