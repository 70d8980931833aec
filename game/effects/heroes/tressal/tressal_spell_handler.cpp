/*
 * Lets a spell through on each so-many-th attack: with 3, on the third and the sixth.
 */
#include "game/effects/heroes/tressal/tressal_spell_handler.h"

#include "engine/foundation/safe_read.h"

namespace game
{

bool TressalSpellHandler::CountAttack()
{
    const std::int32_t wanted = SafeRead::Int(Data(), "attacks_per_cast"_sym, usualAttacks);
    // Zero or less turns the spell off, and then attacks aren't even counted.
    if (wanted <= 0 || ++attacks < wanted)
        return false;
    attacks = 0;
    return true;
}

}
