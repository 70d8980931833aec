/*
 * Picks random places within maxRadius for a wandering point; a new Start leaves the way it is on
 * alone.
 */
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

Vector2 FloatMovement::ChoosePlace() const
{
    // Not spread evenly over the area: places near the middle come up more often.
    const float distance = maxRadius * engine::LooksPart();
    const float angle = engine::LooksPart() * 360; // of radians: any direction
    return {distance * std::cos(angle), distance * std::sin(angle)};
}

}
