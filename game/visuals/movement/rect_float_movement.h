#pragma once

#include "game/names.h"

namespace game
{

class RectFloatMovement : public base::Object
{
public:
    void Start(Rect, std::int32_t speed, Callback<void()> onUpdate);
    float X() const;
    float Y() const;
    void Stop();
};

}
