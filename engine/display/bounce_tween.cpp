/*
 * Derives the whole path from one linear tween: its progress gives the point on the straight line
 * and, with the current hop's start and length, the height above it.
 */
#include "engine/display/bounce_tween.h"

#include "engine/display/node/drawable.h"

namespace engine
{

void BounceTween::Init(Drawable* node, base::Vector2 from, base::Vector2 to, float moveSpeed, float decayRate,
    base::Callback<void(std::int32_t)> onBounce, base::Callback<void(Drawable&)> onFinish)
{
    constexpr float firstHop = 0.5f;
    bouncer = node;
    start = from;
    target = to;
    OnBounce = std::move(onBounce);
    OnFinish = std::move(onFinish);
    // A distance of 400 at speed 8 takes 400 / 8 * 0.02 = 1 second.
    seconds = base::Distance(start, target) / moveSpeed * 0.02f;
    hopStart = 0;
    hopTime = std::min(firstHop, seconds);
    decay = decayRate * 0.5f;
    landings = 0;
    move.Init(base::Bind<&BounceTween::Move>(this), &SimpleTween::EaseLinear, 0, 1, seconds);
    move.OnFinish = base::Bind<&BounceTween::Finish>(this);
    move.OnUpdate.WorkFor(OnBounce.GetReceiver());
    move.OnFinish.WorkFor(OnFinish.GetReceiver());
}

void BounceTween::Move(float part)
{
    if (!bouncer)
        return;
    const float now = part * seconds;
    const std::int32_t before = landings;
    while (part < 1 && hopTime > 0 && now >= hopStart + hopTime) {
        hopStart += hopTime;
        // With 1 second and a decay of 0.05, hops last 0.5, 0.45 and 0.05 seconds, the last cut to
        // the time left. That makes two landings.
        hopTime = std::max(0.0f, std::min(hopTime - decay, seconds - hopStart));
        landings += hopTime > 0;
    }
    // Height depends on duration: a hop of half a second rises by 100.
    const float x = hopTime > 0 ? (now - hopStart) / hopTime : 0;
    const float height = 1600 * hopTime * hopTime * x * (1 - x);
    bouncer->SetPosition(start + (target - start) * part - base::Vector2{0, height});
    // A slow frame may pass several landings; each gets its call once the node is placed.
    for (std::int32_t landing = before; landing < landings;)
        OnBounce(++landing);
}

void BounceTween::Finish()
{
    if (!bouncer)
        return;
    bouncer->SetPosition(target);
    OnFinish(*bouncer);
}

}
