#pragma once

#include "game/names.h"

namespace game
{

class LeapMovement : public base::Object
{
public:
    void Start(
        Vector2 from, Vector2 to, float height, float speed, Callback<void()> onFinish, Callback<void()> onUpdate);
    float X() const;
    float Y() const;
    void Stop();
};

}
