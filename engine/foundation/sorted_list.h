#pragma once

#include "base/forward.h"
#include "engine/foundation/duplicate_key_comparer.h"

namespace engine
{

// Entries sorted by key; keys may repeat. Loops give {key, value}; entries can be accessed by index.
// Nothing in the game makes one yet.
template <class TKey, class TValue>
class SortedList
{
public:
    struct Entry {
        TKey key;
        TValue value;
    };
    // Position of a new entry among those with the same key.
    enum class Among : std::uint8_t { First, Last };

    explicit SortedList(DuplicateKeyComparer comparer = DuplicateKeyComparer::Ascending, Among equals = Among::First)
        : comparer(comparer),
          equals(equals)
    {
    }

    void Add(TKey key, TValue value)
    {
        const auto group = Group(key);
        const auto place = entries.begin()
            + ((equals == Among::First ? group.data() : group.data() + group.size()) - entries.data());
        entries.insert(place, {std::move(key), std::move(value)});
    }
    // The first entry with this value.
    template <class Value>
    bool Remove(const Value& value)
    {
        const auto index = IndexOf(value);
        if (index)
            entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(*index));
        return index.has_value();
    }
    void Clear() { entries.clear(); }

    std::size_t Count() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    const Entry& operator[](std::size_t index) const { return entries[index]; }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

    template <class Value>
    std::optional<std::size_t> IndexOf(const Value& value) const
    {
        for (std::size_t i = 0; i < entries.size(); ++i)
            if (entries[i].value == value)
                return i;
        return {};
    }
    // All entries with this key. Valid until the next change.
    std::span<const Entry> Group(const TKey& key) const
    {
        const auto isBefore = [this](const TKey& a, const TKey& b) {
            return comparer == DuplicateKeyComparer::Ascending ? a < b : b < a;
        };
        const auto first = std::partition_point(
            entries.begin(), entries.end(), [&](const Entry& entry) { return isBefore(entry.key, key); });
        const auto last
            = std::partition_point(first, entries.end(), [&](const Entry& entry) { return !isBefore(key, entry.key); });
        return {first, last};
    }

private:
    DuplicateKeyComparer comparer;
    Among equals;
    std::vector<Entry> entries;
};

}
