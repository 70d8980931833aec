#pragma once

#include "engine/core/simple_tween.h"
#include "game/names.h"

namespace game
{

// Fields of their user, who places his node at X(), Y() in onUpdate (Callback<void()>s may be {}). Stop() tells nobody
// and zeroes the point, except in LineMovement.
class LineMovement : public base::Object
{
public:
    explicit LineMovement(bool speedIsTime = false);
    void Start(Vector2 from, Vector2 to, float speed, engine::SimpleTween::TweenFunction = {},
        Callback<void()> onFinish = {}, Callback<void()> onUpdate = {});
    float X() const;
    float Y() const;
    void Stop();
};

}
