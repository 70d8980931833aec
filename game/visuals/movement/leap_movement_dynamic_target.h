#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class LeapMovementDynamicTarget : public base::Object
{
public:
    void Start(
        Vector2 from, Target& to, float height, float speed, Callback<void()> onFinish, Callback<void()> onUpdate);
    float X() const;
    float Y() const;
    void Stop();
};

}
