#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// Base of points that wander from place to place, in straight lines, until Stop. The object that starts one owns it.
class WanderingPoint : public base::Object
{
public:
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop(); // back to 0, 0

protected:
    virtual Vector2 ChoosePlace() const = 0; // returns the next destination
    void GoOn(); // without speed it stays

    float speed = 0; // a second
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;

private:
    void Update(float part);

    Vector2 place;
    Vector2 from;
    Vector2 to;
};

}
