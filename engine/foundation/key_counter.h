#pragma once

#include "base/small_list.h"
#include "engine/foundation/key_view.h"

namespace engine
{

// Counts per key. A key exists from its first Set or Add until Remove reduces its count to 0 or below. Loops give {key,
// value}; counts may change meanwhile.
template <class KeyType>
class KeyCounter
{
public:
    bool Has(const KeyType& key) const { return keyCounts.Contains(key); }
    bool HasAnyKeys() const { return !keyCounts.IsEmpty(); }
    std::int32_t GetCount(const KeyType& key) const { return keyCounts.Get(key); } // 0 for missing keys
    std::int64_t GetAllKeysCount() const
    {
        std::int64_t sum = 0;
        for (const auto& [key, count] : keyCounts)
            sum += count;
        return sum;
    }

    // Set and Add return whether the key is new, Remove and RemoveAll whether it is now removed.
    bool Set(const KeyType& key, std::int32_t count)
    {
        if (keyCounts.Add(key, count))
            return true;
        *keyCounts.Find(key) = count;
        return false;
    }
    bool Add(const KeyType& key, std::int32_t count)
    {
        if (keyCounts.Add(key, count))
            return true;
        *keyCounts.Find(key) += count;
        return false;
    }
    template <class Keys>
    void AddRange(const Keys& keys) // adds one for each occurrence
    {
        for (const auto& key : keys)
            Add(key, 1);
    }
    bool Remove(const KeyType& key, std::int32_t count)
    {
        std::int32_t* left = keyCounts.Find(key);
        if (!left)
            return false;
        *left -= count;
        return *left <= 0 && keyCounts.Remove(key);
    }
    bool RemoveAll(const KeyType& key) { return keyCounts.Remove(key); }
    void Clear() { keyCounts.Clear(); }

    KeyView<KeyType, std::int32_t> Keys() const { return KeyView(keyCounts); }
    auto begin() const { return keyCounts.begin(); }
    std::nullptr_t end() const { return nullptr; }

    // All keys with the highest count.
    std::vector<KeyType> GetMostCommon() const { return GetKeysWhereValueIs(Highest); }
    std::vector<std::pair<KeyType, std::int32_t>> GetMostCommonWithCount() const
    {
        std::vector<std::pair<KeyType, std::int32_t>> found;
        for (const KeyType& key : GetMostCommon())
            found.emplace_back(key, GetCount(key));
        return found;
    }

    // Keys whose count equals the result of a function of all counts, such as their maximum. The function gets a
    // non-empty std::span<const std::int32_t>.
    template <class Function>
    std::vector<KeyType> GetKeysWhereValueIs(const Function& function) const
    {
        std::vector<KeyType> found;
        if (keyCounts.IsEmpty())
            return found;
        base::SmallList<std::int32_t, 32> counts;
        for (const auto& [key, count] : keyCounts)
            counts.Add(count);
        const std::int32_t wanted = function(std::span<const std::int32_t>(counts));
        for (const auto& [key, count] : keyCounts)
            if (count == wanted)
                found.push_back(key);
        return found;
    }

private:
    static std::int32_t Highest(std::span<const std::int32_t> counts)
    {
        return *std::max_element(counts.begin(), counts.end());
    }

    base::Dictionary<KeyType, std::int32_t> keyCounts;
};

}
