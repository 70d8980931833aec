#pragma once

#include "game/names.h"
#include "game/visuals/movement/float_movement.h"
#include "game/visuals/movement/radial_movement.h"

namespace game
{

// The path of small things that circle a hero: around 0, 0, on a flat ellipse, and wavering.
class OrbitMovement : public base::Object
{
public:
    struct Way {
        float Radius = 60;
        float MinSpeed = 3;
        float MaxSpeed = 6;
        float FloatRadius = 20;
        float FloatSpeed = 10;
    };
    void Start(const Way&);
    void StopCircling(); // the wavering goes on
    void Stop();
    Vector2 Place() const { return Circle() + Wavering(); }
    Vector2 Circle() const { return {circling.X(), circling.Y()}; }
    Vector2 Wavering() const { return {wavering.X(), wavering.Y()}; }
    float Speed() const { return speed; }

private:
    RadialMovement circling;
    FloatMovement wavering;
    float speed = 0;
};

}
