#include "game/visuals/movement/rect_float_movement.h"

#include "engine/core/util/looks_random.h"

namespace game
{

void RectFloatMovement::Start(Rect within, std::int32_t newSpeed, Callback<void()> update)
{
    rect = within;
    speed = float(newSpeed);
    onUpdate = std::move(update);
    GoOn();
}

void RectFloatMovement::GoOn()
{
    if (!(speed > 0))
        return;
    from = place;
    to = {rect.x + rect.width * engine::LooksPart(), rect.y + rect.height * engine::LooksPart()};
    moveTween.Init(Bind<&RectFloatMovement::Update>(this), engine::SimpleTween::EaseLinear, 0, 1,
        std::max((to - from).Length() / speed, 0.001f));
    moveTween.OnFinish = Bind<&RectFloatMovement::GoOn>(this);
}

void RectFloatMovement::Update(float part)
{
    place = from + (to - from) * part;
    onUpdate();
}

void RectFloatMovement::Stop()
{
    moveTween.Stop();
    place = {};
}

}
