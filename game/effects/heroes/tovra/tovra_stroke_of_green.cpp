/*
 * Scales the splash of the green paint with the multiplier. With a multiplier of 2 and no entry in
 * the data, SplashShare gives 1, the whole damage, and GetCurrentAOEDamage gives 100.
 */
#include "game/effects/heroes/tovra/tovra_stroke_of_green.h"

#include "engine/foundation/safe_read.h"

namespace game
{

Quad TovraStrokeOfGreen::SplashShare() const
{
    return Multiplier() * SafeRead::Double(Data(), "aoe_damage_percent"_sym, 50) / 100;
}

Quad TovraStrokeOfGreen::GetCurrentAOEDamage(Hero* of)
{
    const auto* const green = GetHandler<TovraStrokeOfGreen>(of);
    return green ? 50 * green->Multiplier() : 50;
}

}
