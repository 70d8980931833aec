/*
 * Sends a point out from 0, 0 and back by two tweens in a row: part runs from 0 to 0.5, then
 * Return takes it on to 1.
 */
#include "game/visuals/movement/arc_send_return_movement.h"

#include <numbers>

namespace game
{

void ArcSendReturnMovement::Start(float farthest, float width, float speed, float degrees, Callback<void()> update)
{
    constexpr float pi = std::numbers::pi_v<float>;
    distance = farthest;
    amplitude = width;
    angle = degrees * pi / 180;
    // Speed is in radians per second of a full turn: 2 gives 3.14 seconds, half for each way.
    time = speed > 0 ? 2 * pi / speed : 0;
    onUpdate = std::move(update);
    returning = false;
    moveTween.Init(Bind<&ArcSendReturnMovement::Update>(this), engine::SimpleTween::StrongEaseOut, 0, 0.5f, time / 2);
    moveTween.OnFinish = Bind<&ArcSendReturnMovement::Return>(this);
}

void ArcSendReturnMovement::Return()
{
    returning = true;
    moveTween.Init(Bind<&ArcSendReturnMovement::Update>(this), engine::SimpleTween::StrongEaseIn, 0.5f, 1, time / 2);
    moveTween.OnFinish = Bind<&ArcSendReturnMovement::Done>(this);
}

void ArcSendReturnMovement::Done()
{
    // Before OnDone, so that a Start in there isn't stopped again.
    Stop();
    OnDone();
}

// With distance 100 and amplitude 20, part 0.25 is 50 ahead and 20 aside, part 0.75 is 50 ahead
// and -20 aside; the angle then turns both.
void ArcSendReturnMovement::Update(float part)
{
    const float side = amplitude * std::sin(2 * std::numbers::pi_v<float> * part);
    const float ahead = 2 * distance * (returning ? 1 - part : part);
    place = {ahead * std::cos(angle) - side * std::sin(angle), ahead * std::sin(angle) + side * std::cos(angle)};
    onUpdate();
}

void ArcSendReturnMovement::Stop()
{
    moveTween.Stop();
    place = {};
}

}
