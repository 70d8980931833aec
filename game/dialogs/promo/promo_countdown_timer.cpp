/*
 * Only supplies the caption; everything else is left to EventTimerDisplay.
 */
#include "game/dialogs/promo/promo_countdown_timer.h"

#include "game/game_text.h"

namespace game
{

PromoCountdownTimer::PromoCountdownTimer()
    : EventTimerDisplay(game::Text("PROMOCOUNTDOWNTIMER_PROMO_ENDS_TEXT"_sym, "PROMO ENDS"))
{
}

}
