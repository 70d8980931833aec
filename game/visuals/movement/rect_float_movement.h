#pragma once

#include "game/visuals/movement/wandering_point.h"

namespace game
{

// Wanders in a rectangle.
// Nothing in the game makes one yet.
class RectFloatMovement : public WanderingPoint
{
public:
    void Start(Rect, std::int32_t speed, Callback<void()> onUpdate);

private:
    Vector2 ChoosePlace() const override;

    Rect rect;
};

}
