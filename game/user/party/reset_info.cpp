/*
 * Works out the bonus share of a run's reset currency anew on each call, so it follows later
 * corrections to ResetCurrency.
 */
#include "game/user/party/reset_info.h"

namespace game
{

Quad ResetInfo::ResetCurrencyAmountBonus() const
{
    // A currency of 15 with a fraction of 0.1 gives 1.5, which becomes 2.
    return Quad::Ceiling(ResetCurrency * ResetCurrencyPercentBonus);
}

}
