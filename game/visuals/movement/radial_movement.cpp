/*
 * Leads a point round 0, 0 on an ellipse with two tweens: one changes the radii, the other turns
 * the angle up to 360 and then begins anew through GoOn.
 */
#include "game/visuals/movement/radial_movement.h"

#include <numbers>

namespace game
{

void RadialMovement::ChangeRadius(float width, float height, float changeSpeed, Callback<void()> onFinish)
{
    // From the present radius, so a change halfway through another doesn't jump.
    fromRadius = radius;
    toRadius = {width, height};
    const float time = changeSpeed > 0 ? (toRadius - fromRadius).Length() / changeSpeed : 0;
    radiusChangeTween.Init(Bind<&RadialMovement::UpdateRadius>(this), engine::SimpleTween::EaseLinear, 0, 1, time);
    radiusChangeTween.OnFinish = std::move(onFinish);
}

void RadialMovement::UpdateRadius(float part)
{
    radius = fromRadius + (toRadius - fromRadius) * part;
}

void RadialMovement::Start(float angle, float newSpeed, Callback<void()> update)
{
    currentAngle = angle;
    speed = newSpeed;
    onUpdate = std::move(update);
    GoOn();
}

void RadialMovement::GoOn()
{
    if (!(speed > 0))
        return;
    if (currentAngle >= 360)
        currentAngle = std::fmod(currentAngle, 360.f);
    // The rest of the way, with pi times the sum of the radii as the whole: 60 and 30 give 283,
    // which at speed 5 takes 57 seconds.
    const float way = std::numbers::pi_v<float> * (toRadius.x + toRadius.y) * (360 - currentAngle) / 360;
    // With radii of 0 the way is 0; the least time keeps GoOn from following itself without a
    // pause.
    radialMoveTween.Init(Bind<&RadialMovement::Update>(this), engine::SimpleTween::EaseLinear, currentAngle, 360,
        std::max(way / speed, 0.001f));
    radialMoveTween.OnFinish = Bind<&RadialMovement::GoOn>(this);
}

// The angle counts in radians here: 360 of them are some 57 turns, and the speeds of all users are made for that.
void RadialMovement::Update(float angle)
{
    currentAngle = angle;
    place = {radius.x * std::cos(angle), radius.y * std::sin(angle)};
    onUpdate();
}

void RadialMovement::Stop()
{
    radialMoveTween.Stop();
    radiusChangeTween.Stop();
    // The next ChangeRadius then grows from the middle.
    place = radius = {};
}

}
