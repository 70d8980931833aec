/*
 * Keeps effect keys grouped by the source that a callback names for each, and raises an event when
 * a source appears or disappears. Keys arrive through the events of the watched collections, extra
 * sources through counted calls. Both stores are asked before an event is raised, so a source that
 * has keys and is also an extra one is announced once and leaves only when both are gone. Pointer
 * sources and collections are held weakly, the keys themselves strongly.
 */
#include "game/effects/keys/source_grouped_effect_key_tracker.h"

#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

template <class T>
SourceGroupedEffectKeyTracker<T>::SourceGroupedEffectKeyTracker(Callback<T(EffectKey&)> getSource)
    : getSource(std::move(getSource))
{
}

template <class T>
std::vector<T> SourceGroupedEffectKeyTracker<T>::Sources() const
{
    std::vector<T> sources;
    const auto add = [&](T source) {
        // A weak source whose object is gone turns into null here and is left out.
        if (source != T())
            sources.push_back(source);
    };
    for (const auto& [source, keys] : keysBySource)
        add(source);
    for (const auto& [source, times] : extraSources)
        if (!keysBySource.Contains(source))
            add(source);
    return sources;
}

template <class T>
bool SourceGroupedEffectKeyTracker<T>::HasSource(T source) const
{
    return keysBySource.Contains(Source(source));
}

template <class T>
std::vector<EffectKey*> SourceGroupedEffectKeyTracker<T>::GetKeysBySource(T source) const
{
    std::vector<EffectKey*> found;
    if (const Set<Ref<EffectKey>>* const keys = keysBySource.Find(Source(source)))
        for (const Ref<EffectKey>& key : *keys)
            found.push_back(key);
    return found;
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::AddExtraSource(T source)
{
    // Only the first of several additions can raise the event, and only if no keys have announced
    // the source already.
    if (++extraSources[source] == 1 && !HasSource(source))
        OnSourceAdded(source);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::RemoveExtraSource(T source)
{
    std::int32_t* const times = extraSources.Find(Source(source));
    // After two additions the first removal leaves 1 and stops here; the second reaches 0 and goes
    // on. Removing a source that was never added does nothing.
    if (!times || --*times > 0)
        return;
    // The entry must go, not stay at 0, because the other methods ask only whether it exists.
    extraSources.Remove(Source(source));
    if (!HasSource(source))
        OnSourceRemoved(source);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::AddEffectKeyCollection(EffectKeyCollection& collection)
{
    // Without this a second call would bind the handlers twice.
    if (!collections.Add(&collection))
        return;
    collection.EffectKeyAdded.Add(Bind<&SourceGroupedEffectKeyTracker::KeyAdded>(this));
    collection.EffectKeyRemoved.Add(Bind<&SourceGroupedEffectKeyTracker::KeyRemoved>(this));
    // Keys that were there before the handlers were bound raise no event of their own, so they are
    // reported by hand.
    for (EffectKey* const key : collection.GetAllEffectKeys(ParentMode::IncludeParents))
        KeyAdded(collection, *key);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::RemoveEffectKeyCollection(EffectKeyCollection& collection)
{
    if (!collections.Remove(Weak<EffectKeyCollection>(&collection)))
        return;
    // The handlers go first; after that the keys still in the collection are taken out as if each
    // had been removed.
    StopWatching(collection);
    for (EffectKey* const key : collection.GetAllEffectKeys(ParentMode::IncludeParents))
        KeyRemoved(collection, *key);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::StopWatching(EffectKeyCollection& collection)
{
    collection.EffectKeyAdded.Remove(Bind<&SourceGroupedEffectKeyTracker::KeyAdded>(this));
    collection.EffectKeyRemoved.Remove(Bind<&SourceGroupedEffectKeyTracker::KeyRemoved>(this));
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::KeyAdded(EffectKeyCollection&, EffectKey& key)
{
    const T source = getSource(key);
    if (source == T())
        return;
    Set<Ref<EffectKey>>& keys = keysBySource[source];
    // The set refuses a key it already holds, so a key that is reported again raises nothing. A
    // count of 1 means that this key has just opened the group.
    if (keys.Add(&key) && keys.Count() == 1 && !extraSources.Contains(Source(source)))
        OnSourceAdded(source);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::KeyRemoved(EffectKeyCollection&, EffectKey& key)
{
    if (const T source = getSource(key); source != T())
        TakeOut(source, key);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::TakeOut(const Source& source, EffectKey& key)
{
    Set<Ref<EffectKey>>* const keys = keysBySource.Find(source);
    // Stops while other keys remain: the group, and with it the source, lives until its last key
    // is taken out.
    if (!keys || !keys->Remove(Ref<EffectKey>(&key)) || !keys->IsEmpty())
        return;
    const Source gone = source; // `source` may be part of the entry that is removed
    keysBySource.Remove(gone);
    // The object behind a weak source may have died by now; there is nothing left to announce
    // then.
    if (!extraSources.Contains(gone) && T(gone) != T())
        OnSourceRemoved(gone);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::Recheck()
{
    // Gathered first, since TakeOut may remove the very entry that the loop stands on. The
    // references keep the keys alive in between.
    std::vector<std::pair<Source, Ref<EffectKey>>> lost;
    for (const auto& [source, keys] : keysBySource)
        for (const Ref<EffectKey>& key : keys)
            if (getSource(*key) == T())
                lost.emplace_back(source, key);
    for (const auto& [source, key] : lost)
        TakeOut(source, *key);
    // Goes over a copy because KeyAdded raises events, and a listener may add or remove
    // collections. Keys already grouped under their source are refused by the set, so this step
    // files those that have gained one.
    for (const Weak<EffectKeyCollection>& collection : Set(collections))
        if (collection)
            for (EffectKey* const key : collection->GetAllEffectKeys(ParentMode::IncludeParents))
                KeyAdded(*collection, *key);
}

template <class T>
void SourceGroupedEffectKeyTracker<T>::ClearSources()
{
    // The handlers have to go as well, or later events would fill the groups again.
    for (const Weak<EffectKeyCollection>& collection : collections)
        if (collection)
            StopWatching(*collection);
    collections.Clear();
    keysBySource.Clear();
    extraSources.Clear();
}

// The method bodies are in this file only, so another type of source needs a line here and an
// extern one in the header.
template class SourceGroupedEffectKeyTracker<Effect*>;
template class SourceGroupedEffectKeyTracker<UpgradeDef*>;
template class SourceGroupedEffectKeyTracker<Symbol>;

}
