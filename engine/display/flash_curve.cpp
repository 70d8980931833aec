/*
 * Plays three tweens in a row, where the end of one starts the next, and reports the brightness on
 * the way.
 */
#include "engine/display/flash_curve.h"

namespace engine
{

namespace
{

constexpr float alphaTargets[] = {0, 1, 0.38f, 0};
constexpr float phaseTimes[] = {0.2f, 0.2f, 0.3f};

}

void FlashCurve::Go()
{
    if (tween.Active())
        tween.Stop();
    phase = 0;
    NextPhase();
}

void FlashCurve::NextPhase()
{
    if (phase == std::size(phaseTimes))
        return OnFinish();
    if (phase == 1)
        OnMidpoint();
    tween.Init(base::Bind<&FlashCurve::Update>(this), SimpleTween::QuadEaseIn, 0, 1, speedMult * phaseTimes[phase]);
    tween.OnFinish = base::Bind<&FlashCurve::NextPhase>(this);
    ++phase;
}

void FlashCurve::Update(float way)
{
    // The phase is raised once a tween is set up, so the first runs with phase 1, from 0 to 1, and
    // the second from 1 to 0.38.
    const float from = alphaTargets[phase - 1], to = alphaTargets[phase];
    OnAlpha(from + (to - from) * way);
}

}
