#pragma once

#include "game/names.h"

namespace game
{

class RadialMovement : public base::Object
{
public:
    void ChangeRadius(float width, float height, float speed, Callback<void()> = {}); // before Start
    void Start(float angle, float speed, Callback<void()> onUpdate);
    float X() const;
    float Y() const;
    void Stop();
};

}
