/*
 * Moves a node in a straight line at constant speed while a chain of hops lifts it along the way.
 * `move` advances the base line and starts a new hop whenever none is active, and `hop` sets the
 * height relative to that line. The `end` timer stops both and puts the node exactly on its
 * target.
 */
#include "engine/core/bounce_tween.h"

#include "engine/display/node/drawable.h"

namespace engine
{

namespace
{

constexpr float maxBounceCoefficient = 4;
constexpr float maxBounceHeight = 100;
constexpr float maxBounceTime = 0.5f;

}

void BounceTween::Init(Drawable* node, base::Vector2 from, base::Vector2 to, float moveSpeed, float decayRate,
    base::Callback<void(std::int32_t)> onBounce, base::Callback<void(Drawable&)> onFinish)
{
    bouncer = node;
    start = from;
    target = to;
    OnBounce = std::move(onBounce);
    OnFinish = std::move(onFinish);
    currentBounce = 0;
    linearYPosition = start.y;
    bounceTime = maxBounceTime;
    bounceCoefficient = maxBounceCoefficient;
    bounceDecay = decayRate * 0.5f;
    hop.Stop(); // of the move before
    const float seconds = base::Distance(start, target) / moveSpeed * 0.02f;
    move.Init(base::Bind<&BounceTween::Move>(this), &SimpleTween::EaseLinear, 0, 1, seconds);
    end.Start(seconds, base::Bind<&BounceTween::Finish>(this));
}

void BounceTween::Move(float part)
{
    if (!bouncer)
        return;
    part = std::clamp(part, 0.0f, 1.0f);
    bouncer->SetX(start.x + part * (target.x - start.x));
    linearYPosition = start.y + part * (target.y - start.y);
    if (hop.Active())
        return; // it places the node's height
    // A hop never outlasts the move, so the last one is cut to the time left.
    bounceTime = std::min(bounceTime, end.TimeLeft());
    // Height follows the square of the duration: 0.5 s gives 4 and 0.25 s gives 1, which Hop turns
    // into peaks of 100 and 25.
    bounceCoefficient = 4 * bounceTime * bounceTime * 4;
    hop.Init(base::Bind<&BounceTween::Hop>(this), &SimpleTween::EaseLinear, 0, 1, bounceTime);
    bounceTime = std::max(0.0f, bounceTime - bounceDecay);
    // The first hop has no landing before it, so reports begin with 1 at the second.
    if (currentBounce > 0)
        OnBounce(currentBounce);
    ++currentBounce;
    hop.ForceUpdateCall();
}

void BounceTween::Hop(float part)
{
    if (bouncer)
        bouncer->SetY(linearYPosition - bounceCoefficient * (0.25f - (part - 0.5f) * (part - 0.5f)) * maxBounceHeight);
}

void BounceTween::Finish()
{
    // The last hop began in a later pass than the move, and would end in a later one.
    move.Stop();
    hop.Stop();
    Drawable* const node = bouncer;
    if (!node)
        return;
    node->SetX(target.x);
    node->SetY(target.y);
    OnFinish(*node);
}

}
