/*
 * Moves a point from one place to another, by a tween or, if that would take no time, in one step.
 */
#include "game/visuals/movement/line_movement.h"

namespace game
{

void LineMovement::Start(Vector2 start, Vector2 end, float speed, engine::SimpleTween::TweenFunction curve,
    Callback<void()> onFinish, Callback<void()> update)
{
    from = start;
    to = end;
    onUpdate = std::move(update);
    const float time = speedIsTime ? speed : speed > 0 ? (to - from).Length() / speed : 0;
    if (time > 0) {
        // Puts the point at the start before the tween's first step.
        Update(0);
        moveTween.Init(Bind<&LineMovement::Update>(this), curve ? curve : &engine::SimpleTween::EaseLinear, 0, 1, time);
        moveTween.OnFinish = std::move(onFinish);
    } else {
        // A former run would otherwise go on and move the point away from its end.
        moveTween.Stop();
        Update(1);
        onFinish();
    }
}

void LineMovement::Update(float part)
{
    place = from + (to - from) * part;
    onUpdate();
}

}
