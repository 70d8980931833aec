#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Groups the keys that reach a hero or monster by where they come from: an Effect*, an UpgradeDef* or a name. A field
// of its owner. A source is present while it has keys here, or while somebody has added it as an extra one.
template <class T>
class SourceGroupedEffectKeyTracker : public base::Object
{
public:
    explicit SourceGroupedEffectKeyTracker(Callback<T(EffectKey&)> getSource); // keys without a source don't count

    std::vector<T> Sources() const; // each once
    bool HasSource(T) const; // has keys; an extra source alone: false
    std::vector<EffectKey*> GetKeysBySource(T) const;
    Event<void(T)> OnSourceAdded;
    Event<void(T)> OnSourceRemoved;

    void AddExtraSource(T);
    void RemoveExtraSource(T); // counted

    // Keys of parent collections count too.
    void AddEffectKeyCollection(EffectKeyCollection&);
    void RemoveEffectKeyCollection(EffectKeyCollection&);
    void Recheck(); // after the sources of keys may have changed
    void ClearSources(); // tells nobody

private:
    template <class S>
    struct KeptAs {
        using Type = S;
    };
    template <class S>
    struct KeptAs<S*> {
        using Type = Weak<S>;
    };
    using Source = typename KeptAs<T>::Type;

    void KeyAdded(EffectKeyCollection&, EffectKey&);
    void KeyRemoved(EffectKeyCollection&, EffectKey&);
    void TakeOut(const Source&, EffectKey&);
    void StopWatching(EffectKeyCollection&);

    const Callback<T(EffectKey&)> getSource;
    Set<Weak<EffectKeyCollection>> collections;
    Dictionary<Source, Set<Ref<EffectKey>>> keysBySource; // no empty sets
    Dictionary<Source, std::int32_t> extraSources; // how often each was added
};

extern template class SourceGroupedEffectKeyTracker<Effect*>;
extern template class SourceGroupedEffectKeyTracker<UpgradeDef*>;
extern template class SourceGroupedEffectKeyTracker<Symbol>;

}
