/*
 * Moves a point evenly along a straight line and adds half a sine wave to its y.
 */
#include "game/visuals/movement/leap_movement.h"

#include <numbers>

namespace game
{

Vector2 LeapMovement::PointOfArc(Vector2 from, Vector2 to, float height, float part)
{
    // Height -50 at part 0.5 puts the point 50 above the middle of the line; at both ends the sine
    // adds nothing.
    return from + (to - from) * part + Vector2{0, height * std::sin(std::numbers::pi_v<float> * part)};
}

void LeapMovement::Start(
    Vector2 start, Vector2 end, float arcHeight, float speed, Callback<void()> onFinish, Callback<void()> update)
{
    place = from = start;
    to = end;
    height = arcHeight;
    onUpdate = std::move(update);
    // The time comes from the straight line, not the arc: 300 at speed 100 takes 3 seconds.
    moveTween.Init(Bind<&LeapMovement::Update>(this), engine::SimpleTween::EaseLinear, 0, 1,
        speed > 0 ? (to - from).Length() / speed : 0);
    moveTween.OnFinish = std::move(onFinish);
}

void LeapMovement::Update(float part)
{
    place = PointOfArc(from, to, height, part);
    onUpdate();
}

void LeapMovement::Stop()
{
    moveTween.Stop();
    place = {};
    height = 0;
}

}
