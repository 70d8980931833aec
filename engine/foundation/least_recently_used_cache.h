#pragma once

#include "base/dictionary.h"

#include <list>

namespace engine
{

// Keeps the most recently used values. Adding to a full cache removes the one unused for the longest time.
// Nothing in the game makes one yet.
template <class K, class V>
class LeastRecentlyUsedCache
{
public:
    explicit LeastRecentlyUsedCache(std::size_t capacity) : capacity(std::max<std::size_t>(capacity, 1)) { }

    // Returns V() for missing keys.
    V Get(const K& key)
    {
        const auto* place = places.Find(key);
        if (!place)
            return V();
        items.splice(items.end(), items, *place);
        return items.back().second;
    }

    void Add(const K& key, V value)
    {
        if (const auto* place = places.Find(key)) {
            (*place)->second = std::move(value);
            items.splice(items.end(), items, *place);
            return;
        }
        if (items.size() >= capacity) {
            places.Remove(items.front().first);
            items.pop_front();
        }
        places.Add(key, items.insert(items.end(), {key, std::move(value)}));
    }

private:
    using Items = std::list<std::pair<K, V>>;

    std::size_t capacity;
    Items items; // most recently used last
    base::Dictionary<K, typename Items::iterator> places;
};

}
