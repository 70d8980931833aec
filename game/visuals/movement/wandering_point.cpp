/*
 * Chains straight tweens: the end of each one runs GoOn, which picks the next destination, until
 * Stop.
 */
#include "game/visuals/movement/wandering_point.h"

namespace game
{

void WanderingPoint::GoOn()
{
    if (!(speed > 0))
        return;
    from = place;
    to = ChoosePlace();
    // 300 units at speed 100 take 3 seconds; a destination equal to the present place still takes
    // 0.001.
    moveTween.Init(Bind<&WanderingPoint::Update>(this), engine::SimpleTween::EaseLinear, 0, 1,
        std::max((to - from).Length() / speed, 0.001f));
    moveTween.OnFinish = Bind<&WanderingPoint::GoOn>(this);
}

void WanderingPoint::Update(float part)
{
    place = from + (to - from) * part;
    onUpdate();
}

void WanderingPoint::Stop()
{
    moveTween.Stop();
    place = {};
}

}
