/*
 * An EventTimerDisplay under a type of its own, with no added behaviour.
 */
#pragma once

#include "game/dialogs/event/event_timer_display.h"
#include "game/names.h"

namespace game
{

class GenericCountdownTimer : public EventTimerDisplay
{
public:
    explicit GenericCountdownTimer(std::string_view label);
};

}
