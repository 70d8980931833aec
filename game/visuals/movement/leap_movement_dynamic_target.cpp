/*
 * Leaps in the arc of LeapMovement, but asks for the target's position at each update, so the arc
 * bends after it.
 */
#include "game/visuals/movement/leap_movement_dynamic_target.h"

#include "game/battle/heroes/target.h"
#include "game/visuals/movement/leap_movement.h"

namespace game
{

void LeapMovementDynamicTarget::Start(
    Vector2 start, Target& to, float arcHeight, float speed, Callback<void()> onFinish, Callback<void()> update)
{
    place = from = start;
    target = &to;
    height = arcHeight;
    onUpdate = std::move(update);
    // The time is fixed here by the distance at the start. If the target moves away, the point
    // flies faster, and still arrives on time.
    moveTween.Init(Bind<&LeapMovementDynamicTarget::Update>(this), engine::SimpleTween::EaseLinear, 0, 1,
        speed > 0 ? (to.Position() - from).Length() / speed : 0);
    moveTween.OnFinish = std::move(onFinish);
}

void LeapMovementDynamicTarget::Update(float part)
{
    place = LeapMovement::PointOfArc(from, target->Position(), height, part);
    onUpdate();
}

void LeapMovementDynamicTarget::Stop()
{
    moveTween.Stop();
    place = {};
    height = 0;
}

}
