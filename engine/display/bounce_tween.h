#pragma once

#include "base/vector.h"
#include "engine/core/simple_tween.h"

namespace engine
{

class Drawable;

// Moves a node in a straight line with hops that get shorter, such as coins that fall out of a monster. The last hop
// ends on the target. Ends silently if the node is destroyed.
class BounceTween : public base::Object
{
public:
    static constexpr float move_speed = 8;
    static constexpr float bounce_decay = 0.1f;

    // `onBounce` gets the number of each landing before the last, from 1.
    void Init(Drawable* node, base::Vector2 from, base::Vector2 to, float moveSpeed = move_speed,
        float decayRate = bounce_decay, base::Callback<void(std::int32_t)> onBounce = {},
        base::Callback<void(Drawable&)> onFinish = {});

private:
    void Move(float part);
    void Finish();

    SimpleTween move;
    base::Weak<Drawable> bouncer;
    base::Vector2 start;
    base::Vector2 target;
    float seconds = 0; // duration of the whole movement
    float hopStart = 0;
    float hopTime = 0;
    float decay = 0;
    std::int32_t landings = 0;
    base::Callback<void(std::int32_t)> OnBounce;
    base::Callback<void(Drawable&)> OnFinish;
};

}
