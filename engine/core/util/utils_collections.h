#pragma once

#include "base/hash.h"

// What the standard library lacks, or has only for its own containers: these take lists, sets and dictionaries alike.
// The items of a dictionary are its entries. What values and tests are made of may be a method (&Hero::Level).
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

// --- One of them: nothing of their kind (null, 0) where there are none

template <class Items>
ItemOf<Items> FirstOrDefault(const Items& items, ItemOf<Items> fallback = {})
{
    for (const auto& item : items)
        return item;
    return fallback;
}
// The one with the smallest or greatest value, the first of several.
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
// The last of several.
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

// --- All of them

// A list of its own, to sort or to keep.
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
// One hash of all in their order.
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

// To a list at its end, to a set what it lacks; in a dictionary the new value of a key wins.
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
// From a list the first equal one for each; from a dictionary its keys.
template <class Container, class Items>
void RemoveRange(Container& from, const Items& items)
{
    for (const auto& item : items)
        if constexpr (requires { from.Remove(item); })
            from.Remove(item);
        else if (const auto found = std::find(from.begin(), from.end(), item); found != from.end())
            from.erase(found);
}
// What is in only one of them: first that of a, then that of b, each once.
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

// The first key with this value; none when nobody has it.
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
// Keeps the value under its key if it passes the test; otherwise the key goes.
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
