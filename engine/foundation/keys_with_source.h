#pragma once

#include "engine/foundation/key_view.h"

namespace engine
{

// Which sources hold which keys. A key is there as long as a source holds it; a source can let go of all at once.
// Sources that are objects are given as Weak. What changes something tells whether it did.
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
            if (!spare.empty()) {
                *sources = std::move(spare.back());
                spare.pop_back();
            }
        }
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
        return sources != nullptr;
    }
    void Clear()
    {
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
        sources.Clear();
        spare.push_back(std::move(sources));
        sourcesByKey.Remove(key);
    }

    base::Dictionary<KeyType, Sources> sourcesByKey;
    // Keys come and go in every battle: their empty sets are used again.
    static inline std::vector<Sources> spare;
};

}
