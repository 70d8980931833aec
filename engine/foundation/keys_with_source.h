/*
 * Maps each key to the set of sources holding it and removes the key together with its last
 * source. AddKey creates a set, RemoveKey and RemoveSource shrink it, and Drop retires it to a
 * spare list from which AddKey takes sets again. No key keeps an empty set, so HasKey need only
 * look for the key. Questions about a source go through all keys.
 */
#pragma once

#include "engine/foundation/key_view.h"

namespace engine
{

// Keys held by sources. A key exists while a source holds it; a source can release all its keys at once. Use Weak for
// sources that are objects. Functions that change something return whether they did.
template <class KeyType, class SourceType>
class KeysWithSource
{
public:
    std::size_t Count() const { return sourcesByKey.Count(); }
    bool HasKey(const KeyType& key) const { return sourcesByKey.Contains(key); }
    bool KeyHasSource(const KeyType& key, const SourceType& source) const
    {
        const Sources* sources = sourcesByKey.Find(key);
        return sources && sources->Contains(source);
    }
    KeyView<KeyType, base::Set<SourceType>> Keys() const { return KeyView(sourcesByKey); }

    bool AddKey(const KeyType& key, const SourceType& source)
    {
        Sources* sources = sourcesByKey.Find(key);
        if (!sources) {
            sources = &sourcesByKey[key];
            // Drop has emptied the spare sets, so a new key inherits no sources. The spare list is
            // shared by all instances with the same two types and has no lock, so they must stay
            // on one thread.
            if (!spare.empty()) {
                *sources = std::move(spare.back());
                spare.pop_back();
            }
        }
        // Sources are a set, not a count: after adding the same source twice, one RemoveKey
        // releases the key.
        return sources->Add(source);
    }
    bool RemoveKey(const KeyType& key, const SourceType& source)
    {
        Sources* sources = sourcesByKey.Find(key);
        if (!sources || !sources->Remove(source))
            return false;
        if (sources->IsEmpty())
            Drop(key, *sources);
        return true;
    }
    bool RemoveSource(const SourceType& source)
    {
        bool removed = false;
        // Drop removes the current entry during the loop, which relies on the dictionary allowing
        // that.
        for (auto& [key, sources] : sourcesByKey) {
            if (!sources.Remove(source))
                continue;
            removed = true;
            if (sources.IsEmpty())
                Drop(key, sources);
        }
        return removed;
    }
    bool RemoveAllSourcesForKey(const KeyType& key)
    {
        Sources* sources = sourcesByKey.Find(key);
        if (sources)
            Drop(key, *sources);
        // After Drop the pointer no longer refers to a live entry; it may be compared with null
        // but not dereferenced.
        return sources != nullptr;
    }
    void Clear()
    {
        // Goes through Drop so that the sets are kept for reuse.
        for (auto& [key, sources] : sourcesByKey)
            Drop(key, sources);
        sourcesByKey.Clear();
    }

    std::vector<KeyType> GetKeysBySource(const SourceType& source) const
    {
        std::vector<KeyType> held;
        for (const auto& [key, sources] : sourcesByKey)
            if (sources.Contains(source))
                held.push_back(key);
        return held;
    }
    std::vector<SourceType> GetSourcesByKey(const KeyType& key) const
    {
        std::vector<SourceType> holding;
        if (const Sources* sources = sourcesByKey.Find(key))
            for (const SourceType& source : *sources)
                holding.push_back(source);
        return holding;
    }

private:
    using Sources = base::Set<SourceType>;

    void Drop(const KeyType& key, Sources& sources)
    {
        // Emptied first, so that the spare list holds on to no sources.
        sources.Clear();
        spare.push_back(std::move(sources));
        // Must come last: sources lives in the entry removed here, and key may refer to it too, as
        // it does when called from RemoveSource.
        sourcesByKey.Remove(key);
    }

    base::Dictionary<KeyType, Sources> sourcesByKey;
    // Reuses empty sets, since keys come and go in every battle.
    static inline std::vector<Sources> spare;
};

}
