/*
 * Arranges bubbles in columns of three that fill upwards, with further columns to the left.
 */
#include "game/battle/formation/formation_bubble_stack_web.h"

namespace game
{

Vector2 FormationBubbleStackWeb::PlaceOf(std::int32_t index) const
{
    constexpr std::int32_t rows = 3, size = 22;
    // Division would turn -1 into column 0. As column -1 it gives (-43, -44), from where the first
    // bubble slides in.
    const std::int32_t column = index < 0 ? -1 : index / rows;
    return {static_cast<float>(-65 - size * column), static_cast<float>(-size * (index - rows * column))};
}

}
