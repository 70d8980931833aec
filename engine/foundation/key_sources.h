#pragma once

#include "base/object.h"
#include "engine/foundation/keys_with_source.h"

namespace engine
{

// A set of keys, each of which exists while at least one object holds it, such as tags given to a hero by effects.
// Loops use insertion order, where a new key fills the place freed last.
template <class TKey>
class KeySources
{
public:
    using Source = base::Weak<base::Object>;

    std::size_t Count() const { return keys.Count(); }
    bool HasKey(const TKey& key) const { return keys.HasKey(key); }

    void Add(const TKey& key, const Source& source) { keys.AddKey(key, source); }
    template <class Keys>
    void AddRange(const Keys& added, const Source& source)
    {
        for (const auto& key : added)
            Add(key, source);
    }
    void Remove(const TKey& key, const Source& source) { keys.RemoveKey(key, source); }
    void RemoveSourceFromAllKeys(const Source& source) { keys.RemoveSource(source); }
    void Clear() { keys.Clear(); }

    auto begin() const { return keys.Keys().begin(); }
    std::nullptr_t end() const { return nullptr; }

private:
    KeysWithSource<TKey, Source> keys;
};

}
