#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The keys that an EffectKeyCollection answers with:
//
//     for (EffectKey* key : hero.EffectKeys().GetEffectsByKey("taunt"_sym, ParentMode::IncludeParents))
//
// The walk looks for each key when it gets there: it allocates nothing, and keys may come and go meanwhile. The
// collection and the query must outlive it. A range that is empty when it is made stays so.
class EffectKeyRange
{
public:
    class Iterator;
    Iterator begin() const;
    std::default_sentinel_t end() const { return {}; }

    EffectKey* FirstOrDefault() const; // or none
    bool Any() const;
    bool None() const { return !Any(); }
    std::size_t Count() const;
    std::vector<EffectKey*> ToList() const;

private:
    friend class EffectKeyCollection;

    const EffectKeyCollection* collection = nullptr;
    const EffectKeyQueryParams* query = nullptr; // none: every key
    ParentMode parents = ParentMode::IncludeParents;
    bool includeHidden = false;
    // The search: exactly one of these is set.
    Symbol key;
    std::span<const EffectKeyApplicationGroup* const> groups;
    const EffectDef* def = nullptr;
    const Effect* effect = nullptr;
};

class EffectKeyRange::Iterator
{
public:
    EffectKey* operator*() const { return found; }
    Iterator& operator++();
    bool operator==(std::default_sentinel_t) const { return !found; }

private:
    friend class EffectKeyRange;

    bool FindName(); // the name at hand, or the next that there is
    bool Suits(const EffectKey&) const;

    const EffectKeyRange* range = nullptr;
    Symbol key; // the name whose keys are walked
    const EffectKeyCollection* holder
        = nullptr; // the collection or the parent whose keys are walked; none between names
    std::uint32_t group = 0;
    std::uint32_t name = 0; // within the group or the definition
    std::uint32_t index = 0; // the next to look at among the keys of that name
    EffectKey* found = nullptr;
};

inline EffectKeyRange::Iterator EffectKeyRange::begin() const
{
    Iterator first;
    first.range = this;
    if (collection) // most ask in vain
        ++first;
    return first;
}

}
