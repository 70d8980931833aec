#pragma once

#include "base/forward.h"

namespace engine
{

enum class DuplicateKeyComparer : std::uint8_t { Ascending, Descending };

// Entries in the order of their keys, which may repeat: among equal keys the one added last comes first. Walking gives
// {key, value}.
template <class TKey, class TValue>
class SortedList
{
public:
    struct Entry {
        TKey key;
        TValue value;
    };

    explicit SortedList(DuplicateKeyComparer comparer = DuplicateKeyComparer::Ascending) : comparer(comparer) { }

    void Add(TKey key, TValue value)
    {
        const auto place
            = std::lower_bound(entries.begin(), entries.end(), key, [this](const Entry& entry, const TKey& added) {
                  return comparer == DuplicateKeyComparer::Ascending ? entry.key < added : added < entry.key;
              });
        entries.insert(place, {std::move(key), std::move(value)});
    }
    // The first entry of that value.
    template <class Value>
    bool Remove(const Value& value)
    {
        const auto found = std::find_if(
            entries.begin(), entries.end(), [&value](const Entry& entry) { return entry.value == value; });
        if (found == entries.end())
            return false;
        entries.erase(found);
        return true;
    }
    void Clear() { entries.clear(); }

    std::size_t Count() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    const Entry& operator[](std::size_t index) const { return entries[index]; }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    DuplicateKeyComparer comparer;
    std::vector<Entry> entries;
};

}
