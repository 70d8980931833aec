/*
 * Gives imps 0 to 3 the effects 546 to 549.
 */
#pragma once

#include "game/effects/heroes/tazrani/tazrani_imp_effects.h"

namespace game
{

class TazraniLeadershipSummitHandler : public TazraniImpEffects
{
public:
    TazraniLeadershipSummitHandler() : TazraniImpEffects(546) { }
};

}
