/*
 * The gold bonus is 200 percent times the multiplier with this ability, and 100 without it.
 */
#include "game/effects/heroes/tovra/tovra_splash_of_yellow.h"

namespace game
{

Quad TovraSplashOfYellow::GetCurrentGoldBonus(Hero* of)
{
    const auto* const yellow = GetHandler<TovraSplashOfYellow>(of);
    return yellow ? 200 * yellow->Multiplier() : 100;
}

}
