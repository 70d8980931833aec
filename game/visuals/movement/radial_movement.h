#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// A point that circles 0, 0 on an ellipse until Stop.
class RadialMovement : public base::Object
{
public:
    void ChangeRadius(float width, float height, float speed, Callback<void()> onFinish = {}); // before Start
    void Start(float angle, float speed, Callback<void()> onUpdate);
    float X() const { return place.x; }
    float Y() const { return place.y; }
    void Stop(); // the radius begins at 0 again

private:
    void UpdateRadius(float part);
    void GoOn();
    void Update(float angle);

    Vector2 place;
    Vector2 radius;
    Vector2 fromRadius;
    Vector2 toRadius;
    float currentAngle = 0;
    float speed = 0;
    engine::SimpleTween radialMoveTween;
    engine::SimpleTween radiusChangeTween;
    Callback<void()> onUpdate;
};

}
