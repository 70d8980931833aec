/*
 * Feeds the wandering base with points inside a rectangle; Start stores its settings before GoOn,
 * which asks for the first destination at once.
 */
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

Vector2 RectFloatMovement::ChoosePlace() const
{
    return {rect.x + rect.width * engine::LooksPart(), rect.y + rect.height * engine::LooksPart()};
}

}
