#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that flies out and comes back on the other side.
// Nothing in the game makes one yet.
class ArcSendReturnMovement : public base::Object
{
public:
    void Start(float distance, float amplitude, float speed, float degrees, Callback<void()> onUpdate);
    Callback<void()> OnDone; // set it after Start
    bool Returning() const { return returning; }
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop();

private:
    void Return();
    void Done();
    void Update(float part);

    Vector2 place;
    bool returning = false;
    float distance = 0;
    float amplitude = 0;
    float angle = 0; // radians
    float time = 0; // seconds out and back
    engine::SimpleTween moveTween;
    Callback<void()> onUpdate;
};

}
