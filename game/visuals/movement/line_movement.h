#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that moves along a line. Its owner keeps it as a field, and places what he likes at X(), Y() in onUpdate.
class LineMovement : public base::Object
{
public:
    explicit LineMovement(bool speedIsTime = false) : speedIsTime(speedIsTime) { }

    // Without a way, or without a speed, it arrives at once.
    void Start(Vector2 from, Vector2 to, float speed, engine::SimpleTween::TweenFunction = {},
        Callback<void()> onFinish = {}, Callback<void()> onUpdate = {});
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop() { moveTween.Stop(); } // the point stays where it is

private:
    void Update(float part);

    const bool speedIsTime; // seconds for the whole way
    Vector2 place;
    Vector2 from;
    Vector2 to;
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
