/*
 * Reads the default computed amount from a handler's effect key and also accepts a null handler.
 */
#include "game/effects/heroes/gorrick/gorrick_bleed_crit_handler.h"

#include "game/effects/keys/effect_key.h"

namespace game
{

Quad GorrickBleedCritHandler::AmountOf(const GorrickBleedCritHandler* handler)
{
    return handler && handler->effectKey ? handler->effectKey->GetDefaultComputedAmount() : 0;
}

}
