/*
 * Limits how fast clicks take effect. Time passed to Update adds to an allowance, and a click that
 * finds enough of it runs at once, while others queue for Update to release in order. Update also
 * smooths the clicks counted into a rate and empties the queue once clicks stop coming.
 */
#include "game/battle/area_click_rate_controller.h"

namespace game
{

void AreaClickRateController::Click(Callback<void()> action)
{
    timeSinceLastClick = 0;
    ++clicksCounted;
    if (timeAllowed >= secondsPerClick) {
        timeAllowed -= secondsPerClick;
        action();
    } else if (waiting.size() < mostWaiting)
        waiting.push_back(std::move(action));
}

void AreaClickRateController::Update(float elapsed)
{
    // The allowance never builds up beyond a click and a tenth.
    timeAllowed += elapsed;
    if (timeAllowed > secondsPerClick)
        timeAllowed = secondsPerClick * 1.1f;
    // The cap above leaves room for one release a call: 0.055 less 0.05 is 0.005.
    while (!waiting.empty() && timeAllowed >= secondsPerClick) {
        // Taken off the queue before it runs, so the action may itself add clicks.
        const Callback<void()> next = std::move(waiting.front());
        waiting.pop_front();
        timeAllowed -= secondsPerClick;
        next();
    }

    rateTimer += elapsed;
    if (rateTimer > 1) {
        clickRate = 0.5f * clickRate + 0.5f * float(clicksCounted);
        clicksCounted = 0;
        rateTimer = 0;
    }

    if (timeSinceLastClick < queueExpireTime) {
        timeSinceLastClick += elapsed;
        if (timeSinceLastClick >= queueExpireTime)
            waiting.clear();
    }
}

}
