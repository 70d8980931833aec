/*
 * Behaves like its base class but has its own static lookup, which asks for a handler of this
 * type.
 */
#pragma once

#include "game/effects/heroes/gorrick/gorrick_bleed_crit_handler.h"

namespace game
{

// GorrickBleedCritHandler as a specialization.
class GorrickBleedCritSpecHandler : public GorrickBleedCritHandler
{
public:
    static Quad GetDebuffAmount(Hero* hero) { return AmountOf(GetHandler<GorrickBleedCritSpecHandler>(hero)); }
};

}
