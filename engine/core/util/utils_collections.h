#pragma once

#include "base/hash.h"

// Functions for lists, sets and dictionaries that the standard library lacks. Items of a dictionary are its entries.
// Methods can be used as functions (&Hero::Level).
namespace engine::Utils
{

template <class Items>
using ItemOf = std::remove_cvref_t<decltype(*std::declval<const Items&>().begin())>;

namespace detail
{

template <class Items, class Value, class Better>
ItemOf<Items> BestItem(const Items& items, const Value& valueOf, const Better& isBetter)
{
    ItemOf<Items> best{};
    std::optional<std::decay_t<std::invoke_result_t<const Value&, const ItemOf<Items>&>>> most;
    for (const auto& item : items) {
        auto value = std::invoke(valueOf, item);
        if (most && !isBetter(value, *most))
            continue;
        best = item;
        most = std::move(value);
    }
    return best;
}

}

template <class Items, class Value>
bool Contains(const Items& items, const Value& value)
{
    return std::find(items.begin(), items.end(), value) != items.end();
}

// --- Single items; null or 0 if there is none

template <class Items>
ItemOf<Items> FirstOrDefault(const Items& items, ItemOf<Items> fallback = {})
{
    for (const auto& item : items)
        return item;
    return fallback;
}
// The item with the smallest or largest value; the first if there are several.
template <class Items, class Value>
ItemOf<Items> MinItem(const Items& items, const Value& valueOf)
{
    return detail::BestItem(items, valueOf, std::less<>());
}
template <class Items, class Value>
ItemOf<Items> MaxItem(const Items& items, const Value& valueOf)
{
    return detail::BestItem(items, valueOf, std::greater<>());
}
// The last matching item.
template <class Items, class Value>
ItemOf<Items> MaxValue(const Items& items, const Value& valueOf)
{
    return detail::BestItem(items, valueOf, std::greater_equal<>());
}
template <class Item>
Item GetValueOrDefault(const std::vector<Item>& list, std::int32_t index, std::type_identity_t<Item> fallback = {})
{
    return index >= 0 && static_cast<std::size_t>(index) < list.size() ? list[static_cast<std::size_t>(index)]
                                                                       : std::move(fallback);
}

// Where a view begins that has room for `shown` of `count` items, with the selected one in its middle if possible.
inline std::size_t FirstInView(std::size_t selected, std::size_t shown, std::size_t count)
{
    return std::min(selected - std::min(selected, shown / 2), count - shown);
}

// --- All of them

// Copies the items to a new list.
template <class Items>
std::vector<ItemOf<Items>> ToList(const Items& items)
{
    std::vector<ItemOf<Items>> list;
    for (const auto& item : items)
        list.push_back(item);
    return list;
}
template <class Items, class Test>
bool None(const Items& items, const Test& test)
{
    for (const auto& item : items)
        if (std::invoke(test, item))
            return false;
    return true;
}
// A hash that depends on all items and their order.
template <class Items>
std::int32_t GetHashCodeAggregate(const Items& items)
{
    std::uint32_t hash = 17;
    for (const auto& item : items) {
        if constexpr (std::is_integral_v<ItemOf<Items>>)
            hash = hash * 31 + static_cast<std::uint32_t>(item);
        else
            hash = hash * 31 + static_cast<std::uint32_t>(base::KeyTraits<ItemOf<Items>>::Hash(item));
    }
    return static_cast<std::int32_t>(hash);
}

// --- Several containers

// Appends to lists, adds missing items to sets, and overwrites values in dictionaries.
template <class Container, class Items>
void AddRange(Container& to, const Items& items)
{
    for (const auto& item : items)
        if constexpr (requires { to.push_back(item); })
            to.push_back(item);
        else if constexpr (requires { to.Add(item); })
            to.Add(item);
        else {
            const auto& [key, value] = item;
            to[key] = value;
        }
}
// Removes the first equal item from lists, and keys from dictionaries.
template <class Container, class Items>
void RemoveRange(Container& from, const Items& items)
{
    for (const auto& item : items)
        if constexpr (requires { from.Remove(item); })
            from.Remove(item);
        else if (const auto found = std::find(from.begin(), from.end(), item); found != from.end())
            from.erase(found);
}
// Items that are in only one of both, without duplicates: first those of a, then those of b.
template <class Items>
std::vector<ItemOf<Items>> SymmetricDifference(const Items& a, const Items& b)
{
    std::vector<ItemOf<Items>> found;
    const auto addMissing = [&found](const Items& from, const Items& other) {
        for (const auto& item : from)
            if (None(other, [&](const auto& there) { return there == item; })
                && std::find(found.begin(), found.end(), item) == found.end())
                found.push_back(item);
    };
    addMissing(a, b);
    addMissing(b, a);
    return found;
}

// --- Dictionaries

// The first key with this value; nothing if there is none.
template <class K, class V>
const K* TryGetKey(const base::Dictionary<K, V>& dictionary, const std::type_identity_t<V>& value)
{
    for (const auto& entry : dictionary)
        if (entry.value == value)
            return &entry.key;
    return nullptr;
}
template <class K, class V>
K FirstIndexOf(const base::Dictionary<K, V>& dictionary, const std::type_identity_t<V>& value,
    std::type_identity_t<K> notFound = {})
{
    const K* key = TryGetKey(dictionary, value);
    return key ? *key : std::move(notFound);
}
template <class K, class V>
bool CompareEqual(const base::Dictionary<K, V>& a, const base::Dictionary<K, V>& b)
{
    return a.Count() == b.Count() && None(a, [&](const auto& entry) {
        const V* other = b.Find(entry.key);
        return !other || !(*other == entry.value);
    });
}
// Stores the value if it passes the test, otherwise removes the key.
template <class K, class V, class Test>
bool SetIfValid(
    base::Dictionary<K, V>& dictionary, const std::type_identity_t<K>& key, const auto& value, const Test& isValid)
{
    const bool valid = std::invoke(isValid, value);
    if (valid)
        dictionary[key] = value;
    else
        dictionary.Remove(key);
    return valid;
}

}
