/*
 * Wraps a dictionary's iterator so that loops see only the keys. The end is a null pointer, which
 * the wrapped iterator itself can be compared with.
 */
#pragma once

#include "base/dictionary.h"

namespace engine
{

// The keys of a dictionary in its order, without copying. Entries may change during a loop.
template <class K, class V>
class KeyView
{
public:
    explicit KeyView(const base::Dictionary<K, V>& entries) : entries(entries) { }

    struct Iterator {
        using value_type = K;
        using difference_type = std::ptrdiff_t;

        // Taken from begin() of a const dictionary, so the type follows the dictionary's own
        // iterator.
        decltype(std::declval<const base::Dictionary<K, V>&>().begin()) at;

        const K& operator*() const { return (*at).key; }
        Iterator& operator++()
        {
            ++at;
            return *this;
        }
        Iterator operator++(int) { return {at++}; }
        bool operator==(const Iterator& other) const { return at == other.at; }
        bool operator==(std::nullptr_t) const { return at == nullptr; }
    };
    Iterator begin() const { return {entries.begin()}; }
    std::nullptr_t end() const { return nullptr; }

private:
    // Only a reference is held, so the dictionary must outlive the view and its loops.
    const base::Dictionary<K, V>& entries;
};

}
