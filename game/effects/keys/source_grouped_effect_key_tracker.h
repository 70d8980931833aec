#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Template over Effect, UpgradeDef or Symbol; a field of hero or monster. Holds keys by Ref, effects weakly: one that
// is gone is no source.
template <class T>
class SourceGroupedEffectKeyTracker
{
public:
    explicit SourceGroupedEffectKeyTracker(Callback<T(EffectKey&)> getSource); // keys without a source don't count
    std::vector<T> Sources() const; // each once
    bool HasSource(T) const; // has keys (an extra source alone: false)
    std::vector<EffectKey*> GetKeysBySource(T) const;
    Event<void(T)> OnSourceAdded;
    Event<void(T)> OnSourceRemoved;
    void AddExtraSource(T);
    void RemoveExtraSource(T); // counted
    void AddEffectKeyCollection(EffectKeyCollection&);
    void RemoveEffectKeyCollection(EffectKeyCollection&);
    void Recheck();
    void ClearSources(); // tells nobody
};

}
