#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Free functions.
namespace IEffectOwnerHelpers
{
// Counts the effects of that definition and source on the owner, each once.
std::int32_t CountMatchingSourceEffectsFrom(IEffectOwner& owner, IEffectSource* source, const EffectDef& def,
    Dictionary<Effect*, Set<EffectKey*>>* found = nullptr);
}

}
