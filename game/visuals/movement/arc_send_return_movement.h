#pragma once

#include "game/names.h"

namespace game
{

class ArcSendReturnMovement : public base::Object
{
public:
    void Start(float distance, float amplitude, float speed, float degrees, Callback<void()> onUpdate);
    Callback<void()> OnDone; // set it after Start
    bool Returning() const;
    float X() const;
    float Y() const;
    void Stop();
};

}
