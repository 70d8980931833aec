#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// What collections answer with: for (EffectKey key : hero->EffectKeys().GetEffectsByKey(…)). A template, so keep it as
// auto. Allocates nothing; keys may go during the walk, the query must outlive it.
class EffectKeyRange
{
public:
    EffectKey* FirstOrDefault() const;
    bool Any() const;
    bool None() const;
    std::size_t Count() const;
    std::vector<EffectKey*> ToList() const;
};

}
