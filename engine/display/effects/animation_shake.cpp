/*
 * Moves x and y by random amounts within a limit that rises and falls linearly, until it is back
 * at zero.
 */
#include "engine/display/effects/animation_shake.h"

#include "engine/core/util/utils_random.h"

namespace engine
{

void AnimationShake::Init(float amount, float time, bool onlyUpward)
{
    targetShake = time > 0 ? amount : 0;
    // Twice the average speed, since half the time is for growing: amount 10 over 2 seconds gives
    // 10 per second.
    changePerSecond = time > 0 ? amount / time * 2 : 0;
    upward = onlyUpward;
    shake = x = y = 0;
    swelling = true;
}

void AnimationShake::Update(float timeElapsed)
{
    if (!Active)
        return;
    const float change = changePerSecond * timeElapsed;
    if (swelling) {
        shake += change;
        swelling = shake < targetShake;
    }
    if (!swelling && shake <= 0)
        return Complete();
    const auto random = [] { return static_cast<float>(Utils::RandomDouble()); };
    x = shake * (2 * random() - 1);
    y = upward ? -shake * random() : shake * (2 * random() - 1);
    if (!swelling)
        shake -= change;
}

}
