/*
 * An event timer with a fixed caption for promotions.
 */
#pragma once

#include "game/dialogs/event/event_timer_display.h"

namespace game
{

class PromoCountdownTimer : public EventTimerDisplay
{
public:
    PromoCountdownTimer();
};

}
