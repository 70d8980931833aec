#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Free functions.
namespace IEffectOwnerHelpers
{
// Distinct effects of that definition and same source.
std::int32_t CountMatchingSourceEffectsFrom(IEffectOwner& owner, IEffectSource* source, const EffectDef& def,
    Dictionary<Effect*, Set<EffectKey*>>* found = nullptr);
}

}
