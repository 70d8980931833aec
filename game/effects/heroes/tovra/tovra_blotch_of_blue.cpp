/*
 * Gives the stun time and boss damage buff of this colour, with plain defaults for a hero without
 * it.
 */
#include "game/effects/heroes/tovra/tovra_blotch_of_blue.h"

#include "engine/foundation/safe_read.h"

namespace game
{

double TovraBlotchOfBlue::StunTime() const
{
    // Key 1 scales the time: 150 percent turns 2 seconds into 3.
    return SafeRead::Double(Data(), "stun_time"_sym, 2) * ShareOfKey(1).value_or(1);
}

Quad TovraBlotchOfBlue::GetCurrentDamageBuff(Hero* of)
{
    const auto* const blue = GetHandler<TovraBlotchOfBlue>(of);
    return blue ? 800 * blue->Multiplier() : 800;
}

Quad TovraBlotchOfBlue::GetStunTime(Hero* of)
{
    const auto* const blue = GetHandler<TovraBlotchOfBlue>(of);
    return blue ? blue->StunTime() : 2;
}

}
