#pragma once

#include "game/names.h"

#include <deque>

namespace game
{

// Lets clicks through at a limited rate. What comes faster waits for half a second, and at most twenty do.
// Owned by the area.
class AreaClickRateController : public base::Object
{
public:
    void Click(Callback<void()> action);
    void Update(float elapsed);
    float ClickRate() const { return clickRate; } // a second, smoothed

private:
    static constexpr float secondsPerClick = 0.05f;
    static constexpr float queueExpireTime = 0.5f;
    static constexpr std::size_t mostWaiting = 20;

    std::deque<Callback<void()>> waiting;
    float timeAllowed = 0;
    float timeSinceLastClick = 0;
    float clickRate = 0;
    float rateTimer = 0;
    std::int32_t clicksCounted = 0;
};

}
