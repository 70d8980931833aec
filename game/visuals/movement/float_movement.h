#pragma once

#include "game/names.h"

namespace game
{

class FloatMovement : public base::Object
{
public:
    void Start(float maxRadius, float speed, Callback<void()> onUpdate);
    float X() const;
    float Y() const;
    void Stop();
};

}
