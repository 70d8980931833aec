#pragma once

#include "game/visuals/movement/wandering_point.h"

namespace game
{

// Wanders in a circle around 0, 0.
class FloatMovement : public WanderingPoint
{
public:
    void Start(float maxRadius, float speed, Callback<void()> onUpdate); // while it runs: from its next turn on

private:
    Vector2 ChoosePlace() const override;

    float maxRadius = 0;
};

}
