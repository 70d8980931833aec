/*
 * Replaces the number of hits with the stack count of the key that `stacks_index` finds; without
 * such a key nothing is broadcast.
 */
#include "game/effects/generic/broadcast_stacks_trigger_handler.h"

#include "game/effects/keys/effect_key_handler.h"

namespace game
{

std::optional<std::int32_t> BroadcastStacksTriggerHandler::Number(std::int32_t) const
{
    const EffectKeyHandler* const counted = KeyAt("stacks_index"_sym);
    return counted ? std::optional(static_cast<std::int32_t>(counted->GetStackCount())) : std::nullopt;
}

}
