#include "game/visuals/movement/float_movement.h"

#include "engine/core/util/looks_random.h"

namespace game
{

void FloatMovement::Start(float radius, float newSpeed, Callback<void()> update)
{
    maxRadius = radius;
    speed = newSpeed;
    onUpdate = std::move(update);
    if (!moveTween.Active())
        GoOn();
}

void FloatMovement::GoOn()
{
    if (!(speed > 0))
        return;
    from = place;
    const float distance = maxRadius * engine::LooksPart();
    const float angle = engine::LooksPart() * 360; // of radians: any direction
    to = {distance * std::cos(angle), distance * std::sin(angle)};
    moveTween.Init(Bind<&FloatMovement::Update>(this), engine::SimpleTween::EaseLinear, 0, 1,
        std::max((to - from).Length() / speed, 0.001f));
    moveTween.OnFinish = Bind<&FloatMovement::GoOn>(this);
}

void FloatMovement::Update(float part)
{
    place = from + (to - from) * part;
    onUpdate();
}

void FloatMovement::Stop()
{
    moveTween.Stop();
    place = {};
}

}
