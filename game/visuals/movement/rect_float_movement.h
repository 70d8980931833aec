#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that wanders in a rectangle until Stop.
class RectFloatMovement : public base::Object
{
public:
    void Start(Rect, std::int32_t speed, Callback<void()> onUpdate);
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop();

private:
    void GoOn();
    void Update(float part);

    Vector2 place;
    Vector2 from;
    Vector2 to;
    Rect rect;
    float speed = 0;
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
