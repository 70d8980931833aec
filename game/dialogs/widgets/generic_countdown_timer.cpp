/*
 * Passes the label on to EventTimerDisplay and adds nothing else.
 */
#include "game/dialogs/widgets/generic_countdown_timer.h"

namespace game
{

GenericCountdownTimer::GenericCountdownTimer(std::string_view label) : EventTimerDisplay(label) { }

}
